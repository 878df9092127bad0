/*
 * Marks the end of an outline's records; it has no fields, so the empty `parse` and `publish` of
 * the base class serve it and a clone is simply a new instance.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { SWFShapeRecord } from "./SWFShapeRecord";

export class SWFShapeRecordEnd extends SWFShapeRecord {
  static {
    register(this, "zovir.__native.format.swf.data::SWFShapeRecordEnd", { plain: true });
  }

  override get type(): uint {
    return SWFShapeRecord.TYPE_END;
  }

  override clone(): SWFShapeRecordEnd {
    return new SWFShapeRecordEnd();
  }

  override toString(_indent = 0): string {
    return "[SWFShapeRecordEnd]";
  }
}
