import type { MovieClip } from "zovir/display";
import { Event } from "zovir/events";
import { register } from "zovir/model";
import { BaseScreen } from "../framework/BaseScreen";
import { type Language, language } from "../framework/Texts";
import { settings } from "../settings";
import type { Game } from "./Game";

/**
 * A screen drawn as one clip. What has words in it stands there once for each language; the fields
 * always name the children of the language that is shown.
 */
export class LangScreen extends BaseScreen {
  readonly lang_mcs: Readonly<Partial<Record<Language, MovieClip>>>;
  lang_en!: MovieClip | undefined;
  lang_fr!: MovieClip | undefined;

  static {
    register(LangScreen, "VurArev.Screens::LangScreen");
  }

  constructor(readonly i_mc: MovieClip) {
    super();
    this.addChild(i_mc);
    this.getMyMcsPropertiesFrom(i_mc);
    const { lang_en: en, lang_fr: fr } = this;
    this.lang_mcs = { ...(en && { en }), ...(fr && { fr }) };
    for (const clip of Object.values(this.lang_mcs)) clip.visible = false;
  }

  get game(): Game {
    return this.myGame as Game;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (this.stage) this.addRemEvList(this.stage, Event.RESIZE, this.fit, on);
    if (!on) return;
    const hasChoice = Boolean(settings.sponsorBranding?.lang);
    if (hasChoice) this.prepareSetLang();
    this.setCurLang(hasChoice ? language.current : "en");
    this.fit();
  }

  /** For screens that let the player choose. */
  prepareSetLang(): void {}

  setCurLang(code: Language): void {
    for (const clip of Object.values(this.lang_mcs)) clip.visible = false;
    const clip = this.lang_mcs[code];
    if (!clip) return;
    clip.visible = true;
    this.getMyMcsPropertiesFrom(clip);
  }

  /** Places what depends on the size of the page. */
  fit(): void {}
}
