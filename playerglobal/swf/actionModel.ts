import type { SWFData } from "./SWFData";

/** One action of the action bytecode. */
export interface IAction {
  parse(data: SWFData): void;
  publish(data: SWFData): void;
  clone(): IAction;
  toString(indent?: number): string;
}

/** From this SWF version on, the events of clip actions take four bytes; before, two. */
export const WIDE_FLAGS_VERSION = 6;

/** A record that holds action lists: clip actions, button conditions and their parts. */
export interface ActionRecord {
  publish(data: SWFData, swfVersion?: number): void;
  toString(indent?: number, flags?: number): string;
}

/** The actions of one transition of a button. */
export interface ButtonCondAction extends ActionRecord {
  clone(): ButtonCondAction;
}

/** Makes the records from data, as each of them reads itself. */
export interface ActionModel {
  /** Null at the end of a list. */
  readAction(data: SWFData): IAction | null;
  /** All up to the end of a list, or of the data. */
  readActions(data: SWFData): IAction[];
  buttonCondAction(data: SWFData): ButtonCondAction;
  clipActions(data: SWFData, swfVersion: number): ActionRecord;
  clipActionRecord(data: SWFData, swfVersion: number): ActionRecord;
  clipEventFlags(data: SWFData, swfVersion: number): ActionRecord;
  actionValue(data: SWFData): ActionRecord;
  registerParam(data: SWFData): ActionRecord;
  /** Finds the targets of the branches among the actions, and answers how many were found. */
  resolveOffsets(actions: readonly IAction[]): number;
  /** One line for each action; the label behind the last one is null when no branch leads there. */
  bytecode(
    actions: readonly IAction[],
    labelCount: number,
    indent: number,
  ): { lines: string[]; endLabel: string | null };
}

/**
 * Filled by the package of the action bytecode, which comes after the first picture. While it is
 * empty, every such record reads as null without moving on.
 */
export const actionModel: { current: ActionModel | null } = { current: null };
