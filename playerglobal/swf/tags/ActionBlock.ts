import type { uint } from "../../kernel/numbers";
import type { ByteArray } from "../../language/ByteArray";
import { actionModel, type IAction } from "../actionModel";
import type { SWFData } from "../SWFData";
import { LISTS_BYTECODE } from "../Tag";
import { copyBytes, takeBytes } from "./byteViews";

/** The actions at the end of a tag. Without the package of the bytecode they stay bytes. */
export class ActionBlock {
  actions: IAction[] = [];
  /** How many branches lead to an action of the list. */
  labelCount: uint = 0;
  private _unread: ByteArray | null = null;

  /** Reads up to the end code, which a damaged list may lack, and never beyond `end`. */
  parse(data: SWFData, end: uint): void {
    const model = actionModel.current;
    if (model === null) {
      this._unread = takeBytes(data, end);
      return;
    }
    // Actions note their places in the file, so the reader starts where the file does.
    const own = data.window(0, end);
    own.position = data.position;
    while (own.position < end) {
      const action = own.readACTIONRECORD();
      if (action === null) break;
      this.actions.push(action);
    }
    data.position = own.position;
    this.labelCount = model.resolveOffsets(this.actions);
  }

  publish(content: SWFData): void {
    if (this._unread !== null) {
      content.writeBytes(this._unread);
      return;
    }
    for (const action of this.actions) content.writeACTIONRECORD(action);
    content.writeUI8(0);
  }

  clone(): ActionBlock {
    const copy = new ActionBlock();
    copy.actions = this.actions.map((action) => action.clone());
    copy.labelCount = this.labelCount;
    copy._unread = this._unread && copyBytes(this._unread);
    return copy;
  }

  /** A line for each action, all of them at the indent. */
  list(indent: uint, flags: uint): string {
    const start = `\n${" ".repeat(indent)}`;
    const model = actionModel.current;
    if (!(flags & LISTS_BYTECODE) || model === null) {
      return this.actions.map((action, i) => `${start}[${i}] ${action.toString(indent)}`).join("");
    }
    const { lines, endLabel } = model.bytecode(this.actions, this.labelCount, indent);
    const text = lines.map((line) => start + line).join("");
    return endLabel === null ? text : `${text}${start}  ${endLabel}:`;
  }
}
