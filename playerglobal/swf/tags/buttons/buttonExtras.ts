/*
 * Holds two tags that refer to a button by its id and add to it: one a colour transform, the other
 * up to four sounds. Each writes its fields in the order in which it reads them. The sound tag
 * reads, copies, writes and lists by going through `SLOTS`, so the order of that table is also the
 * order of the bytes.
 */
import type { uint } from "../../../kernel/numbers";
import { TagType } from "../../consts/TagType";
import { SWFColorTransform } from "../../data/SWFColorTransform";
import type { SWFSoundInfo } from "../../data/SWFSoundInfo";
import { IDefinitionTag } from "../../ITag";
import type { SWFData } from "../../SWFData";
import { registerTag, TagBase } from "../../TagBase";

/** Colours a button of the first kind. */
export class TagDefineButtonCxform extends TagBase implements IDefinitionTag {
  static readonly TYPE: uint = TagType.DefineButtonCxform;

  /** The button's. */
  characterId: uint = 0;
  /**
   * Null until it is parsed or set.
   */
  buttonColorTransform: SWFColorTransform | null = null;

  static {
    registerTag(TagDefineButtonCxform, "DefineButtonCxform", 2, { implements: IDefinitionTag });
  }

  override parse(data: SWFData): void {
    this.characterId = data.readUI16();
    this.buttonColorTransform = data.readCXFORM();
  }

  clone(): TagDefineButtonCxform {
    const copy = new TagDefineButtonCxform();
    copy.characterId = this.characterId;
    copy.buttonColorTransform = this.buttonColorTransform?.clone() ?? null;
    return copy;
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.characterId);
    // Without a transform a new one is written in its place, so that the tag still has both of its
    // fields.
    content.writeCXFORM(this.buttonColorTransform ?? new SWFColorTransform());
  }

  protected override describe(): string {
    return `ID: ${this.characterId}, ColorTransform: ${this.buttonColorTransform}`;
  }
}

/**
 * The sounds of a button's transitions: 0 when the pointer leaves, 1 when it comes, 2 when it is
 * pressed, 3 when it is released. Without a sound the id is 0 and the info null.
 */
export class TagDefineButtonSound extends TagBase implements IDefinitionTag {
  static readonly TYPE: uint = TagType.DefineButtonSound;

  buttonId: uint = 0;
  buttonSoundChar0: uint = 0;
  buttonSoundChar1: uint = 0;
  buttonSoundChar2: uint = 0;
  buttonSoundChar3: uint = 0;
  buttonSoundInfo0: SWFSoundInfo | null = null;
  buttonSoundInfo1: SWFSoundInfo | null = null;
  buttonSoundInfo2: SWFSoundInfo | null = null;
  buttonSoundInfo3: SWFSoundInfo | null = null;

  static {
    registerTag(TagDefineButtonSound, "DefineButtonSound", 2, { implements: IDefinitionTag });
  }

  override parse(data: SWFData): void {
    this.buttonId = data.readUI16();
    for (const [id, info] of SLOTS) {
      this[id] = data.readUI16();
      // An info follows only an id other than 0. With the ids 5, 0, 0 and 7 there is one behind
      // the first and one behind the last; reading more would take the bytes of the next slot. A
      // slot with the id 0 keeps the info it had, which is null in a new tag.
      if (this[id] !== 0) this[info] = data.readSOUNDINFO();
    }
  }

  clone(): TagDefineButtonSound {
    const copy = new TagDefineButtonSound();
    copy.buttonId = this.buttonId;
    for (const [id, info] of SLOTS) {
      copy[id] = this[id];
      copy[info] = this[info]?.clone() ?? null;
    }
    return copy;
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.buttonId);
    for (const [id, info] of SLOTS) {
      content.writeUI16(this[id]);
      // Whoever sets an id other than 0 must set its info as well, since nothing here checks for
      // null.
      if (this[id] !== 0) content.writeSOUNDINFO(this[info]!);
    }
  }

  protected override describe(): string {
    const sounds = SLOTS.map(([id]) => this[id]);
    return `ButtonID: ${this.buttonId}, ButtonSoundChars: ${sounds.join(",")}`;
  }
}

/**
 * Each pair names the fields of one slot. `as const` keeps the names literal, which lets
 * `this[id]` be typed as a number and `this[info]` as a sound info. The table is set up after the
 * class, so the methods may use it but a static block may not.
 */
const SLOTS = [
  ["buttonSoundChar0", "buttonSoundInfo0"],
  ["buttonSoundChar1", "buttonSoundInfo1"],
  ["buttonSoundChar2", "buttonSoundInfo2"],
  ["buttonSoundChar3", "buttonSoundInfo3"],
] as const;
