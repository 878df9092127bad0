/*
 * Shows and flips two switches, one for the music and one for the other sounds. The game object
 * holds the live values and the shared save a copy; the setters here change both, and `setState`
 * then redraws. Building a controller already acts on the game, as it pushes the saved switches
 * into it. A silent page crosses out both buttons but leaves the saved switches as they are.
 */
import type { DisplayObject, MovieClip, SimpleButton } from "zovir/display";
import { Event, MouseEvent } from "zovir/events";
import { register } from "zovir/model";
import { quickPanel } from "../../controls/touch/quickPanel";
import { Base } from "../framework/Base";
import { language } from "../framework/Texts";
import type { SharedObjectProxy } from "../progress/SharedObjectProxy";
import { create } from "../symbols/create";
import type { BaseGame } from "./BaseGame";

/**
 * Both rows must keep this order, since the constructor unpacks them by position.
 */
const BUTTONS = {
  en: ["btnMusic", "btnSound", "btnMusicNo", "btnSoundNo"],
  fr: ["btnMusic_fr", "btnSound_fr", "btnMusicNo_fr", "btnSoundNo_fr"],
} as const;
const SOUND_X = 40;
/** In the single clip; the next frame shows the state under the pointer. */
const STATE_FRAMES: Readonly<Record<string, number>> = { all: 1, snd: 3, off: 5 };

/**
 * Switches for the music and for all other sounds; they keep their state from visit to visit. While the page
 * is silent by the dots in its corner, both are crossed out: a click on one ends that silence, too.
 */
export class SoundController extends Base {
  static readonly S_ALL = "all";
  static readonly S_SND = "snd";
  static readonly S_OFF = "off";

  /** One clip in place of the four buttons; each click leads to the next state. */
  s_mc: MovieClip | null = null;
  /** Null while only the music is on. */
  state: string | null = null;
  readonly mYes: SimpleButton;
  readonly sYes: SimpleButton;
  readonly mNo: SimpleButton;
  readonly sNo: SimpleButton;
  private _isOver = false;

  static {
    register(SoundController, "VurArev::SoundController");
  }

  constructor(
    private readonly so: SharedObjectProxy,
    private readonly game: BaseGame,
    private readonly clickSnd: string | null = null,
  ) {
    super();
    // Only a missing sound switch brings the defaults; a stored false is kept. They are written
    // before the getters below run, because a missing value reads as off.
    if ((so.data.sound ?? null) === null) {
      Object.assign(so.data, { music: true, sound: true });
      so.flush();
    }
    this.music = this.music_save;
    this.sound = this.sound_save;
    const [mYes, sYes, mNo, sNo] = BUTTONS[language.current].map((name) => create(name));
    this.mYes = this.addChildExt(this, mYes);
    this.sYes = this.addChildExt(this, sYes, SOUND_X);
    this.mNo = this.addChildExt(this, mNo);
    this.sNo = this.addChildExt(this, sNo, SOUND_X);
  }

  get music_save(): boolean {
    return Boolean(this.so.data.music);
  }
  set music_save(value: boolean) {
    this.save("music", value);
  }

  get sound_save(): boolean {
    return Boolean(this.so.data.sound);
  }
  set sound_save(value: boolean) {
    this.save("sound", value);
  }

  get music(): boolean {
    return this.game.is_music;
  }
  /**
   * Switched off, the music runs on muted, so switching it on does not start it anew. `playMusic`
   * reads `is_music` to mute a track that begins later.
   */
  set music(value: boolean) {
    if (value) this.game.resumeMusicVolume();
    else this.game.stopMusic(true);
    this.game.is_music = value;
    this.music_save = value;
  }

  get sound(): boolean {
    return this.game.is_sound;
  }
  set sound(value: boolean) {
    if (value) this.game.resumeSoundsVolume();
    else this.game.stopSounds(true);
    this.game.is_sound = value;
    this.sound_save = value;
  }

  /**
   * `s_mc` must be set before this is called with true, or the clip gets no listeners.
   */
  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (on) this.setState();
    this.addRemEvList(this.game, Event.CHANGE, this.setState, on);
    if (this.stage) this.addRemEvList(this.stage, "muteChange", this.setState, on);
    if (!this.s_mc) return;
    this.s_mc.mouseChildren = false;
    this.addRemEvList(this.s_mc, MouseEvent.CLICK, this.onClickClip, on);
    this.addRemEvList(this.s_mc, MouseEvent.MOUSE_OVER, this.onOverOut, on);
    this.addRemEvList(this.s_mc, MouseEvent.MOUSE_OUT, this.onOverOut, on);
  }

  override onMyBtnClick(button: DisplayObject): void {
    super.onMyBtnClick(button);
    // `unmutePage` goes first, and its true skips the toggle: on a silent page with the sound
    // saved as on, a click on the crossed-out button keeps it on instead of turning it off.
    if (button === this.sYes || button === this.sNo) this.sound = unmutePage() || !this.sound;
    else if (button === this.mYes || button === this.mNo) this.music = unmutePage() || !this.music;
    else return;
    this.onSwitched();
  }

  /**
   * Clicks lead from "all" to "snd" to "off" and back to "all". A silent page counts as "off", so
   * one click there turns on both, even a switch that was saved as off.
   */
  onClickClip(): void {
    if (this.state === SoundController.S_ALL) this.music = false;
    else if (this.state === SoundController.S_SND) this.sound = false;
    else {
      unmutePage();
      this.music = true;
      this.sound = true;
    }
    this.onSwitched();
  }

  onOverOut(event: MouseEvent): void {
    this._isOver = event.type === MouseEvent.MOUSE_OVER;
    this.setState();
  }

  private onSwitched(): void {
    this.setState();
    // Comes after the switch, so `playSound` mutes the click that has just turned the sound off.
    if (this.clickSnd) this.game.playSound(this.clickSnd);
  }

  setState(): void {
    const isHeard = !quickPanel()?.isMuted;
    const music = isHeard && this.music;
    const sound = isHeard && this.sound;
    if (sound) this.state = music ? SoundController.S_ALL : SoundController.S_SND;
    else if (!music) this.state = SoundController.S_OFF;
    // State "snd" under the pointer gives 3 + 1, frame 4.
    const frame = STATE_FRAMES[this.state ?? SoundController.S_ALL];
    this.s_mc?.gotoAndStop(frame + (this._isOver ? 1 : 0));
    this.mYes.visible = music;
    this.mNo.visible = !music;
    this.sYes.visible = sound;
    this.sNo.visible = !sound;
  }

  /** What cannot be stored still holds until the page is closed. */
  private save(key: "music" | "sound", value: boolean): void {
    if (this.so.data[key] !== value) this.so.set(key, value);
  }
}

/** Answers whether it was silent. */
function unmutePage(): boolean {
  // Without a panel the page counts as not silent, and a click is a plain toggle.
  const panel = quickPanel();
  if (!panel?.isMuted) return false;
  panel.isMuted = false;
  return true;
}
