import type { Event, TextEvent } from "zovir/events";
import { GlowFilter } from "zovir/filters";
import { logError, register } from "zovir/model";
import type { TextField } from "zovir/text";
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
/** What heroes say on the level's screen, with their name as the text. */
const [ONE_SELECTED, SPECIAL_ACTION, MOVE] = ["oneSelected", "specialAction", "move"];
const INVENTORY = "inventory";
/** Instead of an element: the friend who is to go alone, whoever that is now. */
const CHOSEN = "chosen";

/** Moments are written with a blank between them, and "lever" is short for "lever:1", the first time. */
function isAmong(moments: string, moment: string): boolean {
  return moments
    .split(/\s+/)
    .some((one) => one && (one.includes(":") ? one : `${one}:1`) === moment);
}

/** A hint: a text or an arrow in the level, there from the start or when something has happened. */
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
  /** The moments when it appears; it is there from the start without any. See `levels/Moments`. */
  comes = "";
  /** A moment that has to be over first. */
  after = "";
  /** The moments that end it for good, also in later tries. Others that appear do not. */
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
  private _exit: Exit | null = null;
  private _isPlaced = false;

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
    if (this.text && this.text !== "0") this.write(this.text);
    if (this.arrow !== 0) this.myMC.gotoAndStop(this.arrow + 1);
    this.setColor();
    if (this.about && this.about !== CHOSEN) this._subject = this.findSubject();
    if (this.vis === 0 || this.comes || this.isFollowed) this.hideInReality();
    else this.show(true, false);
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

  get subject(): PhysicsMovie | null {
    if (this.about !== CHOSEN) return this._subject;
    return this.physWorld.wumbas.find(({ isOneSelected }) => isOneSelected) ?? null;
  }

  /** Whether its words are true of what one sees now. */
  get isApt(): boolean {
    const { about, picture, subject } = this;
    if (about === CHOSEN && !subject) return false;
    const friend = this.physWorld.wumbas.find((one) => one === subject);
    // In a tower or a chain nobody can choose him, nor while somebody aims.
    if (!friend?.Visible) return !friend;
    // They would fly about with him.
    if (friend.isFlying) return false;
    if (this.physWorld.currentWumba?.throw_mc) return false;
    // They are about to do it.
    if (picture && this.physWorld.wumbas.some(({ gathering }) => gathering)) return false;
    return !picture || friend.signs.offered.length > 0 === (picture === "1");
  }

  private findSubject(): PhysicsMovie | null {
    const [name, number = 1] = this.about.split("#");
    const all = this.physWorld.physObjs.filter(({ classS }) => classS === name);
    const subject = all[Number(number) - 1] ?? null;
    if (!subject) this.report(`speaks of "${this.about}", which is not there`);
    return subject;
  }

  /** Who has done what it asks for knows how. */
  protected get isFollowed(): boolean {
    return this.physWorld.visit.followed.has(this.uniqueId);
  }

  onMoment({ text: moment }: TextEvent): void {
    this._isDue ||= !this.after || isAmong(this.after, moment);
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
    this.showCool();
    // Whom it asks to choose is to be seen.
    const friend = this.physWorld.wumbas.find((one) => one === this.subject);
    if (friend && isAmong(this.goes, `${friend.classS}:1`)) friend.moveForwardLayer();
    for (const tip of this.physWorld.getInherited(Tip)) {
      if (tip === this || !tip.givesWay) continue;
      const isPartner = tip.id === this.id && this.id !== 0;
      const isOver = hideOthers && tip.disap !== 0 && !tip.goes && !isPartner;
      // Nobody reads the same twice.
      const isSame = this.text !== "" && tip.visible && tip.text === this.text;
      if (isOver || isSame) tip.show(false);
    }
  }

  /** Words that come back are where they belong at once. */
  say(on: boolean): void {
    this.myMC.visible = on;
    this._isPlaced &&= on;
  }

  /** At once when it has just come, else a share of the way. */
  moveBy(x: number, y: number, share = 1): void {
    const part = this._isPlaced ? share : 1;
    this._isPlaced = true;
    this.setPos({ x: this.x + x * part, y: this.y + y * part });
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
  }

  override contactMySwitch(on: boolean): void {
    if (!this.visible) this.fire(on);
  }

  onCharSelected(event: TextEvent): void {
    const isAction = event.type === SPECIAL_ACTION;
    // With one of them asleep there is nothing to choose yet; that he can be woken is still to be read.
    if (!isAction && this.physWorld.wumbas.some(({ isAsleep }) => isAsleep)) return;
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
