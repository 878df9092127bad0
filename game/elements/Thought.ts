import { Bitmap, BitmapData, type MovieClip } from "zovir/display";
import { Event } from "zovir/events";
import { Matrix, Rectangle } from "zovir/geom";
import { register } from "zovir/model";
import type { TextField } from "zovir/text";
import { XML } from "zovir/xml";
import { Cor } from "../framework/Cor";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { PhysicsWorld } from "../physics/PhysicsWorld";
import { Tip } from "./Tip";

/** In pixels: a text of more lines moves up. */
const TALL = { height: 70, up: 10 };
/** In pixels: a single line stands in their middle. */
const TWO_LINES = 44;
/** In pixels: a text so small has a smaller cloud, and stands lower. */
const SHORT = { width: 85, height: 30, scale: 0.64, down: 31 };

/** A picture within the cloud, in its pixels. */
const PICTURE = { x: 1, y: -64, width: 84, height: 50 };
/** As often as its width: what is higher hangs on a thread, of which one sees only so much. */
const THREAD = { from: 4, seen: 1.2 };

/** In seconds: so long one needs to read it. */
const READ = 2;
/** In seconds: so long the cloud of another needs to go. */
const TURN = 0.4;
/** In frames. */
const SECOND = 24;

/** What somebody thinks: it comes up after a while and goes again; other hints of its number wait. */
export class Thought extends Tip {
  /** In seconds. */
  delay = 0;
  /** The element whose picture he has in mind, as "lever" or "lever#2". */
  of = "";
  override objInfoParams: string[] = [...this.objInfoParams, "delay", "of"];
  private readonly in1 = this.myMC.getChildByName("in1") as MovieClip;
  private _phase: "asleep" | "waiting" | "shown" | "gone" = "asleep";
  /** In frames; 0: for nothing. Nobody thinks aloud behind a help window. */
  private _wait = 0;
  private _heldBack: Tip[] = [];
  private _pixels: BitmapData | null = null;

  static {
    register(Thought, "VurArev::Thought");
  }

  /** For a moment, in a cloud over its head: words, or the picture of something. */
  static say({ classS, physWorld: world }: PhysicsMovie, what: string | PhysicsMovie): void {
    const [text, of] = typeof what === "string" ? [what, ""] : ["", what.classS];
    Thought.unsay(world, text, of);
    const node = new XML(`<thought about="${classS}" text="${text}" of="${of}"/>`);
    const words = world.addPhysMovie(node, undefined, true);
    if (words) words.myAddMeInXml = false;
  }

  /** Answers whether anybody was saying it. */
  static unsay(world: PhysicsWorld, text: string, of = ""): boolean {
    const isIt = (said: Thought): boolean => said.text === text && said.of === of;
    const all = world.getInherited(Thought).filter(isIt);
    // What is fading was the answer to an earlier tap.
    const isSaid = all.some((one) => one._phase !== "gone");
    for (const one of all) one.removeMovie();
    return isSaid;
  }

  /** It goes by itself. */
  override get givesWay(): boolean {
    return false;
  }

  protected override get isPrompted(): boolean {
    return false;
  }

  /** Meanwhile no other words are read. */
  get isRead(): boolean {
    return this._phase === "shown";
  }

  protected override get x_txt(): TextField | null {
    const inner = this.in1.getChildByName("in2") as MovieClip | null;
    return (inner?.getChildByName("x_txt") as TextField | null) ?? null;
  }

  protected override placeText(field: TextField): void {
    if (field.textHeight < SHORT.height && field.textWidth < SHORT.width) this.shrink(field);
    if (this.scaleX < 0) {
      field.scaleX = -1;
      field.x += field.width;
    }
    if (field.textHeight > TALL.height) field.y -= TALL.up;
    else field.y += Math.max(0, TWO_LINES - field.textHeight) / 2;
  }

  /** Two words hide no more than they need. */
  private shrink(field: TextField): void {
    const cloud = field.parent!.getChildAt(0)!;
    cloud.scaleX *= SHORT.scale;
    cloud.scaleY *= SHORT.scale;
    field.y += SHORT.down;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onFrame, on);
    if (!on) this._pixels?.dispose();
  }

  override createMyObject(): void {
    super.createMyObject();
    this.in1.gotoAndStop(1);
    const subject = this.of && this.find(this.of);
    if (subject) this.thinkOf(subject);
    if (this.isFollowed) return;
    const partners = this.id ? this.physWorld.getPairsById(this) : [];
    this._heldBack = partners.filter((one): one is Tip => one instanceof Tip && one.givesWay);
    for (const tip of this._heldBack) tip.holdBack();
    if (!this.comes) this.begin();
  }

  /** As it looks now. */
  thinkOf({ myMC }: PhysicsMovie): void {
    const cloud = this.x_txt?.parent;
    const { x, y, width, height } = seenOf(myMC);
    if (!cloud || width * height === 0) return;
    const scale = Math.min(1, PICTURE.width / width, PICTURE.height / height);
    const fineness = scale * Cor.gamepadScale * devicePixelRatio;
    this._pixels = drawn(myMC, new Rectangle(x, y, width, height), fineness);
    const picture = new Bitmap(this._pixels, "auto", true);
    picture.scaleX = scale / fineness;
    picture.scaleY = scale / fineness;
    picture.x = PICTURE.x - (width * scale) / 2;
    picture.y = PICTURE.y - (height * scale) / 2;
    cloud.addChild(picture);
  }

  override show(on: boolean, hideOthers = true): void {
    super.show(on, hideOthers);
    if (this.visible && this.comes && this._phase === "asleep") this.begin();
  }

  private begin(): void {
    this._phase = "waiting";
    this.goOnIn(this.delay);
  }

  private goOnIn(seconds: number): void {
    this._wait = Math.max(1, Math.round(seconds * SECOND));
  }

  onFrame(): void {
    const { friend } = this;
    // From a tower he may not reach what he thinks of.
    const isJoined = friend && (friend.isSpecialState || !friend.Visible);
    if (this._pixels && this._phase === "shown" && isJoined) this.goOn();
    if (this._wait === 0 || this.physWorld.mouseWindow) return;
    this._wait--;
    if (this._wait === 0) this.goOn();
  }

  private goOn(): void {
    if (this._phase === "waiting") {
      const others = this.physWorld.getInherited(Thought).filter((one) => one._phase === "shown");
      // An answer comes at once, and all else has its turn.
      if (others.length > 0 && (this.comes || this.delay > 0)) {
        this.goOnIn(TURN);
        return;
      }
      for (const one of others) one.goOn();
      this._phase = "shown";
      this.in1.gotoAndPlay(1);
      this.goOnIn(READ);
    } else if (this._phase === "shown") {
      this.in1.gotoAndPlay("disappear");
      this.leave();
    }
  }

  private leave(): void {
    this._phase = "gone";
    this._wait = 0;
    for (const tip of this._heldBack) tip.takeOver();
  }

  /** Who goes on has understood. */
  override onCharMove(): void {
    // A picture shows what nobody has tried yet, whoever walks meanwhile.
    if (this._pixels) return;
    if (this._phase === "waiting") {
      this.myMC.visible = false;
      this.leave();
    } else this.goOn();
  }

  protected override end(): void {
    super.end();
    this.leave();
  }

  /** As it is when it is read. */
  protected override onEdit(): void {
    this.in1.gotoAndStop("disappear");
  }

  protected override setColor(): void {}

  protected override showCool(): void {}
}

function drawn(clip: MovieClip, { x, y, width, height }: Rectangle, fineness: number): BitmapData {
  const size = [width, height].map((side) => Math.ceil(side * fineness));
  const pixels = new BitmapData(size[0], size[1], true, 0);
  pixels.draw(clip, new Matrix(fineness, 0, 0, fineness, -x * fineness, -y * fineness));
  return pixels;
}

/** Its bounds without bodies and zones, which are hidden. */
function seenOf(clip: MovieClip): Rectangle {
  const bounds = clip.getBounds(clip);
  if (bounds.width * bounds.height === 0) return bounds;
  const pixels = drawn(clip, bounds, 1);
  const seen = pixels.getColorBoundsRect(0xff000000, 0, false);
  pixels.dispose();
  seen.offset(bounds.x, bounds.y);
  if (seen.height > THREAD.from * seen.width) seen.top = seen.bottom - THREAD.seen * seen.width;
  return seen;
}
