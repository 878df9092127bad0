import { type SimpleButton, Sprite } from "zovir/display";
import { Event, MouseEvent } from "zovir/events";
import type { Sound, SoundChannel } from "zovir/media";
import { SharedObject } from "zovir/net";
import { getDefinitionByName } from "zovir/utils";
import { register } from "../../playerglobal/kernel/register";

/** What can be switched, with the buttons that show it on and off. */
const BUTTONS = {
  music: ["btnMusic", "btnMusicNo"],
  sound: ["btnSound", "btnSoundNo"],
} as const;
type Kind = keyof typeof BUTTONS;

/** The buttons are drawn for the narrower bar of a level, from their upper left corner. */
const SIZE = 1.2;
const MIDDLE = 19.5 * SIZE;
const ENDLESS = 9999;

/** Switches for the music and for all other sounds; they keep their state from visit to visit. */
export class SoundSwitches extends Sprite {
  /** Both have their origin in their middle. */
  music!: Sprite;
  sound!: Sprite;
  private _saved!: SharedObject;
  private _playing!: SoundChannel | null;
  private _isShown!: boolean;

  static {
    const fields = SoundSwitches.prototype;
    fields._playing = null;
    fields._isShown = false;
    register(SoundSwitches, "SoundSwitches");
  }

  constructor() {
    super();
    this._saved = SharedObject.getLocal("title");
    this.music = this.addSwitch("music");
    this.sound = this.addSwitch("sound");
    this.addEventListener(Event.ENTER_FRAME, this.onFrame);
  }

  /** Starting the browser's sound takes a while, so the first picture is not made to wait for it. */
  onFrame(): void {
    if (this._isShown) {
      this.removeEventListener(Event.ENTER_FRAME, this.onFrame);
      this.playMusic();
    }
    this._isShown = true;
  }

  /** The sound of a pressed button. */
  click(): void {
    if (this.isOn("sound")) play("click_sound");
  }

  private addSwitch(kind: Kind): Sprite {
    const place = new Sprite();
    for (const name of BUTTONS[kind]) {
      const button = new (getDefinitionByName(name) as new () => SimpleButton)();
      button.x = -MIDDLE;
      button.y = -MIDDLE;
      button.scaleX = SIZE;
      button.scaleY = SIZE;
      place.addChild(button);
    }
    const show = (): void => {
      place.getChildAt(0).visible = this.isOn(kind);
      place.getChildAt(1).visible = !this.isOn(kind);
    };
    place.addEventListener(MouseEvent.CLICK, () => {
      this._saved.data[kind] = !this.isOn(kind);
      this._saved.flush();
      show();
      this.playMusic();
    });
    show();
    this.addChild(place);
    return place;
  }

  private isOn(kind: Kind): boolean {
    return this._saved.data[kind] !== false;
  }

  private playMusic(): void {
    if (this.isOn("music")) this._playing ??= play("music_track_menu_loop", ENDLESS);
    else {
      this._playing?.stop();
      this._playing = null;
    }
  }
}

function play(name: string, loops = 0): SoundChannel | null {
  return new (getDefinitionByName(name) as new () => Sound)().play(0, loops);
}
