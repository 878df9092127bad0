/*
 * Wraps one logo in a button and passes a click on to the running game. Which logo it is depends
 * on the settings: a publisher's branding brings its own class, scale and offset, while without
 * branding a symbol of the game is created. Both ways give a display object that the constructor
 * adds as a child.
 */
import { type DisplayObject, Sprite } from "zovir/display";
import { register } from "zovir/model";
import { settings } from "../settings";
import { create } from "../symbols/create";
import { Base } from "./Base";
import { theGame } from "./theGame";

/** The publisher's logo, which leads to its page. An edition without one shows nothing. */
export class SponsorBtn extends Base {
  static {
    register(SponsorBtn, "VurArev::SponsorBtn");
  }

  constructor(big: boolean) {
    super();
    this.buttonMode = true;
    this.addChild(big ? bigLogo() : smallLogo());
  }

  /** Whatever was clicked: some logos are buttons, others are clips. */
  override btnClick(): void {
    // Does nothing while no game is current.
    theGame.current?.gotoSponsor();
  }
}

function bigLogo(): DisplayObject {
  const { sponsorBranding: brand } = settings;
  if (!brand) return create(settings.partNo === 1 ? "btn_sponsor_logoBig" : "btn_sponsor_logoBig2");
  return placed(brand.logo, brand.logoBigS, brand.logoBigDX, brand.logoBigDY);
}

function smallLogo(): DisplayObject {
  const { sponsorBranding: brand } = settings;
  // With branding but no small logo, the big one is used instead, yet with the small logo's scale
  // and offset.
  if (!brand) return create("btn_sponsor_logo");
  const { logoSmallS, logoSmallDX, logoSmallDY } = brand;
  return placed(brand.logoSmall ?? brand.logo, logoSmallS, logoSmallDX, logoSmallDY);
}

function placed(
  Logo: (new () => DisplayObject) | undefined,
  scale = 1,
  x = 0,
  y = 0,
): DisplayObject {
  // Branding without a logo class gives an empty sprite, so the constructor still has a child to
  // add.
  const logo = Logo ? new Logo() : new Sprite();
  logo.scaleX = scale;
  logo.scaleY = scale;
  logo.x = x;
  logo.y = y;
  return logo;
}
