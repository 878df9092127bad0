/*
 * Handles a button tag whose actions come in records with conditions, and puts off reading these.
 * Parsing reads the display records at once but hands the actions to a `LateActions`, together
 * with `readCondActions` as the way to read them. While their bytes are unread, cloning and
 * writing pass them on as they are; otherwise they work with the records themselves. Tags made by
 * `create` have no late part and use their own array.
 */
import type { uint } from "../../../kernel/numbers";
import type { ButtonCondAction } from "../../actionModel";
import { TagType } from "../../consts/TagType";
import type { SWFButtonRecord } from "../../data/SWFButtonRecord";
import { IDefinitionTag } from "../../ITag";
import { SWFData } from "../../SWFData";
import { listText } from "../../Tag";
import { registerTag, TagBase } from "../../TagBase";
import { LateActions } from "../actions/LateActions";
import {
  listStates,
  readRecords,
  recordsText,
  type StateLists,
  writeRecords,
} from "./buttonRecords";

/** Offsets in this tag count from their own field on. */
const OFFSET_SIZE = 2;
/** The size and the conditions. */
const SMALLEST_RECORD = 4;

/** A button: what it shows in each state, and the actions of its transitions, which are not run. */
export class TagDefineButton2 extends TagBase implements IDefinitionTag {
  static readonly TYPE: uint = TagType.DefineButton2;

  characterId: uint = 0;
  trackAsMenu = false;
  frames: StateLists = new Map();
  private _characters: SWFButtonRecord[] = [];
  private _condActions: ButtonCondAction[] = [];
  private _late: LateActions<ButtonCondAction[]> | null = null;

  static {
    registerTag(TagDefineButton2, "DefineButton2", 3, { level: 2, implements: IDefinitionTag });
  }

  /** The states that a record is shown in are the lowest four of its flags. */
  static create(characterId: uint, records: SWFButtonRecord[]): TagDefineButton2 {
    // The tag takes over the given array without a copy.
    const tag = new TagDefineButton2();
    tag.characterId = characterId;
    tag._setRecords(records);
    return tag;
  }

  get characters(): SWFButtonRecord[] {
    return this._characters;
  }

  get condActions(): ButtonCondAction[] {
    return this._late?.take() ?? this._condActions;
  }

  override parse(data: SWFData, length: uint): void {
    const end = data.position + length;
    this.characterId = data.readUI16();
    this.trackAsMenu = (data.readUI8() & 1) === 1;
    // Only whether it is 0 matters: the offset is not followed, because the actions start where
    // the display records end. These must therefore be read before the late part is set up.
    const hasActions = data.readUI16() !== 0;
    this._setRecords(readRecords(data, this.level));
    if (hasActions) this._late = LateActions.from(data, end, readCondActions);
  }

  /** The records shown in the state "up", "over", "down" or "hit"; null for other names. */
  getRecordsByState(state: string): SWFButtonRecord[] | null {
    return this.frames.get(state) ?? null;
  }

  clone(): TagDefineButton2 {
    const records = this._characters.map((record) => record.clone());
    const copy = TagDefineButton2.create(this.characterId, records);
    copy.trackAsMenu = this.trackAsMenu;
    // Asked first, because the other branch goes through `condActions`, which takes the records
    // out of the late part.
    if (this._late?.bytes) copy._late = this._late.again();
    else copy._condActions = this.condActions.map((record) => record.clone());
    return copy;
  }

  protected override writeContent(content: SWFData): void {
    // Written apart from the content, since the offset in front of the records depends on their
    // size.
    const records = new SWFData();
    writeRecords(records, this._characters, this.level);
    const unread = this._late?.bytes;
    const hasActions = unread || this.condActions.length > 0;
    content.writeUI16(this.characterId);
    content.writeUI8(this.trackAsMenu ? 1 : 0);
    // One record of 7 bytes and the closing 0 make 8 bytes, so the offset is 8 + 2 = 10. A 0 says
    // that no actions follow.
    content.writeUI16(hasActions ? records.length + OFFSET_SIZE : 0);
    content.writeBytes(records);
    if (unread) content.writeBytes(unread);
    else writeCondActions(content, this.condActions);
  }

  protected override describe(indent: uint, flags: uint): string {
    const records = this._late?.peek() ?? this._condActions;
    const actions = records.map((record) => record.toString(indent + 4, flags));
    return [
      `ID: ${this.characterId}, TrackAsMenu: ${this.trackAsMenu}`,
      recordsText(this._characters, indent),
      listText("CondActions", actions, indent),
    ].join("");
  }

  /**
   * Sets both fields together, so that the lists by state match the records.
   */
  private _setRecords(records: SWFButtonRecord[]): void {
    this._characters = records;
    this.frames = listStates(records);
  }
}

/** Each record stands behind its size, the last one behind a 0. */
function readCondActions(data: SWFData): ButtonCondAction[] {
  const records: ButtonCondAction[] = [];
  // The first size only lets the loop begin. It ends behind a record of size 0, or when too few
  // bytes are left for another one.
  for (let size = 1; size !== 0 && data.bytesAvailable >= SMALLEST_RECORD; ) {
    const start = data.position;
    size = data.readUI16();
    records.push(data.readBUTTONCONDACTION()!);
    // Goes to where the size puts the next record, but neither back over bytes already read nor
    // past the end. With a start of 10 and reading done at 25, a size of 20 leads to 30, while 5
    // or 0 leaves the position at 25.
    data.position = Math.min(Math.max(data.position, start + size), data.length);
  }
  return records;
}

function writeCondActions(content: SWFData, records: readonly ButtonCondAction[]): void {
  for (const [i, action] of records.entries()) {
    const record = new SWFData();
    record.writeBUTTONCONDACTION(action);
    const isLast = i === records.length - 1;
    // The size includes its own field, as `readCondActions` adds it to the start of that field: a
    // record of 10 bytes gets 12. The 0 of the last one ends the reading.
    content.writeUI16(isLast ? 0 : record.length + OFFSET_SIZE);
    content.writeBytes(record);
  }
}
