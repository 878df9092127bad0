/*
 * Reads, writes, copies and lists the tag of a button that has one list of records and one block
 * of actions. Parsing takes the id, then the records up to their end mark, and leaves the rest of
 * the tag to the action block. The lists by state are derived from the records, so parsing and
 * cloning build them once the records are set.
 */
import type { uint } from "../../../kernel/numbers";
import type { IAction } from "../../actionModel";
import { ButtonState } from "../../consts/ButtonState";
import { TagType } from "../../consts/TagType";
import type { SWFButtonRecord } from "../../data/SWFButtonRecord";
import { IDefinitionTag } from "../../ITag";
import type { SWFData } from "../../SWFData";
import { registerTag, TagBase } from "../../TagBase";
import { ActionBlock } from "../actions/ActionBlock";
import {
  listStates,
  readRecords,
  recordsText,
  type StateLists,
  writeRecords,
} from "./buttonRecords";

/** The first kind of buttons, which is not shown. */
export class TagDefineButton extends TagBase implements IDefinitionTag {
  static readonly TYPE: uint = TagType.DefineButton;
  static readonly STATE_UP = ButtonState.UP;
  static readonly STATE_OVER = ButtonState.OVER;
  static readonly STATE_DOWN = ButtonState.DOWN;
  static readonly STATE_HIT = ButtonState.HIT;

  characterId: uint = 0;
  frames: StateLists = new Map();
  private _characters: SWFButtonRecord[] = [];
  private _block = new ActionBlock();

  static {
    registerTag(TagDefineButton, "DefineButton", 1, { implements: IDefinitionTag });
  }

  /**
   * The array itself, not a copy. What is added here gets written, but `frames` does not show it,
   * as its lists are built only by `parse` and `clone`.
   */
  get characters(): SWFButtonRecord[] {
    return this._characters;
  }

  get actions(): IAction[] {
    return this._block.actions;
  }

  get labelCount(): uint {
    return this._block.labelCount;
  }

  override parse(data: SWFData, length: uint): void {
    // Taken before the first read moves the position. The action block needs it, since nothing
    // read here tells how long the actions are.
    const end = data.position + length;
    this.characterId = data.readUI16();
    this._characters = readRecords(data, this.level);
    this._block.parse(data, end);
    this.frames = listStates(this._characters);
  }

  /** The records shown in a state, which is one of the `STATE_` constants; null for other names. */
  getRecordsByState(state: string): SWFButtonRecord[] | null {
    return this.frames.get(state) ?? null;
  }

  clone(): TagDefineButton {
    const copy = new TagDefineButton();
    copy.characterId = this.characterId;
    copy._characters = this._characters.map((record) => record.clone());
    copy._block = this._block.clone();
    // Built from the copied records, because the lists in `this.frames` hold those of the
    // original.
    copy.frames = listStates(copy._characters);
    return copy;
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.characterId);
    writeRecords(content, this._characters, this.level);
    this._block.publish(content);
  }

  protected override describe(indent: uint, flags: uint): string {
    // Indented two further than its heading, which is left out when the block lists nothing.
    const actions = this._block.list(indent + 4, flags);
    const heading = actions === "" ? "" : `\n${" ".repeat(indent + 2)}Actions:`;
    return `ID: ${this.characterId}${recordsText(this._characters, indent)}${heading}${actions}`;
  }
}
