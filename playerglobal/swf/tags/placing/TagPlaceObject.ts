/*
 * Reads, writes and lists the placement of a character at a depth. The bits in flags1 tell which
 * fields carry a value: parse sets them as it reads, and the listing names only fields whose bit
 * is set. The tag itself reads just the ID, depth, matrix and an optional colour transform; the
 * other fields keep their defaults unless something else fills them.
 */
import type { uint } from "../../../kernel/numbers";
import type { ActionRecord } from "../../actionModel";
import { Place } from "../../consts/placement";
import { TagType } from "../../consts/TagType";
import type { IFilter } from "../../data/filters/IFilter";
import type { SWFColorTransform } from "../../data/SWFColorTransform";
import type { SWFMatrix } from "../../data/SWFMatrix";
import { IDisplayListTag } from "../../ITag";
import type { SWFData } from "../../SWFData";
import { registerTag, TagBase } from "../../TagBase";
import { UnreadActions } from "../actions/UnreadActions";

/** Places a character at a depth. The later kinds of placement use all of the fields. */
export class TagPlaceObject extends TagBase implements IDisplayListTag {
  static readonly TYPE: uint = TagType.PlaceObject;

  /** Bits of `Place` and `Place2`. */
  flags1: uint = 0;
  flags2: uint = 0;
  depth: uint = 0;
  characterId: uint = 0;
  matrix: SWFMatrix | null = null;
  colorTransform: SWFColorTransform | null = null;
  /** State of a morph shape, or frame of a video. */
  ratio: uint = 0;
  instanceName: string | null = null;
  /** The object masks the depths above its own up to this one. */
  clipDepth: uint = 0;
  /**
   * May hold an UnreadActions instead of the actions themselves, so read it through the getter.
   */
  protected _clipActions: ActionRecord | null = null;
  className: string | null = null;
  filterList: IFilter[] | null = null;
  blendMode: uint = 0;
  bitmapCache: uint = 0;
  /** Only 1 shows the object. */
  visible: uint = 0;
  bitmapBackgroundColor: uint = 0;
  metaData: unknown = null;

  static {
    registerTag(TagPlaceObject, "PlaceObject", 1, { implements: IDisplayListTag });
  }

  get clipActions(): ActionRecord | null {
    const actions = this._clipActions;
    // The wrapper stays in the field, so each read goes through take() until the setter replaces
    // it.
    return actions instanceof UnreadActions ? actions.take() : actions;
  }
  set clipActions(value: ActionRecord | null) {
    this._clipActions = value;
  }

  override parse(data: SWFData, length: uint, _version: uint, _async = false): void {
    const end = data.position + length;
    this.characterId = data.readUI16();
    this.depth = data.readUI16();
    this.matrix = data.readMATRIX();
    this.flags1 |= Place.CHARACTER | Place.MATRIX;
    // The colour transform is optional and has no flag in the file; only bytes left over show that
    // it is there. Without them the field stays null and its bit clear.
    if (data.position >= end) return;
    this.colorTransform = data.readCXFORM();
    this.flags1 |= Place.COLOR_TRANSFORM;
  }

  protected override writeContent(content: SWFData, _version: uint): void {
    content.writeUI16(this.characterId);
    content.writeUI16(this.depth);
    if (this.matrix) content.writeMATRIX(this.matrix);
    // The bit decides, not the field: a transform set without its bit is not written, and whoever
    // sets the bit must also set the field.
    if (this.flags1 & Place.COLOR_TRANSFORM) content.writeCXFORM(this.colorTransform!);
  }

  protected override describe(_indent: uint, _flags: uint): string {
    return `Depth: ${this.depth}${this.describePlacement()}`;
  }

  /**
   * Each part brings its own leading comma, so the text can follow the depth directly, as in
   * "Depth: 3, CharacterID: 5". A ratio of 0 is listed if its bit is set, which tells it apart
   * from one that was not given.
   */
  protected describePlacement(): string {
    let text = "";
    if (this.flags1 & Place.CHARACTER) text += `, CharacterID: ${this.characterId}`;
    if (this.flags1 & Place.MATRIX) text += `, Matrix: ${this.matrix}`;
    if (this.flags1 & Place.COLOR_TRANSFORM) text += `, ColorTransform: ${this.colorTransform}`;
    if (this.flags1 & Place.RATIO) text += `, Ratio: ${this.ratio}`;
    if (this.flags1 & Place.NAME) text += `, Name: ${this.instanceName}`;
    if (this.flags1 & Place.CLIP_DEPTH) text += `, ClipDepth: ${this.clipDepth}`;
    return text;
  }
}
