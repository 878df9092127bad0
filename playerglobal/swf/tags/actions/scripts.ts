/*
 * Holds the tags that carry code, either as action lists or as plain bytes. The action tags hand
 * parsing, writing and listing to an ActionBlock, which leaves the bytes unread until they are
 * asked for. The bytecode tags keep their payload as a ByteArray and write it back without looking
 * into it.
 */
import type { uint } from "../../../kernel/numbers";
import { ByteArray } from "../../../language/ByteArray";
import type { IAction } from "../../actionModel";
import { TagType } from "../../consts/TagType";
import type { SWFData } from "../../SWFData";
import { registerTag, TagBase } from "../../TagBase";
import { takeBytes } from "../byteViews";
import { ActionBlock } from "./ActionBlock";

/* Scripts of a file. None of them is run: the classes of a library are translated ahead of time. */

/** Actions of a frame. */
export class TagDoAction extends TagBase {
  static readonly TYPE: uint = TagType.DoAction;

  protected readonly _block = new ActionBlock();

  static {
    registerTag(TagDoAction, "DoAction", 3);
  }

  /**
   * Asking for the actions counts as taking them: once they could be read, the tag is written from
   * these objects and no longer from the file's bytes.
   */
  get actions(): IAction[] {
    return this._block.actions;
  }

  get labelCount(): uint {
    return this._block.labelCount;
  }

  override parse(data: SWFData, length: uint, _version: uint, _async = false): void {
    // The block wants an end position, not a length, and leaves the data there.
    this._block.parse(data, data.position + length);
  }

  protected override writeContent(content: SWFData): void {
    this._block.publish(content);
  }

  protected override describe(indent: uint, flags: uint): string {
    // Uses size instead of actions.length, because size only looks and so the text does not change
    // how the tag is written later.
    return `Records: ${this._block.size}${this._block.list(indent + 2, flags)}`;
  }
}

/** Actions that set up a sprite before it is first shown. */
export class TagDoInitAction extends TagDoAction {
  /**
   * Without its own value the class would inherit the TYPE of TagDoAction.
   */
  static override readonly TYPE: uint = TagType.DoInitAction;

  spriteId: uint = 0;

  static {
    registerTag(TagDoInitAction, "DoInitAction", 6);
  }

  override parse(data: SWFData, length: uint, version: uint, async = false): void {
    this.spriteId = data.readUI16();
    // The id has already moved the position by 2, so the length shrinks by as much. From position
    // 100 with length 20, the end is 102 + 18 = 120.
    super.parse(data, length - 2, version, async);
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.spriteId);
    super.writeContent(content);
  }

  protected override describe(indent: uint, flags: uint): string {
    return `SpriteID: ${this.spriteId}, ${super.describe(indent, flags)}`;
  }
}

/** The bytecode of classes. Files are read without it; this is for those who write one. */
export class TagDoABC extends TagBase {
  static readonly TYPE: uint = TagType.DoABC;

  /** The code runs when one of its classes is first used. */
  lazyInitializeFlag = false;
  abcName = "";
  private _bytes = new ByteArray();

  static {
    registerTag(TagDoABC, "DoABC", 9);
  }

  static create(bytes: ByteArray | null = null, name = "", lazy = true): TagDoABC {
    const tag = new TagDoABC();
    if (bytes !== null) tag._bytes.__fromByteArray(bytes);
    tag.abcName = name;
    tag.lazyInitializeFlag = lazy;
    return tag;
  }

  get bytes(): ByteArray {
    return this._bytes;
  }

  override parse(data: SWFData, length: uint): void {
    // Taken before the reads, since the name varies in length and the bytecode is whatever remains
    // up to here.
    const end = data.position + length;
    // Only the lowest bit is kept; the others are written as 0.
    this.lazyInitializeFlag = (data.readUI32() & 1) === 1;
    this.abcName = data.readString();
    // Replaces the array, so one obtained from the getter before parsing is no longer the tag's.
    this._bytes = takeBytes(data, end);
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI32(this.lazyInitializeFlag ? 1 : 0);
    content.writeString(this.abcName);
    content.writeBytes(this._bytes);
  }

  protected override describe(): string {
    const name = this.abcName === "" ? "" : `Name: ${this.abcName}, `;
    return `Lazy: ${this.lazyInitializeFlag}, ${name}Length: ${this._bytes.length}`;
  }
}

/**
 * Bytecode without flags or a name in front: the whole content of the record is the payload.
 */
export class TagDoABCDeprecated extends TagBase {
  static readonly TYPE: uint = TagType.DoABCDeprecated;

  private _bytes = new ByteArray();

  static {
    registerTag(TagDoABCDeprecated, "DoABCDeprecated", 9);
  }

  static create(bytes: ByteArray | null = null): TagDoABCDeprecated {
    const tag = new TagDoABCDeprecated();
    if (bytes !== null) tag._bytes.__fromByteArray(bytes);
    return tag;
  }

  get bytes(): ByteArray {
    return this._bytes;
  }

  override parse(data: SWFData, length: uint): void {
    this._bytes = takeBytes(data, data.position + length);
  }

  protected override writeContent(content: SWFData): void {
    content.writeBytes(this._bytes);
  }

  protected override describe(): string {
    return `Length: ${this._bytes.length}`;
  }
}
