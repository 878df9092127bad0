import type { MovieClip } from "zovir/display";
import { type Event, KeyboardEvent, TextEvent } from "zovir/events";
import { Point, Rectangle } from "zovir/geom";
import { register } from "zovir/model";
import { count } from "../branding/counting";
import { Character } from "../creatures/Character";
import type { ItemThrow } from "../elements/ItemThrow";
import type { Ladder } from "../elements/Ladder";
import { Thought } from "../elements/Thought";
import { usesFinger } from "../framework/finger";
import { theGame } from "../framework/theGame";
import type { Hint } from "../guide/meaning";
import { findWay, guardOf } from "../guide/route";
import type { Way } from "../guide/Way";
import type { HeroGroup, HeroGroups } from "../levels/heroSelection";
import type { Contact } from "../physics/Contact";
import type { Shape } from "../physics/engine/World";
import { GameSettings } from "../physics/GameSettings";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { PhysicsWorld } from "../physics/PhysicsWorld";
import type { SoundFabric } from "../sound/SoundFabric";
import { beCaught, climb, climbOn, jumpOffQuick } from "./climbing";
import { die } from "./dying";
import { keepFooting } from "./footing";
import type { Gathering } from "./Gathering";
import { goTogether, jumpTogether } from "./group";
import { HeroSigns } from "./HeroSigns";
import { gather, startTogether, throwMini } from "./jointActions";
import { feelObstacle } from "./obstacles";
import { type Jump, Plan, type Task } from "./Plan";
import { pursue } from "./pursue";
import { beforeAnimation, IdleMoods, settle, squash, standBehind, standFirm } from "./reactions";
import { standApart } from "./room";
import { aimAt, type ThrowArrow } from "./ThrowArrow";
import { obeyPointer, pressHero, pressKey, pressPlace } from "./taps";
import {
  getSound,
  isTogether,
  mouseTips,
  TRAITS,
  type Traits,
  WUMBA_BIG,
  WUMBA_MINI,
  WUMBAS_ACTIVITIES,
} from "./traits";

/** Animations that are played once; of some the end stays. */
const ONCE = [
  ..."hello hello2 bored1 glad dontknow wakeup fling lever".split(" "),
  ...Object.keys(WUMBAS_ACTIVITIES).map((action) => `${action}_no`),
];
const LAST = ["victory", "flatten", "aim", "pull"];
/** In pixels, from the middle of a springboard to its end. */
const SPRING = 45;
/** Pixels a frame. */
const ANGEL = 3;
/** In pixels: nearer things are neither before nor behind him. */
const BESIDE = 8;

/**
 * One of the three friends. Whoever has a ring does what the player taps (`Party`); the selected one, who is
 * next to the pointer, leads them.
 *
 * What he can do lies in the files beside this one; here is what he knows and what he is asked.
 */
export class CharacterHero extends Character {
  static readonly MOVE = "move";
  static readonly ONE_SELECTED = "oneSelected";
  static readonly SPECIAL_ACTION = "specialAction";

  static readonly mouseTips = mouseTips;
  static readonly WUMBAS_ACTIVITIES = WUMBAS_ACTIVITIES;
  static readonly getSound = getSound;
  /** How many sleepers have been woken in this level. */
  static deepSleepWakeups = 0;
  static lastSelectedWumba: CharacterHero | null = null;
  /** Heroes jump by themselves over what stands in their way. */
  static readonly autoJump = true;

  override isHero = true;
  override choosesContacts = true;
  override isContactSwitches = true;
  override collideMyBits = GameSettings.BITS_CHAR;
  override collideMaskBits = GameSettings.BITS_CHAR_MASK;
  override objInfoParams: string[] = ["x", "y", "scaleX", "scaleY", "rotation", "start_frame"];
  override startIndexForPanel = 5;
  readonly traits: Traits;
  /** From here the distance to the pointer is measured. */
  readonly point_mc = this.myMC.getChildByName("point_mc") as MovieClip;
  mouseDist = Number.NaN;
  /** The state in which he begins. */
  start_frame = "";
  enableMovement = true;
  /** While something carries him: it takes what he is told, for when he is across. */
  keeper: ((deed: () => void) => void) | null = null;
  myDynamicGroup: HeroGroup | null = null;

  climbLadder: Ladder | null = null;
  pushObj: PhysicsMovie | null = null;
  /** Frames since he last touched what he pushes. */
  framesPushing = 0;
  /** Something that moves touches him from the side. */
  isCrowded = false;
  /** What he has just run against. */
  obstacle: PhysicsMovie | null = null;
  flatting_mc: PhysicsMovie | null = null;
  /** Frames since he landed, while it shows. */
  squashFrame = Number.NaN;
  lastDelGround: PhysicsMovie | null = null;
  lastVelocityY = 0;
  throw_mc: ThrowArrow | null = null;
  /** That he pulled last. */
  lever: PhysicsMovie | null = null;
  /** He has come to the exit, and nobody has called him away. */
  gainExit = false;
  /** It is won. */
  levelFinished = false;
  /** The side of the arrow key that is down. */
  keyboardGo = 0;
  /** By jump point: false when it no longer keeps him from jumping. */
  antiJump: Record<number, boolean> = {};
  angelPoint: Point | null = null;
  /** When he last cried out. */
  tSound = Number.NEGATIVE_INFINITY;
  goSound: SoundFabric | null = null;
  pushSound: SoundFabric | null = null;
  readonly signs: HeroSigns;
  readonly moods = new IdleMoods(this);
  /** The side to which the small one gets out of a heap: each time he jumps it is the other. */
  wumbaMiniSideToOut = 1;
  private _plan: Plan | null = null;
  private _hint: Hint = "";
  private _isSelected = false;
  private _isHidden = false;

  static {
    register(CharacterHero, "VurArev::CharacterHero");
  }

  constructor(id: string) {
    super(id);
    CharacterHero.deepSleepWakeups = 0;
    CharacterHero.lastSelectedWumba = null;
    this.traits = TRAITS[id];
    this.myRestitution = this.traits.restitution;
    this.stateAnimationSubstitutes = { throwing: Character._STAND };
    for (const once of ONCE) this.animParams[once] = { cycled: false };
    for (const last of LAST) this.animParams[last] = { cycled: false, stopEnd: true };
    this.ani_mc.onEndHandler = this.onEndAnim;
    this.signs = new HeroSigns(this);
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    const { physWorld, stage } = this;
    this.addRemEvList(physWorld, PhysicsWorld.WORLD_MOUSE_DOWN, this.onWorldMouseDown, on);
    this.addRemEvList(physWorld, "inventory", this.enableMovementAgain, on);
    this.addRemOverOutSetter(this.myMC, on);
    if (!stage) return;
    this.addRemEvList(stage, KeyboardEvent.KEY_DOWN, this.onKeyUpDown, on);
    this.addRemEvList(stage, KeyboardEvent.KEY_UP, this.onKeyUpDown, on);
  }

  override createMyObject(): void {
    super.createMyObject();
    this.myMC.buttonMode = true;
    this.scaleX = this.x > 325 ? -1 : 1;
    this.state = this.start_frame || Character._STAND;
  }

  /* What he is doing. */

  get isPushing(): boolean {
    return this.state === "push";
  }
  get isClimbing(): boolean {
    return this.state === "climb";
  }
  get isAsleep(): boolean {
    return this.state === "deep_sleep";
  }
  /** Shows the others together with himself. */
  get isSpecialState(): boolean {
    return isTogether(this.state);
  }
  get isActiveState(): boolean {
    return !this.isStanding && !this.isAsleep;
  }
  override get isGoState(): boolean {
    return super.isGoState || (this.isPushing && !this.killed);
  }
  /** A tap could be for him. Who is at the way out stays there, until he is called. */
  get canMouseGoJump(): boolean {
    return this.enableMovement && !this.isAsleep && !this.isHome && !this.killed;
  }
  /** What stands in his way he may jump over by himself. */
  get canHop(): boolean {
    return CharacterHero.autoJump && !this.physWorld.physObjs.some((one) => one.forbidsJump(this));
  }
  /** It gives way to him. The small ones push only what they were sent to push. */
  canPush({ myMass, pushable }: PhysicsMovie, isSent = !!this.plan?.boards): boolean {
    const isMeant = isSent || this._isSelected || this.classS === WUMBA_BIG;
    return pushable && isMeant && myMass < this.traits.maxPushMass;
  }
  /** He stays at the exit, wherever those are sent who are still to come. */
  get isHome(): boolean {
    const isToCome = ({ enableMovement, gainExit }: CharacterHero): boolean =>
      enableMovement && !gainExit;
    const isAtRest = this.isStanding && !this.isOneSelected;
    return this.gainExit && isAtRest && this.physWorld.wumbas.some(isToCome);
  }
  get canGroupMove(): boolean {
    return this._isSelected && !this.isClimbing && this.physWorld.party.members.length > 1;
  }
  get myGrounds1(): PhysicsMovie | null {
    const [first = null] = this.grounds;
    return first;
  }

  /** Without hands and crest. With others on his shoulders, or below him, all of them. */
  override get box(): Rectangle {
    const { isAsleep, isSpecialState, myMC, parent, radius, throw_mc, traits, x, y } = this;
    if (isAsleep || (isSpecialState && !throw_mc)) return myMC.in_mc.getBounds(parent);
    const { half, height } = traits;
    return new Rectangle(x - half, y - height, 2 * half, height + radius);
  }

  /** False while another friend's clip shows him in a joint action. */
  get Visible(): boolean {
    return !this._isHidden;
  }
  set Visible(on: boolean) {
    this._isHidden = !on;
    this.visible = on;
  }

  /* Selection. */

  get isSelected(): boolean {
    return this._isSelected;
  }
  set isSelected(on: boolean) {
    const world = this.physWorld;
    if (world.mouseBusy || on === this._isSelected) return;
    this._isSelected = on;
    if (!on) return;
    for (const other of world.wumbas) if (other !== this) other._isSelected = false;
    world.currentWumba = this;
    CharacterHero.lastSelectedWumba = this;
    this.moveForwardLayer();
  }

  /** He alone has a ring. */
  get isOneSelected(): boolean {
    return this.physWorld.party.isOnly(this);
  }
  set isOneSelected(on: boolean) {
    const { party } = this.physWorld;
    if (on) {
      this.isSelected = true;
      party.choose(this);
      this.say(CharacterHero.ONE_SELECTED);
    } else if (this.isOneSelected) party.callAll();
  }

  moveForwardLayer(): void {
    const { parent } = this;
    if (parent && parent.getChildAt(parent.numChildren - 1) !== this) parent.addChild(this);
  }

  addToGroup(groups: HeroGroups, key: number | null = null): void {
    const ground = this.myGrounds1;
    if (!ground) return;
    const place = key ?? ground.uniqueOrGroupId;
    groups[place] ??= { ground: place, arr: [] };
    groups[place].arr.push(this);
    this.myDynamicGroup = groups[place];
  }

  /** Hints of the level wait for what heroes do. */
  say(event: string): void {
    this.physWorld.dispatchEvent(new TextEvent(event, false, false, this.classS));
  }

  track(text: string): void {
    count("alert", `${this.classS} ${text}`);
  }

  /* Taps. */

  /** What the next tap would make them do, as the hint at the pointer says. */
  get mouse(): Hint {
    return this._hint;
  }
  set mouse(hint: Hint) {
    this._hint = hint;
    this.physWorld.mouseHelper_mc?.say(this);
  }

  override mouseDown(): void {
    pressHero(this);
  }

  onWorldMouseDown(event: Event): void {
    if (!this._isSelected || this.killed) return;
    // The press may throw a friend, who is selected from then on: he must not take it as an order, too.
    event.stopImmediatePropagation();
    pressPlace(this);
  }

  /** Does what the pointer asks for, or only says what that would be. */
  checkJumpGo(isTap: boolean): void {
    obeyPointer(this, isTap);
  }

  onKeyUpDown(event: KeyboardEvent): void {
    const isMeant = this._isSelected && this.enableMovement && !this.physWorld.isEditLevel;
    if (isMeant) pressKey(this, event);
  }

  enableMovementAgain(): void {
    this.enableMovement = true;
  }

  /** He stands at it, and it gives at once. */
  pull(lever: PhysicsMovie): void {
    this.lever = lever;
    const side = lever.x - this.x;
    if (Math.abs(side) > BESIDE) this.scaleX = Math.sign(side);
    this.showAnimation("lever");
  }

  /* What he is told. */

  /** What he was told, until he has done it or cannot. */
  get plan(): Plan | null {
    return this._plan;
  }

  /**
   * Replaces what he was told before. With null he is told nothing, and only ends what he is doing. Without a
   * way he finds one.
   */
  order(task: Task | null, leader: CharacterHero | null = null, way: Way | null = null): void {
    this._plan = task && new Plan(task, leader);
    if (this._plan && !this.isFlying) this._plan.way = way;
    if (task) pursue(this);
  }

  /** How he gets there by himself. */
  wayTo(point: Pick<Point, "x" | "y">, boards = false): Way {
    return findWay(this, point, { boards });
  }

  /** He has done it; or he cannot, and shows it. */
  end(isDone = true): void {
    if (!isDone) this.explain();
    this._plan = null;
    this.rest();
    if (!isDone) this.moods.refuse();
  }

  /** Who was sent says once what keeps him. */
  explain(): void {
    const plan = this._plan;
    if (!plan?.way?.hindrance || plan.isExplained || !this.physWorld.party.has(this)) return;
    plan.isExplained = true;
    Thought.say(this, guardOf(this, plan.task.to) ?? plan.way.hindrance);
  }

  override get goPoint(): Point | null {
    const { delay, hasJumped, isUnderway, next } = this._plan ?? {};
    const isOnWay = next !== undefined && !delay && !hasJumped && !isUnderway;
    return isOnWay ? new Point(next, this.y) : null;
  }
  /** The jump that he is still to do. */
  get gotoJump(): Jump | null {
    const { hasJumped, task } = this._plan ?? {};
    return task?.do === "jump" && !hasJumped ? task.jump : null;
  }
  get gathering(): Gathering | null {
    return this._plan?.task.do === "gather" ? this._plan.task.gathering : null;
  }
  /** The ladder for which he waits, as somebody else is on it. */
  get waitLadder(): Ladder | null {
    return this._plan?.delay === "ladder" ? this.ladder : null;
  }
  /** On which he is, or to which he was sent. */
  get ladder(): Ladder | null {
    return this.climbLadder ?? this._plan?.ladder ?? null;
  }

  override go(point: Point | null, single = false): void {
    if (point && !this.isGoState && !this.isFlying) return;
    if (!single) goTogether(this, point);
    else if (point) this.order({ do: "go", to: point });
    else this.end();
  }

  /** `special`: he is pushed aside, and then goes on; the others stay, and nobody cheers. */
  override jump(_kx = 0, vx = 0, vy = -1, special = false): void {
    if (!this.isGoState) return;
    if (special) this.leap(vx, vy, false);
    else jumpTogether(this, { vx, vy });
  }

  /** `auto`: at a jump point, on his way to what lies behind. */
  jumpSide(dx: number, auto = false): void {
    if (auto) this.leap(Math.sign(dx), -1);
    else this.jump(0, Math.sign(dx));
  }

  climb(ladder: Ladder, auto = false, force = false, mayWalk = true): boolean {
    if (this.isSpecialState) this.state = Character._STAND;
    return auto ? beCaught(this, ladder, force) : climb(this, ladder, mayWalk);
  }

  jumpOffLadderQuick(toTheRight: boolean): void {
    jumpOffQuick(this, toTheRight);
  }

  /* What his legs do. */

  walk(): void {
    if (!this.isGoing) this.state = Character._GO;
  }

  rest(): void {
    if (!this.isGoing && !this.isPushing) return;
    this.stopPhysicsGo();
    this.state = Character._STAND;
  }

  leap(vx: number, vy: number, isCheered = true): void {
    super.jump(0, vx, vy);
    if (this.classS === WUMBA_MINI) this.wumbaMiniSideToOut *= -1;
    if (isCheered) this.moods.cheer("jump");
  }

  /** Something throws him up, at so many metres per second: he forgets what he was told. */
  toss(velocityX: number, velocityY: number): void {
    this.order(null);
    this.state = Character._FLY;
    this.scaleX = Math.sign(velocityX) || this.scaleX;
    // Who stands firm would not move.
    this.aBody?.hold(false);
    this.setVelocity(velocityX, velocityY);
  }

  override stopGo(): void {
    this.end();
  }

  override land(): void {
    const { shownAnimation: shown } = this;
    // He has missed the lever at which he was thrown.
    if (shown === "fly_mini" && !this._plan?.leader) this._plan = null;
    super.land();
    if (shown === "fly_kill" && !this._plan) this.moods.refuse();
    // He has come down somewhere else than he thought, and another way may lead on from there.
    if (this._plan && !this._plan.leg) this._plan.way = null;
  }

  /** Being thrown may have been meant, or have brought him nearer to where he was sent. */
  override bounce(): void {
    const { plan } = this;
    if (!plan || plan.hasBounced || this.isComeTo(plan.errand.to, SPRING)) super.bounce();
    else plan.hasBounced = true;
  }

  /** His plan knows whether he is there: he may only be over it, in the air or on a rolling stone. */
  protected override arrive(): void {}

  protected override moveMe(): void {
    pursue(this);
    super.moveMe();
  }

  /* Together, and with things. */

  doActionNow(action: string): void {
    gather(this, action);
  }

  beginThrowSmth(item: ItemThrow): void {
    aimAt(this, item);
  }

  stopThrowSmth(item: ItemThrow): void {
    if (this.throw_mc?.item === item) this.state = Character._STAND;
  }

  /** Flies where the arrow points. */
  throwMyWumba(thrower: CharacterHero, arrow: ThrowArrow): void {
    throwMini(this, thrower, arrow);
  }

  tookAction(item: string, element: PhysicsMovie): void {
    this.physWorld.showTookItem(item, element);
  }

  showWakeUp(): void {
    this.track(`wakeup ${++CharacterHero.deepSleepWakeups}`);
    this.state = Character._STAND;
    this.moods.answer("wakeup");
  }

  showVictory(_on = true, _cheers = true): void {
    this.showAnimation("victory");
    this.moods.cheer("win");
  }

  override die(killer: PhysicsMovie): void {
    if (this.killed) return;
    super.die(killer);
    die(this, killer);
  }

  /* What happens to him. */

  protected override cantChangeState(): boolean {
    return this.angelPoint !== null;
  }

  protected override statePreReaction(): boolean {
    beforeAnimation(this);
    return true;
  }

  protected override statePostReaction(): void {
    const { state, prevState } = this;
    if (isTogether(state) && state !== prevState) startTogether(this, state);
    if (this.isStanding && prevState === Character._GO && this.levelFinished) this.showVictory();
    if (this._isSelected && !this.isStanding) theGame.current?.trackAnyAction();
  }

  onEndAnim(): void {
    this.moods.onEndAnimation();
  }

  /** On a springboard only while it is asleep. */
  protected override canStandOn(other: PhysicsMovie): boolean {
    return other.use !== "mount";
  }

  override onContactMe(other: PhysicsMovie, contact: Contact, isAdd: boolean): void {
    super.onContactMe(other, contact, isAdd);
    if (!isAdd && this.grounds.size === 0) this.lastDelGround = other;
    feelObstacle(this, other, contact, isAdd);
  }

  override ShouldCollide(other: PhysicsMovie, shape: Shape, self: PhysicsMovie): boolean {
    if (other === this.rectMovie) return false;
    // Upright in a cage that tips over, he would prop it up.
    if (self === this.rectMovie && !this.enableMovement) return false;
    return other.isSolidFor(this, shape) ?? this.jumpingCharCollide(other, shape, self);
  }

  override onEF(): void {
    if (this.angelPoint) {
      this.angelPoint.y -= ANGEL;
      this.y = this.angelPoint.y;
      return;
    }
    super.onEF();
    if (this.isClimbing) climbOn(this);
    this.moods.update();
    keepFooting(this);
    standApart(this);
    standFirm(this);
    this.isCrowded = false;
    settle(this);
    squash(this);
    standBehind(this);
    // Between taps a finger points at nothing.
    if (this._isSelected && !usesFinger()) this.checkJumpGo(false);
    this.signs.update();
  }
}
