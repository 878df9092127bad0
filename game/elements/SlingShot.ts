import type { MovieClip } from "zovir/display";
import type { MouseEvent } from "zovir/events";
import type { BitmapFilter } from "zovir/filters";
import type { Point } from "zovir/geom";
import { register } from "zovir/model";
import type { TextField } from "zovir/text";
import { XML } from "zovir/xml";
import { BaseAnimation1f } from "../framework/BaseAnimation1f";
import { usesFinger } from "../framework/finger";
import type { ThrowArrow } from "../heroes/ThrowArrow";
import { ItemThrow } from "./ItemThrow";

/** In degrees. */
const LOWEST = 30;
/** Where the stone lies, from its foot. */
const POUCH = { x: 0, y: -42 };

/** A sling that somebody has to stand at. Each aim puts a new stone into it. */
export class SlingShot extends ItemThrow {
  override classGeneral = ItemThrow;
  /** 1: it says by itself what to do. */
  vis_tips = 0;
  override power = 1.3;
  override readonly isDrawn = true;
  override objInfoParams: string[] = [...this.objInfoParams, "vis_tips"];
  private readonly _anim = new BaseAnimation1f(null, this.myMC);

  static {
    register(SlingShot, "VurArev::SlingShot");
  }

  override get machine(): boolean {
    return true;
  }

  constructor(id: string) {
    super(id);
    this._anim.endHandler = () => this.onEndAnim();
    this.showTip(ItemThrow.STATE_NO);
  }

  override onMOverOutSet(event: MouseEvent): void {
    super.onMOverOutSet(event);
    const isOver = this.physWorld.objectUnderMouse === this;
    // Who stands at it is not to change; as long as nobody does, the pointer may still choose.
    this.physWorld.mouseBusy = isOver && this.targetState !== ItemThrow.STATE_NO;
  }

  override get targetState(): string {
    return super.targetState;
  }
  override set targetState(state: string) {
    // However the throw ends, also when the hero steps away from it.
    if (super.targetState === ItemThrow.STATE_ACTION) this.realItem.visible = true;
    super.targetState = state;
    if (state === ItemThrow.STATE_TARGET) this.addStone();
    this.showTip(state);
    this._anim.showAnimation(state, false);
  }

  /** The selection's glow is for its foot only. */
  override set filters(filters: BitmapFilter[]) {
    const base = this.myMC?.getChildByName("base_mc");
    if (base) base.filters = filters;
  }

  override get throw_mc(): ThrowArrow | null {
    return super.throw_mc;
  }
  override set throw_mc(arrow: ThrowArrow | null) {
    super.throw_mc = arrow;
    if (!arrow) return;
    arrow.scaleX = Math.sign(this.scaleX);
    arrow.limitAngleUp = this.angleUp;
    arrow.limitAngleDown = LOWEST;
    arrow.aimFirst();
  }

  override get thrownFrom(): Pick<Point, "x" | "y"> {
    return { x: this.x + POUCH.x * this.scaleX, y: this.y + POUCH.y * this.scaleY };
  }

  private addStone(): void {
    const node = new XML('<small_stone myDensity="1"/>');
    const stone = this.physWorld.addPhysMovie(node, undefined, true, this.thrownFrom);
    if (!stone) return;
    stone.myAddMeInXml = false;
    stone.visible = false;
    this.realItem = stone;
  }

  private onEndAnim(): void {
    if (this._anim.anim !== ItemThrow.STATE_ACTION) return;
    this.targetState = ItemThrow.STATE_NO;
  }

  private showTip(state: string): void {
    const click = this.myMC.getChildByName("tip_click_mc") as MovieClip | null;
    const target = this.myMC.getChildByName("tip_target_mc");
    const isShown = this.vis_tips !== 0;
    this.arrow_mc.visible = this.vis_tips === 0;
    if (click) click.visible = isShown && state === ItemThrow.STATE_READY;
    if (target) target.visible = isShown && state === ItemThrow.STATE_TARGET;
    const text = click?.getChildByName("tip_text") as TextField | null;
    if (text && usesFinger()) text.text = "Tap";
  }
}
