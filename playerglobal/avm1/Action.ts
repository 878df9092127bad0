import { AS3Object } from "../kernel/AS3Object";
import { Error } from "../kernel/errors/Error";
import type { int, uint } from "../kernel/numbers";
import { declareInterface, register } from "../kernel/register";
import { is } from "../kernel/typeTests";
import { SWFData } from "../swf/SWFData";

/* Actions of old files are read, printed and written back. Nothing runs them. */

export const ACTIONS = "zovir.__native.format.swf.data.actions";
/** From this code on, a record has a length and a body. */
export const FIRST_WITH_BODY = 0x80;
const LONGEST_BODY = 0xffff;
const NO_TARGET = -2;
const END_OF_LIST = -1;

export interface IAction {
  parse(data: SWFData): void;
  publish(data: SWFData): void;
  clone(): IAction;
  /** A line of the listing of records. */
  toString(indent?: uint): string;
  /** A line of the listing of bytecode, where targets of branches have labels. */
  toBytecode(indent: uint, context: ActionExecutionContext): string;
  readonly code: uint;
  readonly length: uint;
  readonly lengthWithHeader: uint;
  readonly pos: uint;
  lbl: string | null;
}
export const IAction = declareInterface<IAction>(`${ACTIONS}::IAction`);

export interface IActionBranch extends IAction {
  /** In bytes from the end of the branch's own record. */
  branchOffset: int;
  /** Of the target in its list; -1 for the end of the list, -2 for no target. */
  branchIndex: int;
}
export const IActionBranch = declareInterface<IActionBranch>(`${ACTIONS}::IActionBranch`, IAction);

/** The actions of one list; an end code within the body of a function stands there as null. */
export type Actions = readonly (IAction | null)[];

export class Action extends AS3Object implements IAction {
  _code: uint;
  _length: uint;
  _pos: uint;
  _lbl: string | null = null;

  static {
    register(Action, `${ACTIONS}::Action`, { plain: true, implements: [IAction] });
  }

  constructor(code: uint, length: uint, position: uint) {
    super();
    this._code = code;
    this._length = length;
    this._pos = position;
  }

  /** Gives labels to the targets of a list's branches, and answers how many branches have one. */
  static resolveOffsets(actions: Actions): uint {
    const places = new Map<uint, int>();
    let end = 0;
    for (const [i, action] of actions.entries()) {
      if (action === null) {
        end++;
        continue;
      }
      if (!places.has(action.pos)) places.set(action.pos, i);
      end = action.pos + action.lengthWithHeader;
    }
    let count = 0;
    for (const branch of actions) {
      if (branch === null || !is(branch, IActionBranch)) continue;
      const target = branch.pos + branch.lengthWithHeader + branch.branchOffset;
      branch.branchIndex = places.get(target) ?? (target === end ? END_OF_LIST : NO_TARGET);
      if (branch.branchIndex < 0) continue;
      actions[branch.branchIndex]!.lbl = "L";
      count++;
    }
    let label = 1;
    for (const action of actions) if (action?.lbl) action.lbl += label++;
    return count;
  }

  get code(): uint {
    return this._code;
  }

  get length(): uint {
    return this._length;
  }

  get lengthWithHeader(): uint {
    return this._length + (this._code < FIRST_WITH_BODY ? 1 : 3);
  }

  get pos(): uint {
    return this._pos;
  }

  get lbl(): string | null {
    return this._lbl;
  }
  set lbl(value: string | null) {
    this._lbl = value;
  }

  parse(_data: SWFData): void {}

  publish(data: SWFData): void {
    this.write(data);
  }

  clone(): IAction {
    return new Action(this._code, this._length, this._pos);
  }

  override toString(_indent?: uint): string {
    return `[Action] Code: ${this._code.toString(16)}, Length: ${this._length}`;
  }

  toBytecode(indent: uint, _context: ActionExecutionContext): string {
    return `${this.toBytecodeLabel(indent)}unknown (0x${this._code.toString(16)})`;
  }

  toBytecodeLabel(indent: uint): string {
    return this._lbl === null ? "  " : `${this._lbl}:\n${" ".repeat(indent + 2)}`;
  }

  protected write(data: SWFData, body: SWFData | null = null): void {
    const length = this._code < FIRST_WITH_BODY ? 0 : (body?.length ?? 0);
    requireCount(length, "bytes of an action");
    data.writeUI8(this._code);
    this._length = length;
    if (this._code < FIRST_WITH_BODY) return;
    data.writeUI16(length);
    if (body) data.writeBytes(body);
  }
}

/** Counts and sizes have 16 bits in a file. */
export function requireCount(count: uint, things: string): uint {
  if (count <= LONGEST_BODY) return count;
  throw new Error(`${count} ${things} do not fit a file, which holds up to ${LONGEST_BODY}.`);
}

/** An action of an unknown code, or one that is damaged: its body stays as it is. */
export class ActionUnknown extends Action {
  private _body: SWFData | null = null;

  static {
    register(ActionUnknown, `${ACTIONS}::ActionUnknown`, { plain: true });
  }

  override parse(data: SWFData): void {
    const end = Math.min(data.position + this._length, data.length);
    if (end > data.position) this._body = data.window(data.position, end);
    data.position = end;
  }

  override publish(data: SWFData): void {
    this.write(data, this._body);
  }

  override clone(): IAction {
    if (this._body === null) return super.clone();
    const copy = new ActionUnknown(this._code, this._length, this._pos);
    copy._body = new SWFData(this._body);
    return copy;
  }

  override toString(): string {
    return `[????] Code: ${this._code.toString(16)}, Length: ${this._length}`;
  }
}

/** What the actions of one list share while they are printed as bytecode. */
export class ActionExecutionContext extends AS3Object {
  private readonly _actions: Actions;
  private readonly _cpool: string[];
  labelCount: uint;
  endLabel: string | null;

  static {
    register(ActionExecutionContext, `${ACTIONS}::ActionExecutionContext`, { plain: true });
  }

  constructor(actions: Actions, cpool: string[], labelCount: uint) {
    super();
    this._actions = actions;
    this._cpool = cpool;
    this.labelCount = labelCount;
    const leadsToEnd = actions.some(
      (action) => is(action, IActionBranch) && action.branchIndex === END_OF_LIST,
    );
    this.endLabel = leadsToEnd ? `L${labelCount + 1}` : null;
  }

  get actions(): Actions {
    return this._actions;
  }

  /** The strings that constants stand for at this place of the list. */
  get cpool(): string[] {
    return this._cpool;
  }
}
