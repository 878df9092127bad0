import type { Event, TextEvent } from "zovir/events";
import { GlowFilter } from "zovir/filters";
import { type Point, Rectangle } from "zovir/geom";
import { logError, register, trace } from "zovir/model";
import { TextField } from "zovir/text";
import { MyFunc } from "../framework/MyFunc";
import { forPointer, Texts } from "../framework/Texts";
import { Tweener } from "../framework/Tweener";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { PhysicsWorld } from "../physics/PhysicsWorld";
import { Exit } from "./Exit";
import { PhysicsTrampoline } from "./PhysicsTrampoline";

const LIGHT = 0xffffff;
const DARK = 0x333333;
const EDGE = 0x3d1340;
/** In seconds. */
const FADE_IN = 2;
/** In seconds: so long one reads a remark. */
const READ = 4;
/** Of words, in a frame. */
const FADE = 0.2;
/** In the level's first frame. */
const START = "start";
/** What heroes say on the level's screen, with their name as the text. */
const [ONE_SELECTED, SPECIAL_ACTION, MOVE] = ["oneSelected", "specialAction", "move"];
const INVENTORY = "inventory";
/** Instead of an element: the friend who is to go alone, whoever that is now. */
const CHOSEN = "chosen";

/** So many hints have been shown. */
let shows = 1;

/** Moments are written with a blank between them, and "lever" is short for "lever:1", the first time. */
function isAmong(moments: string, moment: string): boolean {
  return moments
    .split(/\s+/)
    .some((one) => one && (one.includes(":") ? one : `${one}:1`) === moment);
}

/**
 * A hint: a text or an arrow in the level. It is there from the start, comes at its moment, or, if it only
 * says when it goes, waits until somebody is stuck.
 */
export class Tip extends PhysicsMovie {
  /** 0: hidden until its moment comes. */
  vis = 1;
  /** Which of the clip's arrows, 0 for none. */
  arrow = 0;
  /** 0: light, else dark. */
  colorVar = 0;
  /** 0: it stays when another hint comes. */
  disap = 1;
  /** 0: it comes when `charSel` is chosen, else when he acts with his friends. */
  specAct = 0;
  charSel = "0";
  /** "#" and a key, or the text itself. */
  text = "";
  /** The moments when it appears, see `levels/Moments`. "start": it is the level's task. */
  comes = "";
  /** A moment that has to be over first. */
  after = "";
  /** The moments that end it for good, also in later tries. Without `comes` it waits until it is needed. */
  goes = "";
  /** The element that it speaks of, as "lever" or "lever#2": it stands beside that, wherever it is. */
  about = "";
  /** "1": its words are seen only while that friend has a picture over his head, "0": while not. */
  picture = "";
  override objInfoParams: string[] = [
    ...this.objInfoParams,
    ..."vis arrow colorVar disap specAct charSel text comes after goes about picture".split(" "),
  ];
  private _subject: PhysicsMovie | null = null;
  protected hasFired = false;
  private _isDue = false;
  private _shownAt = 0;
  private _exit: Exit | null = null;
  /** Where its level puts it. */
  home: Pick<Point, "x" | "y"> = { x: 0, y: 0 };
  /** Where it has found room: beside what it speaks of, which was there then. */
  place: { readonly by: Point; readonly of: Point } | null = null;

  static {
    register(Tip, "VurArev::Tip");
  }

  constructor(id: string) {
    super(id);
    this.setMouseEnbl(false);
  }

  protected get x_txt(): TextField | null {
    return this.myMC.getChildByName("x_txt") as TextField | null;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    const world = this.physWorld;
    this.addRemEvList(world, INVENTORY, this.onInventoryAdd, on);
    this.addRemEvList(world, ONE_SELECTED, this.onCharSelected, on);
    this.addRemEvList(world, SPECIAL_ACTION, this.onCharSelected, on);
    this.addRemEvList(world, MOVE, this.onCharMove, on);
    this.addRemEvList(world, PhysicsWorld.MOMENT, this.onMoment, on);
    this.addRemEvList(world, PhysicsTrampoline.EVENT_ON, this.onTrampReady, on);
    if (on) return;
    Tweener.remove(this);
    if (this._exit) this.addRemEvList(this._exit, Exit.VISIBLE, this.onExitVisible, false);
  }

  override createMyObject(): void {
    super.createMyObject();
    this.home = { x: this.x, y: this.y };
    if (this.text && this.text !== "0") this.write(this.text);
    if (this.arrow !== 0) this.myMC.gotoAndStop(this.arrow + 1);
    this.setColor();
    if (this.about && this.about !== CHOSEN) this._subject = this.find(this.about);
    if (this.vis === 0 || this.comes || this.isFollowed || this.isPrompted) this.hideInReality();
    else this.show(true, false);
    this._isDue = !this.after;
    this._exit = this.id ? (this.physWorld.getPairById(this, "exit") as Exit | null) : null;
    if (this._exit) this.addRemEvList(this._exit, Exit.VISIBLE, this.onExitVisible, true);
  }

  private write(text: string): void {
    const field = this.x_txt;
    if (!field) return;
    try {
      const words = (Texts.T(text) ?? "").replaceAll("__", "\n").replaceAll("_", " ");
      field.text = forPointer(words);
      this.placeText(field);
    } catch (error) {
      logError(String(error));
    }
  }

  /** One line stands as high as two. */
  protected placeText(field: TextField): void {
    field.y = -field.textHeight / 2 - 2;
  }

  protected setColor(): void {
    MyFunc.recolour(this.colorVar === 0 ? LIGHT : DARK, this.myMC);
    // Light letters stand out from sky, clouds and leaves by an edge like that of the drawings.
    if (this.colorVar === 0) this.filters = [new GlowFilter(EDGE, 1, 4, 4, 8, 2)];
  }

  /** Its words and its arrow: the field of a text is as wide as the longest one. */
  override get box(): Rectangle {
    const { myMC, parent } = this;
    let box = new Rectangle();
    for (let i = 0; myMC.visible && i < myMC.numChildren; i++) {
      const child = myMC.getChildAt(i);
      if (!child.visible) continue;
      const bounds = child.getBounds(parent);
      if (child instanceof TextField) {
        const scale = bounds.width / child.width;
        bounds.inflate((scale * child.textWidth - bounds.width) / 2, 0);
        bounds.height = scale * child.textHeight;
      }
      box = box.union(bounds);
    }
    return box;
  }

  get subject(): PhysicsMovie | null {
    if (this.about !== CHOSEN) return this._subject;
    return this.physWorld.wumbas.find(({ isOneSelected }) => isOneSelected) ?? null;
  }

  /** The prompter of the level shows it to who is stuck. */
  protected get isPrompted(): boolean {
    return this.goes !== "" && !this.comes && !this.id && this.vis !== 0;
  }

  /** It could help now. */
  get waits(): boolean {
    const isThere = !this.about || this.about === CHOSEN || !!this._subject?.stage;
    return this.isPrompted && this._isDue && !this.isFollowed && isThere;
  }

  /** Without words or an arrow a friend only thinks of what it is about. Other clips are pictures. */
  get isSilent(): boolean {
    return this.x_txt !== null && !this.text && this.arrow === 0;
  }

  /** Of several the last one is read. The task can wait, and is there again after them; 0: it is no such hint. */
  get urgency(): number {
    if (!this.about && !this.goes && !this.comes) return 0;
    return this.comes === START && this.goes ? 1 : this._shownAt;
  }

  /** Whether it can be done now. */
  get isTrue(): boolean {
    const { picture, subject } = this;
    if (this.about === CHOSEN) return subject !== null;
    const friend = this.friend;
    if (!friend || !picture) return true;
    return friend.signs.offered.length > 0 === (picture === "1");
  }

  /** Whether its words are where one can read them. */
  get isApt(): boolean {
    const { friend, picture } = this;
    if (!friend) return this.about !== CHOSEN;
    // In a tower or a chain nobody can choose him, nor while somebody aims. In the air they would fly about.
    if (!friend.Visible || friend.isFlying || this.physWorld.currentWumba?.throw_mc) return false;
    // They are about to do it.
    if (picture && this.physWorld.wumbas.some(({ gathering }) => gathering)) return false;
    return this.isTrue;
  }

  protected get friend() {
    const { subject } = this;
    return this.physWorld.wumbas.find((one) => one === subject);
  }

  /** An element by its name in hints, as "lever" or "lever#2". */
  protected find(name: string): PhysicsMovie | null {
    const [kind, number = 1] = name.split("#");
    const all = this.physWorld.physObjs.filter(({ classS }) => classS === kind);
    const subject = all[Number(number) - 1] ?? null;
    if (!subject) this.report(`speaks of "${name}", which is not there`);
    return subject;
  }

  /** Who has done what it asks for knows how. */
  protected get isFollowed(): boolean {
    return this.physWorld.visit.followed.has(this.uniqueId);
  }

  onMoment({ text: moment }: TextEvent): void {
    this._isDue ||= isAmong(this.after, moment);
    if (isAmong(this.goes, moment)) this.end();
    else if (this._isDue && isAmong(this.comes, moment)) this.fire();
  }

  protected end(): void {
    this.physWorld.visit.followed.add(this.uniqueId);
    if (this.visible) this.show(false);
  }

  show(on: boolean, hideOthers = true): void {
    if (on && this.isFollowed) return;
    this.hideInReality(on);
    if (!on) return;
    this._shownAt = ++shows;
    this.showCool();
    // Whom it asks to choose is to be seen.
    const { friend } = this;
    if (friend && isAmong(this.goes, `${friend.classS}:1`)) friend.moveForwardLayer();
    for (const tip of this.physWorld.getInherited(Tip)) {
      if (tip === this || !tip.givesWay) continue;
      const isPartner = tip.id === this.id && this.id !== 0;
      const isOver = hideOthers && tip.disap !== 0 && !tip.goes && !isPartner;
      // Nobody reads the same twice.
      const isSame =
        (tip.comes || tip.goes) && this.text !== "" && tip.visible && tip.text === this.text;
      if (isOver || isSame) tip.show(false);
    }
  }

  /** A little more in each frame, or less. */
  say(on: boolean): void {
    const { myMC } = this;
    myMC.alpha = Math.min(1, Math.max(0, myMC.alpha + (on ? FADE : -FADE)));
    myMC.visible = myMC.alpha > 0;
    if (!myMC.visible) this.place = null;
  }

  moveBy(x: number, y: number): void {
    this.setPos({ x: this.x + x, y: this.y + y });
  }

  /** A thought before it has gone. One with a moment of its own waits for that. */
  takeOver(): void {
    if (!this.comes) this.show(true, false);
  }

  /** Another one will show it. It may not have been built yet, and must not show itself then. */
  holdBack(): void {
    this.vis = 0;
    this.show(false);
  }

  /** Others that are shown make it disappear. */
  get givesWay(): boolean {
    return true;
  }

  protected showCool(): void {
    this.alpha = 0;
    Tweener.add<Tip>(this, { alpha: 1, time: FADE_IN, transition: "easeOutBounce" });
  }

  /** Most moments come once. */
  protected fire(on = true): void {
    if (this.hasFired) return;
    this.hasFired = true;
    this.show(on);
    // A remark needs no answer.
    if (on && this.comes && !this.goes && this.givesWay)
      this.funcLater(() => this.show(false), READ, []);
  }

  override contactMySwitch(on: boolean): void {
    if (!this.hasFired) trace("tip contactMySwitch");
    this.fire(on);
  }

  onCharSelected(event: TextEvent): void {
    const isAction = event.type === SPECIAL_ACTION;
    if (event.text === this.charSel && isAction === (this.specAct !== 0)) this.fire();
  }

  onTrampReady(event: TextEvent): void {
    if (event.text === String(this.id)) this.fire();
  }

  onInventoryAdd(): void {
    if (this.id && this.physWorld.lastTookMc?.id === this.id) this.show(true);
  }

  onExitVisible(_event: Event): void {
    this.show(true);
  }

  onCharMove(_event: TextEvent): void {}

  override makeEditable(): void {
    super.makeEditable();
    this.onEdit();
  }

  /** A frame around the text, which stays where players see it: it has a wider field than it needs. */
  protected onEdit(): void {
    const field = this.x_txt;
    if (!field) return;
    field.border = true;
    field.autoSize = "center";
  }
}
