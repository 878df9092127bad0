import { Sprite } from "zovir/display";
import { Event } from "zovir/events";
import { logError, register, trace } from "zovir/model";
import { navigateToURL, URLRequest } from "zovir/net";
import type { XML } from "zovir/xml";
import { Base } from "../framework/Base";
import type { BaseScreen } from "../framework/BaseScreen";
import type { BaseWindow } from "../framework/BaseWindow";
import { AREA } from "../framework/Cor";
import { GameCursor } from "../framework/GameCursor";
import { Tweener } from "../framework/Tweener";
import { theGame } from "../framework/theGame";
import { Saver } from "../progress/Saver";
import { type Account, SharedObjectProxy } from "../progress/SharedObjectProxy";
import { settings } from "../settings";
import "./limiter";
import { MusicParts } from "./MusicParts";
import { QuestData } from "./QuestData";
import { parseRequest, type SoundRequest } from "./request";
import { SoundController } from "./SoundController";
import { SoundFabric } from "./SoundFabric";

const ENDLESS = 9999;
const QUEUE = "cycle!";
const MENU_MUSIC = "music_track_menu_loop";

/**
 * The one object that lives as long as the game: it holds the screens and the saved game, and plays
 * all sounds and music.
 */
export class BaseGame extends Base {
  static iAm: BaseGame;

  readonly W = AREA.width;
  readonly H = AREA.height;
  readonly saver: Saver;
  levelsData: XML | null = null;
  currentScreen: BaseScreen | null = null;
  readonly cursor = new GameCursor(this);
  protected readonly screens_mc = new Sprite();
  private _userName: string;

  is_music = true;
  is_sound = true;
  music: SoundFabric | null = null;
  /** What is always heard in a place. */
  sound_fon: SoundFabric | null = null;
  /** All that may still be heard, besides the music. */
  sounds: SoundFabric[] = [];
  /** The music that was asked for last. */
  musicInfo: SoundRequest | null = null;
  /** By request. */
  private readonly music_saves = new Map<string, SoundFabric>();

  static {
    register(BaseGame, "VurArev.GameTemplate::BaseGame");
  }

  constructor(projectName = `3Wumbas_${settings.partNo}`) {
    super();
    BaseGame.iAm = this;
    theGame.current = this;
    this.saver = new Saver(projectName, "game");
    this._userName = this.saver.getData("userName", "");
    this.addChildAt(this.screens_mc, 0);
  }

  /** Opens a page beside the game; an empty address leads nowhere. */
  static goToLink(url: string): void {
    if (!url) return;
    trace("goToLink:", url);
    navigateToURL(new URLRequest(url), "_blank");
  }

  get userName(): string {
    return this._userName;
  }
  set userName(value: string) {
    this._userName = value;
    this.saver.setData("userName", value);
  }

  /** The old screen goes first: it ends its music and sounds, and would end those of the new one. */
  goFrame(screen: BaseScreen): void {
    this.currentScreen?.removeMe();
    // Clips would play on for one more loop, and keep all of the screen that long.
    this.currentScreen?.stopAllMovieClips();
    this.currentScreen = screen;
    screen.myGame = this;
    this.screens_mc.addChild(screen);
  }

  addWindow(window: BaseWindow, x = 0, y = 0): BaseWindow {
    window.myGame = this;
    window.myScreen = this.currentScreen;
    // The window may have been closed before.
    window.showMe(true);
    return this.addChildExt(this, window, x, y);
  }

  gotoSponsor(_kind: string | null = null): void {}
  trackAnyAction(_count = 1): void {}

  /** Takes in the player's account. Overrides read their progress again. */
  connectUser(user: Account): void {
    SharedObjectProxy.connect(user);
    // A new controller applies the saved switches; those on the screen follow.
    new SoundController(this.saver.so, this);
    this.dispatchEvent(new Event(Event.CHANGE));
  }

  /**
   * Plays "bird_loop offset=0.5 vol=0.7"; with `x` it comes from that place of the game's area. An
   * ambience goes on when it is asked for again, and ends when another begins. An empty request ends
   * all sounds. Null when there is no such sound.
   */
  playSound(
    request: string,
    x = Number.NaN,
    loop = false,
    fromUrl = false,
    ambience = false,
  ): SoundFabric | null {
    if (!request) {
      this.stopSounds(false);
      return null;
    }
    const place = Number.isNaN(x) ? "" : ` pan=${(x / this.W) * 2 - 1}`;
    const sound = this._playSound(request + place, loop, fromUrl);
    if (!sound) return null;
    if (ambience && this.sound_fon?.isAlive) {
      const isSame = this.sound_fon.sound_str === sound.sound_str;
      this._stopSound(isSame ? sound : this.sound_fon, false);
      if (isSame) return this.sound_fon;
    }
    this.sounds = this.sounds.filter(({ isAlive }) => isAlive);
    this.sounds.push(sound);
    if (ambience) this.sound_fon = sound;
    if (!this.is_sound) this._stopSound(sound, true);
    return sound;
  }

  /** For a loop that goes on while `on` is given each frame; keep the answer and pass it back. */
  playStopLoop(
    on: boolean,
    sound: SoundFabric | null,
    request: string,
    x = Number.NaN,
  ): SoundFabric | null {
    if (on) return sound?.isAlive ? sound : this.playSound(request, x, true);
    if (sound) this._stopSound(sound, false);
    return null;
  }

  /** With `keep` it goes on silently until `resumeSoundsVolume`. */
  _stopSound(sound: SoundFabric, keep: boolean): void {
    if (keep) {
      sound.isMuted = true;
      return;
    }
    sound.stop();
    this.sounds = this.sounds.filter((each) => each !== sound);
    if (this.sound_fon === sound) this.sound_fon = null;
  }

  stopSounds(keep: boolean): void {
    for (const sound of this.sounds) this._stopSound(sound, keep);
  }

  resumeSoundsVolume(): void {
    for (const sound of this.sounds) sound.isMuted = false;
  }

  /** Does nothing while music plays. An empty request ends it. */
  playMusic(request: string, remember = true, fromUrl = false, loop = false): SoundFabric | null {
    if (!request) {
      this.stopMusic(false);
      return null;
    }
    if (this.music?.isAlive) return null;
    this.stopMusic(false);
    const saved = this.music_saves.get(request);
    const music = saved ?? this._playSound(request, loop && remember, fromUrl);
    if (!music) return null;
    if (saved) {
      trace("сохранённая музыка!");
      saved.onEnd = null;
      saved.fading = 1;
      saved.setVol(saved.startVol);
      saved.play();
    }
    if (remember) this.musicInfo = parseRequest(request);
    this.music = music;
    music.isMuted = !this.is_music;
    // A queue starts anew each time.
    if (music.sound_str === this.soundRow(request).name) this.music_saves.set(request, music);
    return music;
  }

  playMenuSoundMusic(): void {
    this.playMusic(MENU_MUSIC, true, false, true);
  }

  /** With `keep` it goes on silently until `resumeMusicVolume`. */
  stopMusic(keep: boolean): void {
    const { music } = this;
    if (!music) return;
    if (keep) music.isMuted = true;
    else {
      Tweener.remove(music);
      music.stop();
      this.music = null;
    }
  }

  resumeMusicVolume(): void {
    if (this.music) this.music.isMuted = false;
  }

  musicFadeOut(seconds: number): void {
    if (!this.music) return;
    const onComplete = (): void => this.stopMusic(false);
    Tweener.add(this.music, { fading: 0, time: seconds, transition: "linear", onComplete });
  }

  _getSoundInfo(request: string): SoundRequest {
    return parseRequest(request);
  }

  /** What the table has for a request's name; a name without a row is a sound's own. */
  private soundRow(request: string): SoundRequest {
    const { name } = parseRequest(request);
    return parseRequest(QuestData.soundFor(name) ?? name);
  }

  /** Null, and a line in the log, when there is no such sound: a level goes on without it. */
  private _playSound(request: string, loop = false, fromUrl = false): SoundFabric | null {
    const { options: asked } = parseRequest(request);
    const { name, options: row } = this.soundRow(request);
    try {
      if (name.startsWith(QUEUE)) {
        const queue = QuestData.MusicQueues[name.slice(QUEUE.length)];
        return new MusicParts(queue, this, fromUrl).mainSound;
      }
      return new SoundFabric(
        name,
        1000 * (asked.offset + row.offset),
        loop ? ENDLESS : 1,
        asked.vol * row.vol,
        asked.delay + row.delay,
        asked.pan || row.pan,
        fromUrl,
      );
    } catch (error) {
      logError(`"${request}" cannot be played: ${error}`);
      return null;
    }
  }
}
