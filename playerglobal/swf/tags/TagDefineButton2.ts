import type { uint } from "../../kernel/numbers";
import type { ByteArray } from "../../language/ByteArray";
import { actionModel, type ButtonCondAction } from "../actionModel";
import { TagType } from "../consts/TagType";
import type { SWFButtonRecord } from "../data/SWFButtonRecord";
import { IDefinitionTag } from "../ITag";
import { SWFData } from "../SWFData";
import { listText } from "../Tag";
import { registerTag, TagBase } from "../TagBase";
import {
  listStates,
  readRecords,
  recordsText,
  type StateLists,
  writeRecords,
} from "./buttonRecords";
import { copyBytes, takeBytes } from "./byteViews";

/** Offsets in this tag count from their own field on. */
const OFFSET_SIZE = 2;

/** A button: what it shows in each state, and the actions of its transitions, which are not run. */
export class TagDefineButton2 extends TagBase implements IDefinitionTag {
  static readonly TYPE: uint = TagType.DefineButton2;

  characterId: uint = 0;
  trackAsMenu = false;
  frames: StateLists = new Map();
  private _characters: SWFButtonRecord[] = [];
  private _condActions: ButtonCondAction[] = [];
  /** The actions as they stand in the file, while nothing can read them. */
  private _unread: ByteArray | null = null;

  static {
    registerTag(TagDefineButton2, "DefineButton2", 3, { level: 2, implements: IDefinitionTag });
  }

  /** The states that a record is shown in are the lowest four of its flags. */
  static create(characterId: uint, records: SWFButtonRecord[]): TagDefineButton2 {
    const tag = new TagDefineButton2();
    tag.characterId = characterId;
    tag._setRecords(records);
    return tag;
  }

  get characters(): SWFButtonRecord[] {
    return this._characters;
  }

  get condActions(): ButtonCondAction[] {
    return this._condActions;
  }

  override parse(data: SWFData, length: uint): void {
    const end = data.position + length;
    this.characterId = data.readUI16();
    this.trackAsMenu = (data.readUI8() & 1) === 1;
    const hasActions = data.readUI16() !== 0;
    this._setRecords(readRecords(data, this.level));
    if (!hasActions) return;
    if (actionModel.current === null) this._unread = takeBytes(data, end);
    else this._parseActions(data, end);
  }

  /** The records shown in the state "up", "over", "down" or "hit"; null for other names. */
  getRecordsByState(state: string): SWFButtonRecord[] | null {
    return this.frames.get(state) ?? null;
  }

  clone(): TagDefineButton2 {
    const records = this._characters.map((record) => record.clone());
    const copy = TagDefineButton2.create(this.characterId, records);
    copy.trackAsMenu = this.trackAsMenu;
    copy._condActions = this._condActions.map((record) => record.clone());
    copy._unread = this._unread && copyBytes(this._unread);
    return copy;
  }

  protected override writeContent(content: SWFData): void {
    const records = new SWFData();
    writeRecords(records, this._characters, this.level);
    const hasActions = this._condActions.length > 0 || this._unread !== null;
    content.writeUI16(this.characterId);
    content.writeUI8(this.trackAsMenu ? 1 : 0);
    content.writeUI16(hasActions ? records.length + OFFSET_SIZE : 0);
    content.writeBytes(records);
    if (this._unread) content.writeBytes(this._unread);
    else this._writeActions(content);
  }

  protected override describe(indent: uint, flags: uint): string {
    const actions = this._condActions.map((record) => record.toString(indent + 4, flags));
    return [
      `ID: ${this.characterId}, TrackAsMenu: ${this.trackAsMenu}`,
      recordsText(this._characters, indent),
      listText("CondActions", actions, indent),
    ].join("");
  }

  private _setRecords(records: SWFButtonRecord[]): void {
    this._characters = records;
    this.frames = listStates(records);
  }

  /** Each record stands behind its size, the last one behind a 0. */
  private _parseActions(data: SWFData, end: uint): void {
    const own = data.window(0, end);
    own.position = data.position;
    let size = 1;
    while (size !== 0 && own.position < end) {
      size = own.readUI16();
      this._condActions.push(own.readBUTTONCONDACTION()!);
    }
    data.position = own.position;
  }

  private _writeActions(content: SWFData): void {
    for (const [i, action] of this._condActions.entries()) {
      const record = new SWFData();
      record.writeBUTTONCONDACTION(action);
      const isLast = i === this._condActions.length - 1;
      content.writeUI16(isLast ? 0 : record.length + OFFSET_SIZE);
      content.writeBytes(record);
    }
  }
}
