import { Point } from "zovir/geom";
import { register } from "zovir/model";
import type { ControlModel } from "../models/ControlModel";
import { BaseControl } from "./BaseControl";

/** Comes under the finger, and goes back to its place when that lets go. */
export abstract class RoamingControl<M extends ControlModel> extends BaseControl<M> {
  /** Its place, while it is away. */
  private _rest: Point | null = null;

  static {
    register(RoamingControl, "com.varnokware.controls.base::RoamingControl", { plain: true });
  }

  override onMouseDown(x: number, y: number, touchID: number): void {
    super.onMouseDown(x, y, touchID);
    const { controlBounds: bounds, controlHitArea: area } = this.model;
    this._rest ??= new Point(bounds.x, bounds.y);
    const { width, height } = bounds;
    bounds.x = Math.min(Math.max(x - width / 2, area.x), area.right - width);
    const lowest = area.bottom - height + this.overhang;
    bounds.y = Math.min(Math.max(y - height * this.grip, area.y), lowest);
  }

  override onMouseUp(x: number, y: number, touchID: number): void {
    super.onMouseUp(x, y, touchID);
    if (this._rest === null) return;
    this.model.controlBounds.x = this._rest.x;
    this.model.controlBounds.y = this._rest.y;
    this._rest = null;
  }

  /** Where the finger takes it, as a share of its height from the top. */
  protected get grip(): number {
    return 0.5;
  }

  /** How far it may hang out of its area, in pixels below. */
  protected get overhang(): number {
    return 0;
  }
}
