import type { int, uint } from "../../kernel/numbers";
import { ObjectPool } from "../../kernel/ObjectPool";
import { register } from "../../kernel/register";
import type { StraightEdge } from "./StraightEdge";

/** A run of edges drawn without a change of style, by its place in the builder's list. */
export class ShapeSubPath {
  static readonly __pool = new ObjectPool<ShapeSubPath>(() => new ShapeSubPath());

  pathBegin: uint = 0;
  /** The last edge, not the one behind it. */
  pathEnd: uint = 0;
  fromX: int = 0;
  fromY: int = 0;
  toX: int = 0;
  toY: int = 0;
  /** The run is drawn backwards; its ends are exchanged already. */
  needRevert = false;
  sorted = false;

  static {
    register(ShapeSubPath, "zovir.__native.format.swf.data.etc::ShapeSubPath", { plain: true });
  }

  __setTo(
    path: readonly StraightEdge[],
    pathBegin: uint,
    pathEnd: uint,
    needRevert: boolean,
  ): this {
    const first = path[pathBegin];
    const last = path[pathEnd];
    this.pathBegin = pathBegin;
    this.pathEnd = pathEnd;
    this.fromX = needRevert ? last.toX : first.fromX;
    this.fromY = needRevert ? last.toY : first.fromY;
    this.toX = needRevert ? first.fromX : last.toX;
    this.toY = needRevert ? first.fromY : last.toY;
    this.needRevert = needRevert;
    this.sorted = false;
    return this;
  }

  isClosed(): boolean {
    return this.fromX === this.toX && this.fromY === this.toY;
  }

  continues(other: ShapeSubPath): boolean {
    return this.fromX === other.toX && this.fromY === other.toY;
  }
}
