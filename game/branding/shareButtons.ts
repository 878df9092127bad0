/*
 * Builds two round link buttons for the menu, which differ only in the constants handed to one
 * shared builder. Each reads its address from the branding record in the settings, draws its disc
 * and letter from plain shapes, and joins the menu even without an address, but hidden.
 */
import { Sprite } from "zovir/display";
import { MouseEvent } from "zovir/events";
import { AREA } from "../framework/Cor";
import { thumb } from "../framework/thumbs";
import { settings } from "../settings";
import { BaseGame } from "../sound/BaseGame";

type Bar = readonly [x: number, y: number, width: number, height: number];

const DRAWN = 40;
const MARGIN = 8;

const TWITTER = {
  address: "twitterLink",
  place: 0,
  colour: 0x1d9bf0,
  letter: [
    [-3, -11, 5, 22],
    [-8, -5, 14, 5],
    [-3, 6, 9, 5],
  ],
} as const;

const FACEBOOK = {
  address: "facebookLink",
  place: 1,
  colour: 0x1877f2,
  letter: [
    [-3, -11, 5, 22],
    [-3, -11, 10, 5],
    [-8, -3, 14, 5],
  ],
} as const;

/** Tell the player's friends of the game. They stand in the menu's upper right corner. */
export const createPlinkarTwitter = (menu: Sprite): Sprite => createButton(menu, TWITTER);
export const createPlinkarFacebook = (menu: Sprite): Sprite => createButton(menu, FACEBOOK);

function createButton(menu: Sprite, network: typeof TWITTER | typeof FACEBOOK): Sprite {
  const address = settings.sponsorBranding?.[network.address] ?? "";
  const button = new Sprite();
  draw(button, network.colour, network.letter);
  // Never smaller than drawn. The shapes keep their own coordinates, so a size of 60 gives a scale
  // of 1.5.
  const size = Math.max(DRAWN, thumb());
  button.scaleX = size / DRAWN;
  button.scaleY = size / DRAWN;
  // The disc is drawn around 0, so x is its middle: at size 40, place 0 lies 28 from the right
  // edge and place 1 lies 76.
  button.x = AREA.width - MARGIN - size / 2 - network.place * (size + MARGIN);
  button.y = MARGIN + size / 2;
  button.visible = address !== "";
  button.buttonMode = true;
  button.addEventListener(MouseEvent.CLICK, () => BaseGame.goToLink(address));
  menu.addChild(button);
  return button;
}

function draw({ graphics }: Sprite, colour: number, letter: readonly Bar[]): void {
  graphics.beginFill(colour);
  graphics.drawCircle(0, 0, DRAWN / 2);
  graphics.endFill();
  for (const [x, y, width, height] of letter) {
    // Each by itself: where two of one filling overlap, there is a hole.
    graphics.beginFill(0xffffff);
    graphics.drawRect(x, y, width, height);
    graphics.endFill();
  }
}
