/*
 * Builds the menu for either part of the game and handles what can be done there: play, credits,
 * more games, the way to the other part, sound switches and language flags. Turning the listeners
 * on adds the switches, starts the ambience and decides which links show. `fit` then lays out both
 * bottom rows, and it runs again after a language click and once the publishing services have
 * arrived. A link that is still growing restarts from the size that `fit` has just given it, so
 * visibility and the growing state must be settled before `fit` is called.
 */
import type { DisplayObject, MovieClip, SimpleButton } from "zovir/display";
import { Event, MouseEvent } from "zovir/events";
import { register, trace } from "zovir/model";
import type { TextField } from "zovir/text";
import { Logo } from "../../controls/sdk/Logo";
import { MoreGames } from "../../controls/sdk/MoreGames";
import { Varnok } from "../../controls/sdk/Varnok";
import { count } from "../branding/counting";
import { createPlinkarFacebook, createPlinkarTwitter } from "../branding/shareButtons";
import { AREA } from "../framework/Cor";
import { SponsorBtn } from "../framework/SponsorBtn";
import { type Language, language } from "../framework/Texts";
import { Tweener } from "../framework/Tweener";
import { settings } from "../settings";
import { SoundController } from "../sound/SoundController";
import { create } from "../symbols/create";
import { LangScreen } from "./LangScreen";
import { layOutRow, type RowPlace } from "./roundButtons";

const FLAGS = { en: "flag_en", fr: "flag_fr", x: 325, y: 212, distance: 105 } as const;
const CHOSEN = 1.2;
/** Frames in which a shadow passes, counted from 0, and how it sounds. */
const SHADOWS = [
  [10, "shadow1_sound"],
  [133, "shadow2_sound"],
] as const;
/** The publisher's buttons stand in the lower corners, which are taken. */
const ABOVE_BUTTONS = 50;
const GROWTH = { time: 0.6, delay: 1, transition: "easeOutBack" } as const;
const SWELLING = {
  scale: 1.4,
  timing: { time: 0.3, delay: 0.6, transition: "easeOutBack" },
} as const;
const SHRINKING = { time: 0.7, transition: "easeOutBounce" } as const;
/** The publisher's logo by part: x, y and scale. It lies above the buttons, too. */
const SPONSOR = { 1: [90, 390, 1.4], 2: [95, 399, 1.45] } as const;

/** The first thing that players see. */
export class ScreenMenu extends LangScreen {
  /** Since the page was opened. */
  private static firstPlay = true;

  shadows_mc!: MovieClip | undefined;
  logo_mc!: MovieClip | undefined;
  fostik_txt!: TextField | undefined;
  play_btn!: SimpleButton;
  credits_btn!: SimpleButton;
  moregames_btn!: SimpleButton;
  like_btn!: SimpleButton;
  /** Each part has the way to the other one. */
  play3wumbas1_btn!: SimpleButton | undefined;
  play3wumbas2_btn!: SimpleButton | undefined;
  private readonly myFlags = new Map<Language, SimpleButton>();
  /** The way to the other part comes a little later than the rest. */
  private isLinkGrowing = false;
  /**
   * Null until the listeners are first turned on; `fit` does nothing before that, as the rows
   * start with these switches.
   */
  private switches: SoundController | null = null;

  static {
    register(ScreenMenu, "VurArev.Screens::ScreenMenu");
  }

  constructor(readonly isFirstTime = false) {
    super(create(settings.partNo === 1 ? "screenMenu1" : "screenMenu2"));
  }

  private get otherPart(): SimpleButton | undefined {
    return this.play3wumbas1_btn ?? this.play3wumbas2_btn;
  }

  /**
   * `??=` keeps a second call from adding another pair of switches. The flags get their listeners
   * here, so they have to exist by then. On the way out the tween of the link must be removed,
   * because `beckon` starts itself again without end.
   */
  override setEventListeners(on: boolean): void {
    if (on) this.switches ??= this.addSwitches();
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEnterFrame, on);
    for (const flag of this.myFlags.values()) {
      this.addRemEvList(flag, MouseEvent.CLICK, this.onClickFlag, on);
    }
    if (settings.partNo === 1) this.passBeach(on);
    else this.passNight(on);
    if (on) this.showLinks();
    else if (this.otherPart) Tweener.remove(this.otherPart);
  }

  private addSwitches(): SoundController {
    const { game } = this;
    return this.addChildExt(this, new SoundController(game.saver.so, game));
  }

  /** The sea is heard on the map and in the credits too. */
  private passBeach(on: boolean): void {
    if (!on) return;
    this.logo_mc?.gotoAndPlay("start");
    // A repeated request with these arguments returns the sound that plays already, and a
    // different ambience takes its place, so coming back to the menu does not stack the sea.
    if (!this.isFirstTime) this.game.playSound("fon_see_stereo", Number.NaN, true, false, true);
  }

  private passNight(on: boolean): void {
    const { game, shadows_mc } = this;
    for (const [frame, sound] of SHADOWS) {
      shadows_mc?.addFrameScript(frame, on ? () => game.playSound(sound) : null);
    }
    if (on) {
      game.playSound("fon_night_stereo", Number.NaN, true, false, true);
      // The last argument is left out: a second request that had it would replace the night
      // instead of sounding along with it.
      game.playSound("torch_loop", Number.NaN, true);
    } else game.stopSounds(false);
  }

  private showLinks(): void {
    const { otherPart, fostik_txt } = this;
    const { sponsorBranding: brand, isSponsor, partNo } = settings;
    this.like_btn.visible = false;
    if (fostik_txt) fostik_txt.visible = false;
    if (isSponsor) {
      const [x, y, scale] = SPONSOR[partNo === 1 ? 1 : 2];
      this.addChildExt(this, new SponsorBtn(true), x, y, scale);
    }
    if (brand?.sponsor === "plinkar") {
      createPlinkarTwitter(this);
      createPlinkarFacebook(this);
    }
    if (!otherPart) return;
    // Without branding the link shows. With it, the address of the opposite part must be given:
    // part 1 looks for `link3wumbas2`, part 2 for `link3wumbas1`.
    otherPart.visible = !brand || Boolean(partNo === 1 ? brand.link3wumbas2 : brand.link3wumbas1);
    // Set before `fit`, which leaves out hidden buttons and starts the growth when this is true.
    this.isLinkGrowing = otherPart.visible;
    this.fit();
  }

  /**
   * Takes the scale that `layOutRow` has just set as its goal, then starts from 0. When `fit` runs
   * in the middle of a growth, the old tween is dropped and a new one heads for the new size.
   */
  private growLink(button: SimpleButton): void {
    const { scaleX, scaleY } = button;
    Tweener.remove(button);
    button.scaleX = 0;
    button.scaleY = 0;
    const onComplete = (): void => {
      // While the button beckons, `isLinkGrowing` stays true, so a later `fit` restarts the
      // animation at the new size instead of having its scale overwritten by the running tween.
      if (this.game.isStoryOver && settings.partNo === 1) this.beckon(button);
      else this.isLinkGrowing = false;
    };
    Tweener.add(button, { scaleX, scaleY, ...GROWTH, onComplete });
  }

  /** After the last comic the story goes on there: the button swells until it is pressed. */
  private beckon(button: SimpleButton): void {
    // Must be entered with the button at rest, since its scale now is what it shrinks back to.
    // From scale 1 it goes to 1.4 and back to 1, and a round takes 0.6 + 0.3 + 0.7 = 1.6. Entered
    // while swollen, the button would get larger each round.
    const { scaleX, scaleY } = button;
    const shrink = (): void => {
      const onComplete = (): void => this.beckon(button);
      Tweener.add(button, { scaleX, scaleY, ...SHRINKING, onComplete });
    };
    const larger = { scaleX: scaleX * SWELLING.scale, scaleY: scaleY * SWELLING.scale };
    Tweener.add(button, { ...larger, ...SWELLING.timing, onComplete: shrink });
  }

  /** The publishing services start after the game. */
  onEnterFrame(): void {
    if (!this.game.hasServices) return;
    // Checked on each frame until the services are there, then the listener goes, or the buttons
    // would be added again on the next frame.
    this.removeEventListener(Event.ENTER_FRAME, this.onEnterFrame);
    for (const Button of [Logo, MoreGames]) {
      const button = new Button(AREA.width, AREA.height, Varnok);
      button.y -= ABOVE_BUTTONS;
      this.addChild(button);
    }
    // `hasServices` is true from now on, which changes how `fit` decides about the button for more
    // games.
    this.fit();
  }

  override prepareSetLang(): void {
    const codes = settings.sponsorBranding?.lang ?? [];
    for (const [i, code] of codes.entries()) {
      if (this.myFlags.has(code)) continue;
      // Centres the row on 325: two languages stand at 272.5 and 377.5, a single one at 325.
      const x = FLAGS.x + FLAGS.distance * (i - (codes.length - 1) / 2);
      const flag = this.addChildExt(this, create(FLAGS[code]), x, FLAGS.y, 1);
      // The name carries the language code to `onClickFlag`, which reads it from the flag that has
      // the listener.
      flag.name = code;
      this.myFlags.set(code, flag);
    }
  }

  override setCurLang(code: Language): void {
    language.current = code;
    super.setCurLang(code);
    for (const [each, flag] of this.myFlags) {
      flag.scaleX = each === code ? CHOSEN : 1;
      flag.scaleY = flag.scaleX;
    }
  }

  onClickFlag(event: MouseEvent): void {
    this.setCurLang((event.currentTarget as DisplayObject).name as Language);
    this.fit();
  }

  override fit(): void {
    const { switches, otherPart } = this;
    if (!switches) return;
    const { sponsorBranding: brand } = settings;
    // Without a publisher's page only the services have more games, if they do.
    const hasMore = this.game.hasServices ? Varnok.ui.isElementAvailable() : Boolean(brand);
    // `skipMoreGames` hides the button even when the services have games to offer.
    this.moregames_btn.visible = hasMore && !brand?.skipMoreGames;
    const { mYes, mNo, sYes, sNo } = switches;
    // A hidden button yields no place at all, so the next one moves up without a gap. Its origin
    // is its middle, hence 0; the switches have theirs in a corner, hence 19.5, half of 39.
    const round = (button: SimpleButton, drawn: number): RowPlace[] =>
      button.visible ? [{ buttons: [button], drawn, usual: drawn, middle: 0 }] : [];
    const toggle = { drawn: 39, usual: 47, middle: 19.5 };
    // If a thumb needs no more than 34, the switch is 47 wide with its middle at 12.5 + 23.5 = 36,
    // and the credits button has its middle at 12.5 + 47 + 9.5 + 17 = 86.
    layOutRow([{ buttons: [mYes, mNo], ...toggle }, ...round(this.credits_btn, 34)], "left");
    const others = [...(otherPart ? round(otherPart, 41) : []), ...round(this.moregames_btn, 34)];
    layOutRow([{ buttons: [sYes, sNo], ...toggle }, ...others], "right");
    if (otherPart && this.isLinkGrowing) this.growLink(otherPart);
  }

  private countPlay(): void {
    // The flag is static, so the start is counted once per page load however often the menu is
    // rebuilt, while "Play" is counted at each press.
    if (ScreenMenu.firstPlay) {
      count("trackTrusk", "GameStart");
      count("trackSumbrel", "start", false);
    }
    ScreenMenu.firstPlay = false;
    count("Play");
  }

  override onMyBtnClick(button: DisplayObject): void {
    super.onMyBtnClick(button);
    const { game } = this;
    const { skipTracking } = settings;
    // Logged before `countPlay` changes the flag, so the first press of play still shows true.
    trace(ScreenMenu.firstPlay, "-----", skipTracking, "-----------", game.numberLevel);
    if (button === this.play_btn) {
      this.countPlay();
      game.play();
    } else if (button === this.credits_btn) game.goScreenCredits();
    else if (button === this.moregames_btn) game.gotoSponsor("moregames");
    else if (button === this.play3wumbas1_btn) game.gotoSponsor("3wumbas1");
    else if (button === this.play3wumbas2_btn) game.gotoSponsor("3wumbas2");
  }
}
