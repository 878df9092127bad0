import { type MovieClip, SimpleButton, Sprite } from "zovir/display";
import { MouseEvent } from "zovir/events";
import { getDefinitionByName } from "zovir/utils";
import { register } from "../../playerglobal/kernel/register";
import { SoundSwitches } from "./SoundSwitches";

interface TitleClip extends MovieClip {
  logo_mc: MovieClip;
  lang_en: MovieClip;
  lang_fr: MovieClip;
  like_btn: SimpleButton;
  play3wumbas2_btn: SimpleButton;
  fostik_txt: Sprite;
}

/** The menu of the first part, with the sound switches in its lower corners. */
export class TitleScreen extends Sprite {
  private _switches!: SoundSwitches;

  static {
    register(TitleScreen, "TitleScreen");
  }

  constructor() {
    super();
    const Clip = getDefinitionByName("screenMenu1") as new () => TitleClip;
    const clip = new Clip();
    // These lead to pages that are not there yet.
    for (const absent of [clip.lang_fr, clip.like_btn, clip.play3wumbas2_btn, clip.fostik_txt]) {
      absent.visible = false;
    }
    this.addChild(clip);
    clip.logo_mc.gotoAndPlay("start");
    this._switches = new SoundSwitches();
    this.addChild(this._switches);
    this.addEventListener(MouseEvent.CLICK, this.onClick);
  }

  onClick(event: MouseEvent): void {
    if (event.target instanceof SimpleButton) this._switches.click();
  }
}
