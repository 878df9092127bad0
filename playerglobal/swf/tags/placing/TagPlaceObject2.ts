import { Error } from "../../../kernel/errors/Error";
import type { uint } from "../../../kernel/numbers";
import { Place } from "../../consts/placement";
import { TagType } from "../../consts/TagType";
import type { SWFData } from "../../SWFData";
import { registerTag } from "../../TagBase";
import { UnreadActions } from "../actions/UnreadActions";
import { TagPlaceObject } from "./TagPlaceObject";

/** Places a character, or changes some properties of an object that stands at the depth. */
export class TagPlaceObject2 extends TagPlaceObject {
  static override readonly TYPE: uint = TagType.PlaceObject2;

  static {
    registerTag(TagPlaceObject2, "PlaceObject2", 3, { level: 2 });
  }

  override parse(data: SWFData, length: uint, version: uint, _async = false): void {
    const end = data.position + length;
    this.flags1 = data.readUI8();
    this.depth = data.readUI16();
    this.parsePlacement(data);
    this.parseClipActions(data, end, version);
  }

  protected override writeContent(content: SWFData, version: uint): void {
    content.writeUI8(this.flags1);
    content.writeUI16(this.depth);
    this.writePlacement(content);
    this.writeClipActions(content, version);
  }

  protected override describe(indent: uint, flags: uint): string {
    return super.describe(indent, flags) + this.describeClipActions(indent, flags);
  }

  /** The properties that the first flag byte announces, in the order of the record. */
  protected parsePlacement(data: SWFData): void {
    const flags = this.flags1;
    if (flags & Place.CHARACTER) this.characterId = data.readUI16();
    if (flags & Place.MATRIX) this.matrix = data.readMATRIX();
    if (flags & Place.COLOR_TRANSFORM) this.colorTransform = data.readCXFORMWITHALPHA();
    if (flags & Place.RATIO) this.ratio = data.readUI16();
    if (flags & Place.NAME) this.instanceName = data.readString();
    if (flags & Place.CLIP_DEPTH) this.clipDepth = data.readUI16();
  }

  protected parseClipActions(data: SWFData, end: uint, version: uint): void {
    if (!(this.flags1 & Place.CLIP_ACTIONS)) return;
    this._clipActions = new UnreadActions(data, end, version);
  }

  protected writePlacement(content: SWFData): void {
    const flags = this.flags1;
    if (flags & Place.CHARACTER) content.writeUI16(this.characterId);
    if (flags & Place.MATRIX) content.writeMATRIX(this.matrix!);
    if (flags & Place.COLOR_TRANSFORM) content.writeCXFORM(this.colorTransform!);
    if (flags & Place.RATIO) content.writeUI16(this.ratio);
    if (flags & Place.NAME) content.writeString(this.instanceName ?? "");
    if (flags & Place.CLIP_DEPTH) content.writeUI16(this.clipDepth);
  }

  protected writeClipActions(content: SWFData, version: uint): void {
    if (!(this.flags1 & Place.CLIP_ACTIONS)) return;
    if (this._clipActions === null) throw new Error("The placement has no clip actions.");
    content.writeCLIPACTIONS(this._clipActions, version);
  }

  protected describeClipActions(indent: uint, flags: uint): string {
    if (!(this.flags1 & Place.CLIP_ACTIONS) || this._clipActions === null) return "";
    return `\n${" ".repeat(indent + 2)}${this._clipActions.toString(indent + 2, flags)}`;
  }
}
