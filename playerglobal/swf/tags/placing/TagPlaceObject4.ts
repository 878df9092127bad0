import type { uint } from "../../../kernel/numbers";
import { Place } from "../../consts/placement";
import { TagType } from "../../consts/TagType";
import type { SWFData } from "../../SWFData";
import { registerTag } from "../../TagBase";
import { endOfClipActions } from "../actions/UnreadActions";
import { TagPlaceObject3 } from "./TagPlaceObject3";

/** Carries an object for tools beside the placement; timelines do not show it. */
export class TagPlaceObject4 extends TagPlaceObject3 {
  static override readonly TYPE: uint = TagType.PlaceObject4;

  static {
    registerTag(TagPlaceObject4, "PlaceObject4", 19, { level: 4 });
  }

  override parse(data: SWFData, length: uint, version: uint, async = false): void {
    const end = data.position + length;
    super.parse(data, length, version, async);
    if (data.position < end) this.metaData = data.readObject();
  }

  /** The object stands behind the actions. */
  protected override parseClipActions(data: SWFData, end: uint, version: uint): void {
    if (!(this.flags1 & Place.CLIP_ACTIONS)) return;
    super.parseClipActions(data, endOfClipActions(data, end, version), version);
  }

  protected override writeContent(content: SWFData, version: uint): void {
    super.writeContent(content, version);
    if (this.metaData !== null) content.writeObject(this.metaData);
  }

  protected override describe(indent: uint, flags: uint): string {
    const text = super.describe(indent, flags);
    return this.metaData === null ? text : `${text}\n${" ".repeat(indent + 2)}MetaData: yes`;
  }
}
