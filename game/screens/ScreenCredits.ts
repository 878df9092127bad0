/*
 * Shows the credits picture of the part that is played and leads back to the menu. The constructor
 * picks the picture and settles what does not depend on the language. When the listeners are
 * switched on, the base class chooses the language and calls fit, and after that the publisher's
 * logo is added. French words are written over the English ones in the picture's own text fields.
 */
import type { DisplayObject, SimpleButton } from "zovir/display";
import { register, trace } from "zovir/model";
import { TextField } from "zovir/text";
import { SponsorBtn } from "../framework/SponsorBtn";
import type { Language } from "../framework/Texts";
import { settings } from "../settings";
import { create } from "../symbols/create";
import { LangScreen } from "./LangScreen";
import { fitCloseButton } from "./roundButtons";

/** These publishers have their logo here, too. */
const PUBLISHERS = ["dralogames", "vimbo"];
const LOGO = { right: 648, y: 488 };
/** For the English words of the picture. */
const FRENCH: Readonly<Record<string, string>> = {
  "Story and levels": "Histoire et niveaux",
  "Pictures and animation": "Images et animation",
  "Music and sounds": "Musique et sons",
  "Thank you for playing!": "Merci d'avoir joué\u00a0!",
};

/** Who made the game. */
export class ScreenCredits extends LangScreen {
  close_btn!: SimpleButton;
  fb_btn!: SimpleButton | undefined;
  team_txt!: TextField;
  contributor1_txt!: TextField;
  contributor2_txt!: TextField;
  contributor3_txt!: TextField;

  static {
    register(ScreenCredits, "VurArev.Screens::ScreenCredits");
  }

  constructor() {
    super(create(settings.partNo === 1 ? "screenCredits1" : "screenCredits2"));
    const { team_txt, contributor1_txt, contributor2_txt, contributor3_txt, fb_btn } = this;
    for (const text of [team_txt, contributor1_txt, contributor2_txt, contributor3_txt]) {
      text.mouseEnabled = false;
    }
    // A picture may come without this button, hence the check.
    if (fb_btn) fb_btn.visible = false;
    const { sponsorBranding: brand, hosts } = settings;
    if (brand?.skipCredits || hosts.shortCredits.includes(location.host)) {
      team_txt.text = "Korrimund";
    }
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    const { isSponsor, sponsorBranding: brand } = settings;
    if (!on || !isSponsor || !PUBLISHERS.includes(brand?.sponsor ?? "")) return;
    const logo = this.addChildExt(this, new SponsorBtn(false));
    // For a logo drawn around its middle this puts the right edge at LOGO.right: one 100 wide gets
    // x 598, before the brand's own shift.
    logo.x = LOGO.right - logo.width / 2 + (brand?.logoDownDx ?? 0);
    logo.y = LOGO.y + (brand?.logoDownDy ?? 0);
  }

  override setCurLang(code: Language): void {
    super.setCurLang(code);
    if (code !== "fr") return;
    // Looks at direct children only. The words themselves are the key, so a text that FRENCH does
    // not list stays as it is, and so does one already translated: a second call changes nothing.
    for (let i = 0; i < this.i_mc.numChildren; i++) {
      const words = this.i_mc.getChildAt(i);
      if (words instanceof TextField) words.text = FRENCH[words.text] ?? words.text;
    }
  }

  override fit(): void {
    fitCloseButton(this.close_btn);
  }

  override onMyBtnClick(button: DisplayObject): void {
    super.onMyBtnClick(button);
    if (button !== this.close_btn) return;
    this.game.goScreenMenu(false);
    trace("New Screen Menu Created");
  }
}
