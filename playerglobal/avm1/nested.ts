/*
 * Reads, writes, copies and prints the actions that contain other actions: functions, with and
 * try. Parsing goes through readBody, which calls readAction for each inner action and so can come
 * back here for deeper ones; the branches of each body are then resolved within that body. Writing
 * fills a buffer per body first, because the size stands ahead of the bytes. A function's body
 * follows its record, while the bodies of with and try lie inside theirs.
 */
import type { uint } from "../kernel/numbers";
import { SWFData } from "../swf/SWFData";
import { Action, type ActionExecutionContext, type IAction, requireCount } from "./Action";
import { flagsOf, setFlags } from "./flags";
import { bytecodeLines, cloneActions, readBody, recordLines, writeActions } from "./lists";
import { SWFRegisterParam } from "./push";
import { registerAction } from "./SWFActionFactory";

/* Actions that hold lists of actions. */

type Body = (IAction | null)[];

/**
 * Size fields for bodies have 16 bits, so the length goes through requireCount before a caller
 * stores it; 65535 is the most that fits.
 */
function bytesOf(body: Body): SWFData {
  const bytes = new SWFData();
  writeActions(bytes, body);
  requireCount(bytes.length, "bytes of actions");
  return bytes;
}

/** Behind the opening brace; constants that the body defines end with it. */
function block(
  body: Body,
  labelCount: uint,
  indent: uint,
  context: ActionExecutionContext,
): string {
  // bytecodeLines works on a copy of context.cpool, so a pool inside the body replaces the copy
  // and leaves the outer constants alone. With indent 0 the lines stand 4 spaces in and the
  // closing brace 2.
  const lines = bytecodeLines(body, context.cpool, labelCount, indent + 4);
  return `${lines}\n${" ".repeat(indent + 2)}}`;
}

/** Its body stands behind its record, whose length leaves it out. */
abstract class FunctionAction extends Action {
  functionName: string | null = null;
  functionBody: Body = [];
  labelCount: uint = 0;

  /**
   * Has to be the last step of parse, since the size is the last field of the header and the body
   * starts right behind it. The position may then lie beyond the record's own length; readAction
   * keeps the further of the two, so the next action starts after the body.
   */
  protected parseBody(data: SWFData): void {
    this.functionBody = readBody(data, data.readUI16());
    this.labelCount = Action.resolveOffsets(this.functionBody);
  }

  /**
   * Has to come last in publish, as it closes the header with the size. write gets the header
   * alone, so a body of 12 bytes is announced by a 12 in the header but is not part of the record.
   */
  protected writeWithBody(data: SWFData, header: SWFData): void {
    const body = bytesOf(this.functionBody);
    header.writeUI16(body.length);
    this.write(data, header);
    data.writeBytes(body);
  }
}

export class ActionDefineFunction extends FunctionAction {
  functionParams: string[] = [];

  static {
    registerAction(ActionDefineFunction, 0x9b, 5, "DefineFunction");
  }

  override parse(data: SWFData): void {
    this.functionName = data.readString();
    this.functionParams = Array.from({ length: data.readUI16() }, () => data.readString());
    this.parseBody(data);
  }

  override publish(data: SWFData): void {
    const header = new SWFData();
    header.writeString(this.functionName ?? "");
    header.writeUI16(requireCount(this.functionParams.length, "parameters"));
    for (const name of this.functionParams) header.writeString(name);
    this.writeWithBody(data, header);
  }

  override clone(): Action {
    const copy = new ActionDefineFunction(this._code, this._length, this._pos);
    copy.functionName = this.functionName;
    copy.functionParams = [...this.functionParams];
    copy.functionBody = cloneActions(this.functionBody);
    return copy;
  }

  override toString(indent: uint = 0): string {
    const heading = `${this.functionName || "<anonymous>"}(${this.functionParams.join(", ")})`;
    return `[ActionDefineFunction] ${heading}${recordLines(this.functionBody, indent + 4)}`;
  }

  override toBytecode(indent: uint, context: ActionExecutionContext): string {
    const heading = `${this.functionName ?? ""}(${this.functionParams.join(", ")})`;
    // Uses the body's own label count, as its branches point into its own list and not into the
    // one in context.
    const body = block(this.functionBody, this.labelCount, indent, context);
    return `${this.toBytecodeLabel(indent)}defineFunction ${heading} {${body}`;
  }
}

/**
 * The order here is that of printing, not of the bits. preloadGlobal has no place in FLAG_BITS
 * because it sits in a second byte.
 */
const PRELOADS = [
  "preloadParent",
  "preloadRoot",
  "preloadSuper",
  "preloadArguments",
  "preloadThis",
  "preloadGlobal",
] as const;
const SUPPRESSIONS = ["suppressSuper", "suppressArguments", "suppressThis"] as const;
/** As the first byte of flags has them. */
const FLAG_BITS = [
  "preloadParent",
  "preloadRoot",
  "suppressSuper",
  "preloadSuper",
  "suppressArguments",
  "preloadArguments",
  "suppressThis",
  "preloadThis",
] as const;

/** A function that keeps its variables in registers. */
export class ActionDefineFunction2 extends FunctionAction {
  functionParams: SWFRegisterParam[] = [];
  registerCount: uint = 0;
  preloadParent = false;
  preloadRoot = false;
  preloadSuper = false;
  preloadArguments = false;
  preloadThis = false;
  preloadGlobal = false;
  suppressSuper = false;
  suppressArguments = false;
  suppressThis = false;

  static {
    registerAction(ActionDefineFunction2, 0x8e, 7, "DefineFunction2");
  }

  override parse(data: SWFData): void {
    this.functionName = data.readString();
    // Held until the register count and both flag bytes are read, since the parameters come only
    // after them.
    const count = data.readUI16();
    this.registerCount = data.readUI8();
    // The first name has the highest of the eight bits: 0x81 sets preloadParent and preloadThis.
    setFlags(this, FLAG_BITS, data.readUI8());
    this.preloadGlobal = (data.readUI8() & 1) === 1;
    this.functionParams = Array.from({ length: count }, () => new SWFRegisterParam(data));
    this.parseBody(data);
  }

  override publish(data: SWFData): void {
    const header = new SWFData();
    header.writeString(this.functionName ?? "");
    header.writeUI16(requireCount(this.functionParams.length, "parameters"));
    header.writeUI8(this.registerCount);
    header.writeUI8(flagsOf(this, FLAG_BITS));
    header.writeUI8(this.preloadGlobal ? 1 : 0);
    for (const param of this.functionParams) param.publish(header);
    this.writeWithBody(data, header);
  }

  /** The copy shares its parameters with the original. */
  override clone(): Action {
    const copy = new ActionDefineFunction2(this._code, this._length, this._pos);
    copy.functionName = this.functionName;
    copy.functionParams = [...this.functionParams];
    copy.functionBody = cloneActions(this.functionBody);
    copy.registerCount = this.registerCount;
    // The two lists together name all nine flags; one missing from both would be lost in the copy.
    for (const flag of [...PRELOADS, ...SUPPRESSIONS]) copy[flag] = this[flag];
    return copy;
  }

  override toString(indent: uint = 0): string {
    const heading = `${this.functionName || "<anonymous>"}(${this.functionParams.join(", ")})`;
    const flags = [...PRELOADS, ...SUPPRESSIONS].filter((flag) => this[flag]).join(",");
    const body = recordLines(this.functionBody, indent + 4);
    return `[ActionDefineFunction2] ${heading}, Flags: ${flags || "none"}${body}`;
  }

  override toBytecode(indent: uint, context: ActionExecutionContext): string {
    const heading = `${this.functionName ?? ""}(${this.functionParams.join(", ")})`;
    const comments = [
      this._comment("preload", PRELOADS, indent),
      this._comment("suppress", SUPPRESSIONS, indent),
    ].join("");
    const body = block(this.functionBody, this.labelCount, indent, context);
    return `${this.toBytecodeLabel(indent)}defineFunction2 ${heading} {${comments}${body}`;
  }

  /**
   * The name in `what` must be the prefix of each flag, as its length is cut off: preloadRoot and
   * preloadThis give "// preload: root, this". With no flag set there is no line at all.
   */
  private _comment(
    what: string,
    flags: readonly ((typeof PRELOADS)[number] | (typeof SUPPRESSIONS)[number])[],
    indent: uint,
  ): string {
    const names = flags.filter((flag) => this[flag]).map((flag) => flag.slice(what.length));
    if (names.length === 0) return "";
    return `\n${" ".repeat(indent + 4)}// ${what}: ${names.join(", ").toLowerCase()}`;
  }
}

export class ActionWith extends Action {
  withBody: Body = [];
  labelCount: uint = 0;

  static {
    registerAction(ActionWith, 0x94, 5, "With");
  }

  override parse(data: SWFData): void {
    this.withBody = readBody(data, data.readUI16());
    this.labelCount = Action.resolveOffsets(this.withBody);
  }

  override publish(data: SWFData): void {
    const record = new SWFData();
    const body = bytesOf(this.withBody);
    // The two bytes of the size and the body itself are all part of the record, unlike with a
    // function.
    record.writeUI16(body.length);
    record.writeBytes(body);
    this.write(data, record);
  }

  override clone(): Action {
    const copy = new ActionWith(this._code, this._length, this._pos);
    copy.withBody = cloneActions(this.withBody);
    return copy;
  }

  override toString(indent: uint = 0): string {
    return `[ActionWith]${recordLines(this.withBody, indent + 4)}`;
  }

  override toBytecode(indent: uint, context: ActionExecutionContext): string {
    const body = block(this.withBody, this.labelCount, indent, context);
    return `${this.toBytecodeLabel(indent)}with {${body}`;
  }
}

/**
 * These are the lowest three bits of the byte, highest first: 6 sets catchInRegisterFlag and
 * finallyBlockFlag but not catchBlockFlag.
 */
const TRY_FLAGS = ["catchInRegisterFlag", "finallyBlockFlag", "catchBlockFlag"] as const;

export class ActionTry extends Action {
  catchInRegisterFlag = false;
  finallyBlockFlag = false;
  catchBlockFlag = false;
  catchName: string | null = null;
  catchRegister: uint = 0;
  tryBody: Body = [];
  catchBody: Body = [];
  finallyBody: Body = [];
  private _labelCounts: readonly uint[] = [0, 0, 0];

  static {
    registerAction(ActionTry, 0x8f, 7, "Try");
  }

  override parse(data: SWFData): void {
    setFlags(this, TRY_FLAGS, data.readUI8());
    // All three sizes are read whatever the flags say, and they precede the catch variable, so
    // they are held until the bodies begin.
    const sizes = [data.readUI16(), data.readUI16(), data.readUI16()];
    if (this.catchInRegisterFlag) this.catchRegister = data.readUI8();
    else this.catchName = data.readString();
    // The bodies lie back to back, and each call moves the position to the start of the next one.
    // A size of 0 gives an empty body.
    [this.tryBody, this.catchBody, this.finallyBody] = sizes.map((size) => readBody(data, size));
    // _bodies looks at the fields just set, so this has to come after them.
    this._labelCounts = this._bodies.map((body) => Action.resolveOffsets(body));
  }

  override publish(data: SWFData): void {
    const record = new SWFData();
    // The flags go out as they stand and are not derived from the bodies, so code that adds a
    // finally block must set finallyBlockFlag too.
    record.writeUI8(flagsOf(this, TRY_FLAGS));
    const bodies = this._bodies.map(bytesOf);
    for (const body of bodies) record.writeUI16(body.length);
    if (this.catchInRegisterFlag) record.writeUI8(this.catchRegister);
    else record.writeString(this.catchName ?? "");
    for (const body of bodies) record.writeBytes(body);
    this.write(data, record);
  }

  override clone(): Action {
    const copy = new ActionTry(this._code, this._length, this._pos);
    for (const flag of TRY_FLAGS) copy[flag] = this[flag];
    copy.catchName = this.catchName;
    copy.catchRegister = this.catchRegister;
    [copy.tryBody, copy.catchBody, copy.finallyBody] = this._bodies.map(cloneActions);
    return copy;
  }

  override toString(indent: uint = 0): string {
    const caught = this.catchInRegisterFlag
      ? `Register: ${this.catchRegister}`
      : `Name: ${this.catchName}`;
    const start = `\n${" ".repeat(indent + 2)}`;
    const blocks = this._listed((i, body) => {
      return `${start}${["Try", "Catch", "Finally"][i]}:${recordLines(body, indent + 4)}`;
    });
    return `[ActionTry] ${caught}${blocks.join("")}`;
  }

  override toBytecode(indent: uint, context: ActionExecutionContext): string {
    const caught = this.catchInRegisterFlag ? `$${this.catchRegister}` : this.catchName;
    const openings = ["try {", `catch(${caught}) {`, "finally {"];
    const blocks = this._listed((i, body) => {
      return openings[i] + block(body, this._labelCounts[i], indent, context);
    });
    // Each further block opens on a new line, at the depth of the brace that closed the one
    // before.
    return this.toBytecodeLabel(indent) + blocks.join(`\n${" ".repeat(indent + 2)}`);
  }

  /**
   * The order try, catch, finally is shared with the sizes in the record, the label counts and the
   * printed openings, which are matched by index.
   */
  private get _bodies(): readonly Body[] {
    return [this.tryBody, this.catchBody, this.finallyBody];
  }

  /** Empty blocks are left out. */
  private _listed(print: (i: number, body: Body) => string): string[] {
    // The index stays that of _bodies when a block is left out: with an empty catch, finally still
    // prints with index 2.
    return this._bodies.flatMap((body, i) => (body.length === 0 ? [] : [print(i, body)]));
  }
}
