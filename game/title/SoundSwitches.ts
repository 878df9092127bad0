import { type SimpleButton, Sprite } from "zovir/display";
import { MouseEvent } from "zovir/events";
import type { Sound, SoundChannel } from "zovir/media";
import { SharedObject } from "zovir/net";
import { getDefinitionByName } from "zovir/utils";
import { register } from "../../playerglobal/kernel/register";

type Kind = "music" | "sound";
type Pair = readonly [on: SimpleButton, off: SimpleButton];

const PLACES = {
  music: { x: 12.6, y: 440.6, on: "btnMusic", off: "btnMusicNo" },
  sound: { x: 590.6, y: 440.6, on: "btnSound", off: "btnSoundNo" },
} as const;
/** They are drawn for the narrower bar of a level. */
const SIZE = 1.2;
const ENDLESS = 9999;

/** Switches for the music and for all other sounds; they keep their state from visit to visit. */
export class SoundSwitches extends Sprite {
  private _saved!: SharedObject;
  private _pairs!: Readonly<Record<Kind, Pair>>;
  private _music!: SoundChannel | null;

  static {
    SoundSwitches.prototype._music = null;
    register(SoundSwitches, "SoundSwitches");
  }

  constructor() {
    super();
    this._saved = SharedObject.getLocal("title");
    this._pairs = { music: this.pair("music"), sound: this.pair("sound") };
    this.update();
  }

  /** The sound of a pressed button. */
  click(): void {
    if (this.isOn("sound")) play("click_sound");
  }

  private pair(kind: Kind): Pair {
    const { x, y, on, off } = PLACES[kind];
    return [button(on), button(off)].map((each) => {
      each.x = x;
      each.y = y;
      each.scaleX = SIZE;
      each.scaleY = SIZE;
      each.addEventListener(MouseEvent.CLICK, () => this.turn(kind));
      this.addChild(each);
      return each;
    }) as unknown as Pair;
  }

  private isOn(kind: Kind): boolean {
    return this._saved.data[kind] !== false;
  }

  private turn(kind: Kind): void {
    this._saved.data[kind] = !this.isOn(kind);
    this._saved.flush();
    this.update();
  }

  private update(): void {
    for (const kind of ["music", "sound"] as const) {
      const [on, off] = this._pairs[kind];
      on.visible = this.isOn(kind);
      off.visible = !on.visible;
    }
    if (!this.isOn("music")) {
      this._music?.stop();
      this._music = null;
    } else this._music ??= play("music_track_menu_loop", ENDLESS);
  }
}

function button(name: string): SimpleButton {
  return new (getDefinitionByName(name) as new () => SimpleButton)();
}

function play(name: string, loops = 0): SoundChannel | null {
  return new (getDefinitionByName(name) as new () => Sound)().play(0, loops);
}
