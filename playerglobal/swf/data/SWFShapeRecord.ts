/*
 * A base for the steps of an outline that stands for none of them itself: its `type` is unknown,
 * it reads and writes nothing, and it clones to null. Subclasses override `type` with a constant
 * of their own.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";

/** A step of a shape's outline; coordinates are in twips. */
export class SWFShapeRecord {
  static readonly TYPE_UNKNOWN = 0;
  static readonly TYPE_END = 1;
  static readonly TYPE_STYLECHANGE = 2;
  static readonly TYPE_STRAIGHTEDGE = 3;
  static readonly TYPE_CURVEDEDGE = 4;

  static {
    register(this, "zovir.__native.format.swf.data::SWFShapeRecord", { plain: true });
  }

  get type(): uint {
    return SWFShapeRecord.TYPE_UNKNOWN;
  }

  /**
   * Asks the overridden `type`, so a subclass need not override this too.
   */
  get isEdgeRecord(): boolean {
    return (
      this.type === SWFShapeRecord.TYPE_STRAIGHTEDGE || this.type === SWFShapeRecord.TYPE_CURVEDEDGE
    );
  }

  parse(_data: SWFData, _level = 1): void {}
  publish(_data: SWFData, _level = 1): void {}

  clone(): SWFShapeRecord | null {
    return null;
  }

  toString(_indent = 0): string {
    return "[SWFShapeRecord]";
  }
}
