import type { uint } from "../../../kernel/numbers";
import { actionModel, type IAction } from "../../actionModel";
import type { SWFData } from "../../SWFData";
import { LISTS_BYTECODE } from "../../Tag";
import { LateActions } from "./LateActions";

interface ActionList {
  readonly actions: IAction[];
  /** How many branches lead to an action of the list. */
  readonly labelCount: uint;
}

/** The actions at the end of a tag. */
export class ActionBlock {
  private _list: ActionList = { actions: [], labelCount: 0 };
  private _late: LateActions<ActionList> | null = null;

  get actions(): IAction[] {
    return (this._late?.take() ?? this._list).actions;
  }

  get labelCount(): uint {
    return this._shown.labelCount;
  }

  /** For the text of the tag, which may not come whole before the package of the bytecode is there. */
  get size(): uint {
    return this._shown.actions.length;
  }

  parse(data: SWFData, end: uint): void {
    this._late = LateActions.from(data, end, (own, model) => {
      const actions = model.readActions(own);
      return { actions, labelCount: model.resolveOffsets(actions) };
    });
  }

  publish(content: SWFData): void {
    const bytes = this._late?.bytes;
    if (bytes) {
      content.writeBytes(bytes);
      return;
    }
    for (const action of this.actions) content.writeACTIONRECORD(action);
    content.writeUI8(0);
  }

  clone(): ActionBlock {
    const copy = new ActionBlock();
    if (this._late?.bytes) copy._late = this._late.again();
    else {
      const actions = this.actions.map((action) => action.clone());
      copy._list = { actions, labelCount: this.labelCount };
    }
    return copy;
  }

  /** A line for each action, all of them at the indent. */
  list(indent: uint, flags: uint): string {
    const { actions, labelCount } = this._shown;
    const start = `\n${" ".repeat(indent)}`;
    const model = actionModel.current;
    if (!(flags & LISTS_BYTECODE) || model === null) {
      return actions.map((action, i) => `${start}[${i}] ${action.toString(indent)}`).join("");
    }
    const { lines, endLabel } = model.bytecode(actions, labelCount, indent);
    const text = lines.map((line) => start + line).join("");
    return endLabel === null ? text : `${text}${start}  ${endLabel}:`;
  }

  private get _shown(): ActionList {
    return this._late?.peek() ?? this._list;
  }
}
