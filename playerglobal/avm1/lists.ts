import { RangeError } from "../kernel/errors/topLevel";
import type { uint } from "../kernel/numbers";
import type { SWFData } from "../swf/SWFData";
import {
  ActionExecutionContext,
  type Actions,
  ActionUnknown,
  FIRST_WITH_BODY,
  type IAction,
} from "./Action";
import { SWFActionFactory } from "./SWFActionFactory";

/* Lists of actions: how those who hold one read, write and print it. */

/** Deeper lists are damage, or meant to exhaust the reader. */
const DEEPEST = 256;

let depth = 0;
/** Where the body ends that is being read: what is in it cannot reach further. */
let innermostEnd = Number.POSITIVE_INFINITY;

/** Null at the end code. What cannot be read becomes an unknown action with the same bytes. */
export function readAction(data: SWFData): IAction | null {
  const { position } = data;
  const code = data.readUI8();
  if (code === 0) return null;
  const hasLength = code >= FIRST_WITH_BODY && data.bytesAvailable >= 2;
  const length = hasLength ? data.readUI16() : 0;
  const start = data.position;
  let action = SWFActionFactory.create(code, length, position);
  try {
    action.parse(data);
  } catch {
    action = new ActionUnknown(code, length, position);
    data.position = start;
    action.parse(data);
  }
  data.position = Math.min(Math.max(data.position, start + length), data.length);
  return action;
}

/** Up to the end code, which a damaged list may lack. */
export function readActions(data: SWFData): IAction[] {
  const actions: IAction[] = [];
  while (data.bytesAvailable > 0) {
    const action = readAction(data);
    if (action === null) break;
    actions.push(action);
  }
  return actions;
}

/** The actions in the next bytes; an end code among them is kept as null. */
export function readBody(data: SWFData, size: uint): (IAction | null)[] {
  if (depth === DEEPEST) throw new RangeError("Actions are nested too deeply.");
  const end = Math.min(data.position + size, innermostEnd, data.length);
  const outerEnd = innermostEnd;
  const body: (IAction | null)[] = [];
  depth++;
  innermostEnd = end;
  try {
    while (data.position < end) body.push(readAction(data));
  } finally {
    depth--;
    innermostEnd = outerEnd;
  }
  return body;
}

export function writeActions(data: SWFData, actions: Actions): void {
  for (const action of actions) {
    if (action === null) data.writeUI8(0);
    else action.publish(data);
  }
}

export function cloneActions<T extends IAction | null>(actions: readonly T[]): T[] {
  return actions.map((action) => (action?.clone() ?? null) as T);
}

/** A numbered line for each action. */
export function recordLines(actions: Actions, indent: uint): string {
  const start = `\n${" ".repeat(indent)}`;
  return actions
    .map((action, i) => (action === null ? "" : `${start}[${i}] ${action.toString(indent)}`))
    .join("");
}

/** A line for each action, and one for the end if a branch leads there. */
export function bytecodeLines(
  actions: Actions,
  constants: readonly string[],
  labelCount: uint,
  indent: uint,
): string {
  const context = new ActionExecutionContext(actions, [...constants], labelCount);
  const start = `\n${" ".repeat(indent)}`;
  const lines = actions.map((action) =>
    action === null ? "" : start + action.toBytecode(indent, context),
  );
  const end = context.endLabel === null ? "" : `${start}${context.endLabel}:`;
  return lines.join("") + end;
}
