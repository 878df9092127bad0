/*
 * Runs one try at a level or a comic, from painting its XML to the change of screen that follows
 * its end. While it lasts, each frame chooses the hero who would answer the pointer and places the
 * hints, and presses, keys and element events are passed on to whoever deals with them. Winning,
 * losing and skipping set `levelComplete`, report the end and then lead to `_goNext`, at once or
 * by a timer. Nothing is reset for another try: `onRestart` leaves the Visit in a static field,
 * and the next zone's constructor picks it up there.
 */
import { type DisplayObject, type MovieClip, type SimpleButton, Sprite } from "zovir/display";
import { Event, KeyboardEvent, MouseEvent, TextEvent, TimerEvent } from "zovir/events";
import type { Point } from "zovir/geom";
import { register, trace } from "zovir/model";
import { Keyboard } from "zovir/ui";
import { getTimer, Timer } from "zovir/utils";
import { XML } from "zovir/xml";
import { Varnok } from "../../controls/sdk/Varnok";
import { walkthroughPage } from "../branding/sponsorPages";
import { Exit } from "../elements/Exit";
import { Ladder } from "../elements/Ladder";
import { Mult } from "../elements/Mult";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import { PhysicsTrampoline } from "../elements/PhysicsTrampoline";
import { PhysicsWheel } from "../elements/PhysicsWheel";
import { Tip } from "../elements/Tip";
import { AutoDeleteAnimation } from "../framework/AutoDeleteAnimation";
import { AREA } from "../framework/Cor";
import { MyFunc } from "../framework/MyFunc";
import { random } from "../framework/random";
import { language } from "../framework/Texts";
import { Tweener } from "../framework/Tweener";
import { meaningOf } from "../guide/meaning";
import { CharacterHero } from "../heroes/CharacterHero";
import { takeFright } from "../heroes/dying";
import { Party } from "../heroes/Party";
import { PointerHint } from "../heroes/pointerHint";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { PhysicsWorld } from "../physics/PhysicsWorld";
import type { Visit } from "../physics/Visit";
import type { Game } from "../screens/Game";
import { BaseGame } from "../sound/BaseGame";
import { SoundController } from "../sound/SoundController";
import { create, type SymbolName, symbolClass } from "../symbols/create";
import { Ambience } from "./Ambience";
import { makeElement, symbolOf } from "./elementClasses";
import { selectHero } from "./heroSelection";
import { placeHints } from "./hintPlaces";
import { Iris } from "./Iris";
import { LevelScript } from "./LevelScript";
import { placeButtons } from "./levelButtons";
import { unlockedAt } from "./levelData";
import { Moments } from "./Moments";
import { Outskirts } from "./Outskirts";
import { paintScene, repaintGround, type Scene } from "./paintLevel";

/** How long a finished level is looked at, in milliseconds. */
const AFTER = { win: 2000, loose: 2200 } as const;
const TRACKS = 6;
/** The only comic's music that does not end before the story does. */
const LOOPED = "music_track_menu_loop";
/** On this background one hears only the mountains. */
const QUIET = 19;
/** In pixels over the middle: what is found is held up there. */
const FOUND = 50;
const SHAKE = 2;
/** By key, not by what it types: that depends on the keyboard's language. */
const HERO_KEYS: Readonly<Record<number, string>> = {
  [Keyboard.NUMBER_1]: "wumbaBig",
  [Keyboard.NUMBER_2]: "wumbaSlim",
  [Keyboard.NUMBER_3]: "wumbaMini",
  [Keyboard.NUMPAD_1]: "wumbaBig",
  [Keyboard.NUMPAD_2]: "wumbaSlim",
  [Keyboard.NUMPAD_3]: "wumbaMini",
};

/**
 * The picture of a found thing lies two clips deep and has a frame label for each thing that can
 * be shown.
 */
interface TakenClip extends MovieClip {
  in_mc: MovieClip & { in2_mc: MovieClip };
}

/** The screen on which a level or a comic is played. A restart and the next level get a new one. */
export class WorkZone extends PhysicsWorld {
  static readonly W = AREA.width;
  static readonly H = AREA.height;
  /** The heroes found something; the text names it. */
  static readonly EVENT_INVENTORY = "inventory";
  static override iAm: WorkZone;
  /** Goes on in the next try. */
  private static _lastVisit: Visit | null = null;

  /**
   * The buttons and the sound panel are made in `_addInterface`, when listening begins; before
   * that they are undefined.
   */
  close_btn!: SimpleButton;
  replay_btn!: SimpleButton;
  skip_comix_btn!: SimpleButton;
  skip_level_btn!: SimpleButton;
  help_btn!: SimpleButton;
  soundPanel_mc!: SoundController;
  isComix = false;
  /**
   * Empty while one plays. Once it is set, `onCompleteLevel` and `onLoose` return at once, so the
   * first end counts; only `_skip` may still turn a loss into a win.
   */
  override levelComplete: "" | "win" | "loose" = "";
  ladders: Ladder[] = [];
  /** Those whom a tap at the pointer could move. */
  wumbasMouse: CharacterHero[] = [];
  override readonly party = new Party(this);
  lastTookItem: AutoDeleteAnimation | null = null;
  /**
   * Read when the zone is made, so the game has to exist by then. Like the other fields here it is
   * set after `super()` returns, and nothing that the base constructor calls may rely on it.
   */
  readonly game = BaseGame.iAm as Game;
  private readonly _ambience = new Ambience(this.game);
  private readonly _field = new Sprite();
  private readonly _outskirts = new Outskirts();
  private readonly _script: LevelScript;
  private readonly _hints = new Sprite();
  private _moments: Moments | null = null;
  /**
   * Stays null in a comic, so whatever works on the painted level has to ask for it first.
   */
  private _scene: Scene | null = null;
  private _paper: MovieClip | null = null;
  /**
   * Where the zone stood before it began to shake; null while it is still.
   */
  private _rest: Pick<Point, "x" | "y"> | null = null;
  /**
   * At most one is running: `_goNextIn` stops the former one before it starts another.
   */
  private _next: Timer | null = null;
  /** By playing, in this try: who skips a level completes it too. */
  private _isWon = false;

  static {
    register(WorkZone, "VurArev::WorkZone");
  }

  constructor(levelNumber: number) {
    super(levelNumber);
    this.levelXml = this.game.getLevelXml(levelNumber);
    this.isComix = this.levelXml.attribute("comix").toString() === "true";
    this.unlocked = unlockedAt(this.game.levelsData, levelNumber);
    this._script = new LevelScript(this);
    // Taken once and cleared, so only the zone right after a restart gets it. A level reached in
    // any other way keeps a Visit of its own.
    if (WorkZone._lastVisit) this.visit = WorkZone._lastVisit;
    WorkZone._lastVisit = null;
    // `_reportEnd` makes the same exception: for level 1 no start is reported, and so no end
    // either.
    if (levelNumber === 1) return;
    Varnok.game.start();
    trace("levelStart");
  }

  get lastSelectedWumba(): CharacterHero | null {
    return CharacterHero.lastSelectedWumba;
  }

  /**
   * The frame of the background, not the number of the level, which is `levelNumber`.
   */
  get levelN(): number {
    return this.levelFonMc.currentFrame;
  }

  get useGroups(): boolean {
    return !this.isComix;
  }

  override setEventListeners(on: boolean): void {
    // Set before the base class begins to listen, so that whatever it calls finds this zone
    // already.
    if (on) WorkZone.iAm = this;
    super.setEventListeners(on);
    if (on) this._begin();
    else this._end();
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
    const { stage } = this;
    // Resizing and keys are heard on the stage, so the zone must be on it both when listening
    // starts and when it stops.
    if (!stage) return;
    this.addRemEvList(stage, Event.RESIZE, this.onResize, on);
    this.addRemEvList(stage, KeyboardEvent.KEY_DOWN, this.onKeyUpDown, on);
    this.addRemEvList(stage, KeyboardEvent.KEY_UP, this.onKeyUpDown, on);
  }

  onResize(): void {
    placeButtons(this);
    if (!this._scene) return;
    repaintGround(this._scene, this.levelXml);
    this._outskirts.fit(this._scene, this.physObjs);
  }

  override findNameClass(id: string): string {
    return symbolOf(id);
  }

  /**
   * Returns an element or null, not a class as the name suggests.
   */
  override findClass(id: string): PhysicsMovie | null {
    return makeElement(id);
  }

  protected override paintField(): void {
    this._field.mouseEnabled = false;
    this.addChild(this._field);
    // A comic is its own picture, with paper all around, and may come before the drawings of levels.
    if (this.isComix) {
      this.levelFonMc = create("level_fon_clip");
      this.objectsMc = this._field;
      return;
    }
    this._scene = paintScene(this.levelXml);
    const { background, water, ground, scenery, elements, front } = this._scene;
    this.levelFonMc = background;
    this.objectsMc = elements;
    // Later children lie in front of earlier ones, so this order puts the elements before ground
    // and scenery, and `front` before the elements.
    for (const layer of [background, water, ground, scenery, elements, front]) {
      this._field.addChild(layer);
    }
    // After the field, so that it covers what sticks out there; the hints follow and lie over
    // both.
    this.addChild(this._outskirts);
    // Nobody stands in front of them.
    this._hints.mouseEnabled = false;
    this.addChild(this._hints);
  }

  protected override layerOf(element: PhysicsMovie): Sprite {
    return element instanceof Tip ? this._hints : super.layerOf(element);
  }

  protected override paintedFor(node: XML): Sprite | null {
    return this._scene?.waters.get(node) ?? null;
  }

  override initLevel(): void {
    // The elements must be there first: everything below sorts or collects them.
    super.initLevel();
    if (!this.isComix)
      this.addPhysMovie(new XML('<border_for_all myDensity="0"/>'), undefined, true);
    this.ladders = this.getInherited(Ladder);
    // Goes over a copy, so that a change to the list during the loop cannot make it skip an
    // element.
    for (const element of [...this.physObjs]) {
      if (element.hiddenInReality) this.moveDownLayer(element);
      // The list itself is handed over, though it is still being filled: heroes met later in this
      // loop are pushed into the same array. Replacing the array afterwards would cut that link.
      if (element instanceof PhysicsWheel) element.checkSwitchWith = this.wumbas;
      const canHide = element instanceof PhysicsSwitcher || element instanceof PhysicsTrampoline;
      // Moves it out of the field, in front of all the heroes, but at the bottom of this layer, so
      // that hints are still read over it.
      if (canHide && element.inFront !== 0) this._hints.addChildAt(element, 0);
      if (!(element instanceof CharacterHero)) continue;
      this.wumbas.push(element);
      // Found by class when a number key is pressed; with two heroes of one class, the later one
      // would count.
      this.wumbasObj[element.classS] = element;
    }
    // Each friend's first look at the level takes long. Now nobody waits for it; at the first tap he would.
    const [exit] = this.getInherited(Exit);
    // The answer is dropped, only the work matters. Without an exit the goal is the right edge at
    // the hero's own height.
    for (const hero of this.wumbas) hero.wayTo(exit ?? { x: AREA.width, y: hero.y });
  }

  private _begin(): void {
    if (this._scene) this._outskirts.fit(this._scene, this.physObjs);
    this.mouseHelper_mc = new PointerHint(this);
    this.addChild(this.mouseHelper_mc);
    this._addInterface();
    this._startSounds();
    if (this.visit.retries === 0) {
      if (!this.isComix) this.game.trackLevelStart();
      // Set in the first try only, so the time reported on winning covers all tries. Lost after 40
      // seconds and won 30 seconds into the next try, it makes about 74, with the waits of 2.2 and
      // 2 seconds after the two ends.
      this.visit.begun = getTimer();
    }
    this._moments = new Moments(this);
    // A level without this attribute gets the effect too; only "0" turns it off.
    if (this.levelXml.attribute("showEffect").toString() !== "0") this.appear(true);
  }

  /**
   * Stops what would outlive the zone. A timer or a fade left running could still change the
   * screen after another zone has taken over.
   */
  private _end(): void {
    this.shakeScreen(false);
    this._ambience.stop();
    this._stopNext();
    this._outskirts.close();
    if (this._paper) Tweener.remove(this._paper);
    this.game.stopMusic(false);
    this.game.stopSounds(false);
  }

  private _addInterface(): void {
    const isFrench = language.current === "fr";
    const add = (name: SymbolName): SimpleButton => {
      // The cast is only for the compiler. Every name given to `add` needs a French symbol as
      // well, such as `btn_exit_fr`.
      const button = create((isFrench ? `${name}_fr` : name) as "btn_exit");
      return this.addChildExt(this, button);
    };
    this.close_btn = add("btn_exit");
    this.replay_btn = add("btn_replay");
    this.skip_level_btn = add("btn_skip_compact");
    this.skip_comix_btn = add("btn_skip");
    this.skip_comix_btn.visible = this.isComix;
    this.skip_level_btn.visible = !this.isComix && !this.game.isSponsor;
    this.help_btn = add("btnHelp");
    this.help_btn.visible = !this.isComix && walkthroughPage() !== "";
    this.soundPanel_mc = new SoundController(this.game.saver.so, this.game);
    this.addChild(this.soundPanel_mc);
    const { mYes, sYes, mNo, sNo } = this.soundPanel_mc;
    const { close_btn, replay_btn, skip_level_btn: skip, skip_comix_btn, help_btn } = this;
    this.buttons = [mYes, sYes, mNo, sNo, close_btn, replay_btn, skip, skip_comix_btn, help_btn];
    placeButtons(this);
  }

  private _startSounds(): void {
    this._ambience.start(this.levelXml.attribute("sound_fon").toString());
    const music = this.levelXml.attribute("music").toString();
    // A comic without the attribute is silent, and a level's own `music` is not looked at: one of
    // the six tracks is drawn anew for each try.
    if (this.isComix && music) {
      this.game.playMusic(music, true, false, music === LOOPED);
    } else if (!this.isComix && this.levelN !== QUIET) {
      this.game.playMusic(`music_track_shot${MyFunc.random(TRACKS) + 1}`);
    }
  }

  /**
   * Without this the paper, which lies over everything, would catch the taps meant for the level.
   * Both flags are needed, as the first does not cover the clip's children.
   */
  private _unpressable<T extends MovieClip>(clip: T): T {
    clip.mouseEnabled = false;
    clip.mouseChildren = false;
    return clip;
  }

  /** The level comes out of the dark, or goes back into it. */
  appear(fadeIn: boolean, then: () => void = () => {}): void {
    // There is one paper at a time: a fade still under way gives place to the new one.
    this.removePaper();
    const paper = this._unpressable(create("mc_layer"));
    this._paper = paper;
    this.addChild(paper);
    paper.alpha = fadeIn ? 0.7 : 0;
    Tweener.add(paper, {
      alpha: fadeIn ? 0 : 0.9,
      time: fadeIn ? 0.7 : 0.5,
      transition: fadeIn ? "easeOutCubic" : "easeInQuad",
      onComplete: () => {
        // After fading out, the paper stays, so that the picture remains dark while `then` changes
        // the screen.
        if (fadeIn) this.removePaper();
        then();
      },
    });
  }

  removePaper(): void {
    if (!this._paper) return;
    Tweener.remove(this._paper);
    this.removeChild(this._paper);
    this._paper = null;
  }

  onEF(): void {
    if (this._scene) this._outskirts.follow(this.physObjs);
    const { stage } = this;
    if (!stage) return;
    if (this._rest) {
      // `random() * 2 - 1` lies between -1 and 1, so the zone is at most two pixels off; 0.75
      // gives one pixel. Counted from the resting place each time, the shaking cannot drift away.
      this.x = this._rest.x + (random() * 2 - 1) * SHAKE;
      this.y = this._rest.y + (random() * 2 - 1) * SHAKE;
    }
    this.mouseHelper_mc?.update();
    // Forgotten as soon as the pointer no longer touches it.
    if (!this.objectUnderMouse?.hitTestPoint(stage.mouseX, stage.mouseY)) {
      this.objectUnderMouse = null;
    }
    // While a window has the mouse, no hero is chosen and the Moments stand still, so no playing
    // time passes behind it. The outskirts, the shaking and the pointer's hint above go on.
    if (this.mouseWindow) return;
    selectHero(this);
    this._moments?.update();
    placeHints(this);
  }

  /** A finger sends nothing before it presses, so who answers is decided now, not a frame ago. */
  override readPointer(): void {
    if (this.mouseWindow || this.mouseBusy) return;
    selectHero(this);
    this.currentWumba?.checkJumpGo(false);
  }

  override press(element: PhysicsMovie | null): void {
    if (this.isComix) {
      super.press(element);
      return;
    }
    // A finger is nowhere before it presses.
    this.objectUnderMouse = element;
    // Decided only after `objectUnderMouse` is up to date. What is neither a picture nor an
    // element to press counts as a tap on the level, for which the hero is chosen anew first.
    const meant = meaningOf(this);
    if (meant.deed === "picture") {
      meant.what.dispatchEvent(new MouseEvent(MouseEvent.MOUSE_DOWN, true));
    } else if (meant.deed === "press") meant.what.mouseDown();
    else {
      this.readPointer();
      this.onClickLevel();
    }
  }

  onKeyUpDown({ keyCode, type, ctrlKey, _base: source }: KeyboardEvent): void {
    // With Ctrl, or a Mac's own key for it, R reloads the page.
    const isForBrowser = ctrlKey || (source as globalThis.KeyboardEvent | null)?.metaKey;
    if (this.isEditLevel || isForBrowser) return;
    // Other keys, and heroes who are not in this level, give undefined here, and nothing happens.
    this.wumbasObj[HERO_KEYS[keyCode]]?.moveForwardLayer();
    // Only on the way down; otherwise letting the key go would restart the level a second time.
    if (keyCode === Keyboard.R && type === KeyboardEvent.KEY_DOWN) this._replay();
  }

  override onElementsEvent(event: Event): void {
    super.onElementsEvent(event);
    this._script.onEvent(event);
    this._moments?.onElement(event);
  }

  override onCompleteLevel(showVictory = true, delay = Number.NaN): void {
    if (this.levelComplete) return;
    this._win();
    this._finish(showVictory, delay);
  }

  private _win(): void {
    this._isWon = true;
    this.game.passLevel(this.levelNumber, true);
  }

  private _finish(showVictory: boolean, delay: number): void {
    // Set before the report, which may take a while: an accident in the meantime can no longer
    // turn the win into a loss.
    this.levelComplete = "win";
    this.game.prepareLevels(this.levelNumber + 1);
    this._reportEnd(() => {
      if (!this.isComix && showVictory) {
        for (const hero of this.wumbas) {
          // Set for those still walking as well, before they are passed over, for they are to
          // cheer later.
          hero.levelFinished = true;
          // Who is still on his way to his place beside the others cheers there.
          if (hero.isGoing && hero.isOnGround) continue;
          hero.stopGo();
          hero.state = "stand";
          hero.showVictory(true, true);
        }
        if (this.getInherited(Exit).length === 0) this._throwPetals();
      }
      // Not a number means that no delay was asked for: the comparison is then false and the usual
      // two seconds apply. A delay of 0 leads on at once.
      if (delay <= 0) this._goNext();
      else this._goNextIn(Number.isNaN(delay) ? AFTER.win : delay);
    });
  }

  /** No sign is here from which the petals could fly: they come from the friends themselves. */
  private _throwPetals(): void {
    for (const hero of this.wumbas) {
      const petals = create("mc_petals");
      petals.gotoAndStop(hero.classS);
      // Placed beside the hero in his parent, not inside him, so the petals do not move or turn
      // with him.
      hero.addChildExt(hero.parent!, petals, hero.x, hero.y);
    }
  }

  /** Whoever leaves before it shows has won all the same. */
  completeLevelLater(delay: number): void {
    // The win is noted at once, but `levelComplete` stays empty until the delay is over, so one
    // can go on playing. If another end comes first, the later call does nothing.
    if (!this.levelComplete) this._win();
    // The delay comes in milliseconds and is passed on in seconds: 1500 becomes 1.5.
    this.funcLater(() => this.onCompleteLevel(), delay / 1000, []);
  }

  override onLoose(playSound = true): void {
    if (this.levelComplete) return;
    this.levelComplete = "loose";
    // Before the report, so that the fright is seen right away and not when the answer arrives.
    for (const hero of this.wumbas) takeFright(hero);
    this._reportEnd(() => {
      this._goNextIn(AFTER.loose);
      const victim = this.wumbas.find(({ killed }) => killed);
      if (victim) this.addChild(new Iris(victim));
      if (playSound) this.game.playSound("wumb_loser1");
    });
  }

  /** The player may have left the level before the report is through. */
  private _reportEnd(then: () => void): void {
    const goOn = (): void => {
      trace("level end. Result:", "abandon");
      if (this.stage) then();
    };
    // For level 1 `then` runs before this method returns, for the others some time after. Callers
    // must not count on either.
    if (this.levelNumber === 1) then();
    else Varnok.game.endAsync("abandon", 0, 0).then(goOn);
  }

  private _goNextIn(delay: number): void {
    this._stopNext();
    this._next = new Timer(delay, 1);
    this._next.addEventListener(TimerEvent.TIMER, () => this._goNext());
    this._next.start();
  }

  private _stopNext(): void {
    this._next?.stop();
    this._next = null;
  }

  private _goNext(): void {
    this._stopNext();
    // If the level has no end yet, nothing but the timer is touched.
    if (this.levelComplete === "win") {
      const seconds = Math.round((getTimer() - this.visit.begun) / 1000);
      // A skipped level leads on in the same way but is not counted as a good one, nor is a comic.
      if (this._isWon && !this.isComix) this.game.trackLevelGood(seconds);
      this.game.goScreenGame(this.levelNumber + 1);
    } else if (this.levelComplete === "loose") {
      // True for a level that was lost, false in `_replay`, where one gave the try up.
      if (!this.isComix) this.game.trackLevelBad(true);
      this.onRestart();
    }
  }

  /** Nobody has to look at an end that he has seen. */
  private _skip(): void {
    if (this.levelComplete === "") {
      this.game.passLevel(this.levelNumber, false);
      this._finish(false, 0);
    } else {
      // Also after a loss: `_goNext` then leads to the next level instead of a new try, and stops
      // the timer that was waiting for it.
      this.levelComplete = "win";
      this._goNext();
    }
  }

  private _replay(): void {
    if (!this.isComix) this.game.trackLevelBad(false);
    this.onRestart();
  }

  override onRestart(): void {
    this.visit.retries++;
    // Must stand before the change of screen, since the new zone takes the Visit in its
    // constructor. The raised count also makes the Prompter help sooner.
    WorkZone._lastVisit = this.visit;
    this.game.goScreenGame(this.levelNumber);
  }

  override onExit(): void {
    // Unlike a restart, this leaves no Visit behind, so the level begins from nothing when it is
    // opened again.
    this.game.readProgress();
    this.game.goScreenMapNew();
  }

  override fadeOutExit(goOn: boolean): void {
    // A comic that is over would lead on before the picture is dark.
    if (!goOn) this._stopNext();
    this.appear(false, () => {
      // If the comic has come to its end during the fade, this call does nothing, and that end
      // leads on.
      if (goOn) this.onCompleteLevel(false, 0);
      else this.onExit();
    });
  }

  override onMyBtnClick(button: DisplayObject): void {
    super.onMyBtnClick(button);
    if (button === this.close_btn) {
      if (this.isComix) this.fadeOutExit(false);
      else this.onExit();
    } else if (button === this.replay_btn) this._replay();
    else if (button === this.skip_level_btn) this._skip();
    else if (button === this.help_btn) BaseGame.goToLink(walkthroughPage());
    else if (button === this.skip_comix_btn) {
      this.fadeOutExit(true);
      this.getInherited(Mult)[0]?.stopMult();
    }
  }

  override shakeScreen(on: boolean): void {
    // Kept if the zone is already shaking: storing the place again would take a shaken one for the
    // resting one.
    if (on) this._rest ??= { x: this.x, y: this.y };
    else if (this._rest) {
      this.x = this._rest.x;
      this.y = this._rest.y;
      this._rest = null;
    }
  }

  override showTookItem(item: string, element: PhysicsMovie): void {
    const popup = new AutoDeleteAnimation(symbolClass("mc_items_taken"), item);
    popup.mouseEnabled = false;
    popup.mouseChildren = false;
    // A thing without a picture is found all the same.
    const { in2_mc: picture } = (popup.i_mc as TakenClip).in_mc;
    picture.visible = picture.currentLabels.some(({ name }) => name === item);
    // Only with a label to go to; otherwise the picture stays hidden and the rest goes on.
    if (picture.visible) picture.gotoAndStop(item);
    this.lastTookMc = element;
    this.lastTookItem = popup;
    // In an area of 650 by 500 this is 325, 200, wherever the thing itself lay.
    this.addChildExt(this, popup, AREA.width / 2, AREA.height / 2 - FOUND);
    // Before the event, so that those who listen already find the thing in the inventory.
    this.inventory[item] = true;
    this.dispatchEvent(new TextEvent(WorkZone.EVENT_INVENTORY, false, false, item));
    this.game.playSound("win_sound");
  }
}
