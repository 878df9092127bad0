/*
 * Defines actions whose record holds a few fields or a branch offset, but no other actions.
 * fieldAction and branchAction each build a class from a short description and register it at
 * load. The two classes written out by hand pack flags into a byte, which a layout cannot express.
 * In all of them publish fills a separate buffer and hands the finished body to write.
 */
import { Error } from "../kernel/errors/Error";
import type { int, uint } from "../kernel/numbers";
import { SWFData } from "../swf/SWFData";
import { Action, type ActionExecutionContext, IActionBranch } from "./Action";
import { registerAction } from "./SWFActionFactory";

/**
 * The names double as the endings of SWFData's read and write methods, so a new one needs both
 * methods under that ending.
 */
type Field = "UI8" | "UI16" | "String";
/**
 * Derives the value types from the layout: "String" gives string | null, the number kinds give
 * uint. The minus drops readonly, so that parse can assign.
 */
type Fields<L> = { -readonly [K in keyof L]: L[K] extends "String" ? string | null : uint };
type Print<L> = (fields: Fields<L>) => string;

/** An action that is a row of fields: `layout` has them in the order of the file. */
function fieldAction<const L extends Readonly<Record<string, Field>>>(
  code: uint,
  version: uint,
  name: string,
  layout: L,
  record: Print<L>,
  bytecode: Print<L>,
): void {
  // Object.keys keeps the order in which the layout is written, and that is the order of the
  // bytes. Reordering a layout changes the format.
  const fields = Object.keys(layout) as (keyof L & string)[];
  const cls = class extends Action {
    constructor(code: uint, length: uint, position: uint) {
      super(code, length, position);
      const defaults = fields.map((field) => [field, layout[field] === "String" ? null : 0]);
      Object.assign(this, Object.fromEntries(defaults));
    }

    /**
     * The constructor sets the fields at run time from the layout, so the compiler does not see
     * them on the class; the cast supplies their types.
     */
    get _fields(): Fields<L> {
      return this as unknown as Fields<L>;
    }

    override parse(data: SWFData): void {
      // "UI16" becomes a call of readUI16: WaitForFrame takes two bytes for frame and then one for
      // skipCount.
      for (const field of fields) this._fields[field] = data[`read${layout[field]}`]() as never;
    }

    override publish(data: SWFData): void {
      const body = new SWFData();
      for (const field of fields) {
        const value = this._fields[field];
        // A null string is written as an empty one, since the field cannot be left out of the
        // record.
        if (layout[field] === "String") body.writeString((value as string | null) ?? "");
        else body[`write${layout[field] as "UI8" | "UI16"}`](value as uint);
      }
      this.write(data, body);
    }

    override clone(): Action {
      const copy = new cls(this._code, this._length, this._pos);
      for (const field of fields) copy._fields[field] = this._fields[field];
      return copy;
    }

    override toString(): string {
      return `[Action${name}] ${record(this._fields)}`;
    }

    override toBytecode(indent: uint): string {
      return this.toBytecodeLabel(indent) + bytecode(this._fields);
    }
  };
  registerAction(cls, code, version, name);
}

fieldAction(
  0x81,
  3,
  "GotoFrame",
  { frame: "UI16" },
  ({ frame }) => `Frame: ${frame}`,
  ({ frame }) => `gotoFrame ${frame}`,
);
fieldAction(
  0x83,
  3,
  "GetURL",
  { urlString: "String", targetString: "String" },
  ({ urlString, targetString }) => `URL: ${urlString}, Target: ${targetString}`,
  ({ urlString, targetString }) => `getURL "${urlString}", "${targetString}"`,
);
fieldAction(
  0x87,
  5,
  "StoreRegister",
  { registerNumber: "UI8" },
  ({ registerNumber }) => `RegisterNumber: ${registerNumber}`,
  ({ registerNumber }) => `store $${registerNumber}`,
);
// A skipCount of 0 is left out of the bytecode: frame 5 alone prints as "waitForFrame 5", with a
// skipCount of 2 as "waitForFrame 5, 2".
fieldAction(
  0x8a,
  3,
  "WaitForFrame",
  { frame: "UI16", skipCount: "UI8" },
  ({ frame, skipCount }) => `Frame: ${frame}, SkipCount: ${skipCount}`,
  ({ frame, skipCount }) => `waitForFrame ${frame}${skipCount > 0 ? `, ${skipCount}` : ""}`,
);
fieldAction(
  0x8b,
  3,
  "SetTarget",
  { targetName: "String" },
  ({ targetName }) => `TargetName: ${targetName}`,
  ({ targetName }) => `setTarget "${targetName}"`,
);
fieldAction(
  0x8c,
  3,
  "GotoLabel",
  { label: "String" },
  ({ label }) => `Label: ${label}`,
  ({ label }) => `gotoLabel "${label}"`,
);
fieldAction(
  0x8d,
  4,
  "WaitForFrame2",
  { skipCount: "UI8" },
  ({ skipCount }) => `SkipCount: ${skipCount}`,
  ({ skipCount }) => `waitForFrame2 (${skipCount})`,
);

/**
 * Builds an action whose only field in the file is a signed 16-bit offset. Where it leads is kept
 * as an index, which exists in memory and is not written.
 */
function branchAction(code: uint, version: uint, name: string): void {
  const cls = class extends Action implements IActionBranch {
    branchOffset: int = 0;
    /**
     * Here -2 means that no target is known, -1 the end of the list, and 0 or more an index into
     * the list that holds this action. parse leaves it at -2, since the target may not have been
     * read yet.
     */
    branchIndex: int = -2;

    override parse(data: SWFData): void {
      this.branchOffset = data.readSI16();
    }

    override publish(data: SWFData): void {
      const body = new SWFData();
      body.writeSI16(this.branchOffset);
      this.write(data, body);
    }

    override clone(): Action {
      const copy = new cls(this._code, this._length, this._pos);
      copy.branchOffset = this.branchOffset;
      return copy;
    }

    override toString(): string {
      const index = this.branchIndex;
      const target = index >= 0 ? index : index === -1 ? "EOB" : "???";
      return `[Action${name}] BranchOffset: ${this.branchOffset} [${target}]`;
    }

    override toBytecode(indent: uint, context: ActionExecutionContext): string {
      return `${this.toBytecodeLabel(indent)}${name.toLowerCase()} ${this._target(context)}`;
    }

    _target({ actions, labelCount }: ActionExecutionContext): string | null {
      // The label of the end is numbered after the others: with 3 labels in the list it is L4.
      if (this.branchIndex === -1) return `L${labelCount + 1}`;
      // Nothing is found at index -2, and an end code in the list is null; both print as an
      // illegal branch.
      const target = actions[this.branchIndex];
      return target ? target.lbl : "ILLEGAL BRANCH";
    }
  };
  registerAction(cls, code, version, name, IActionBranch);
}

branchAction(0x99, 4, "Jump");
branchAction(0x9d, 4, "If");

/**
 * Indexed by sendVarsMethod. Its two bits can also hold 3, for which there is no name.
 */
const SEND_METHODS = ["None", "GET", "POST"];

export class ActionGetURL2 extends Action {
  sendVarsMethod: uint = 0;
  reserved: uint = 0;
  loadTargetFlag = false;
  loadVariablesFlag = false;

  static {
    registerAction(ActionGetURL2, 0x9a, 4, "GetURL2");
  }

  override parse(data: SWFData): void {
    // The reads of 2 + 4 + 1 + 1 bits make up one byte. The reserved bits are kept so that publish
    // can write back what was read.
    this.sendVarsMethod = data.readUB(2);
    this.reserved = data.readUB(4);
    this.loadTargetFlag = data.readUB(1) === 1;
    this.loadVariablesFlag = data.readUB(1) === 1;
  }

  override publish(data: SWFData): void {
    const body = new SWFData();
    body.writeUB(2, this.sendVarsMethod);
    body.writeUB(4, this.reserved);
    body.writeUB(1, Number(this.loadTargetFlag));
    body.writeUB(1, Number(this.loadVariablesFlag));
    this.write(data, body);
  }

  override clone(): Action {
    const copy = new ActionGetURL2(this._code, this._length, this._pos);
    copy.sendVarsMethod = this.sendVarsMethod;
    copy.reserved = this.reserved;
    copy.loadTargetFlag = this.loadTargetFlag;
    copy.loadVariablesFlag = this.loadVariablesFlag;
    return copy;
  }

  /**
   * Throws for 3, and so do toString and toBytecode, which call this; parse and publish carry the
   * value unchanged.
   */
  sendVarsMethodToString(): string {
    const name = SEND_METHODS[this.sendVarsMethod];
    if (name !== undefined) return name;
    throw new Error("sendVarsMethod is only defined for values of 0, 1, and 2.");
  }

  override toString(): string {
    return [
      `[ActionGetURL2] SendVarsMethod: ${this.sendVarsMethod} (${this.sendVarsMethodToString()})`,
      `Reserved: ${this.reserved}`,
      `LoadTargetFlag: ${this.loadTargetFlag}`,
      `LoadVariablesFlag: ${this.loadVariablesFlag}`,
    ].join(", ");
  }

  override toBytecode(indent: uint): string {
    const target = this.loadTargetFlag ? "sprite" : "window";
    const variables = this.loadVariablesFlag ? "yes" : "no";
    const options = `method: ${this.sendVarsMethodToString()}, target: ${target}`;
    return `${this.toBytecodeLabel(indent)}getUrl2 (${options}, variables: ${variables})`;
  }
}

export class ActionGotoFrame2 extends Action {
  sceneBiasFlag = false;
  playFlag = false;
  sceneBias: uint = 0;

  static {
    registerAction(ActionGotoFrame2, 0x9f, 4, "GotoFrame2");
  }

  override parse(data: SWFData): void {
    const flags = data.readUI8();
    this.sceneBiasFlag = (flags & 2) !== 0;
    this.playFlag = (flags & 1) !== 0;
    // The bias is present only if its flag is set: flags of 3 mean two more bytes, flags of 1 mean
    // none, and sceneBias stays 0. publish has to make the same choice.
    if (this.sceneBiasFlag) this.sceneBias = data.readUI16();
  }

  override publish(data: SWFData): void {
    const body = new SWFData();
    body.writeUI8((this.sceneBiasFlag ? 2 : 0) | (this.playFlag ? 1 : 0));
    if (this.sceneBiasFlag) body.writeUI16(this.sceneBias);
    this.write(data, body);
  }

  override clone(): Action {
    const copy = new ActionGotoFrame2(this._code, this._length, this._pos);
    copy.sceneBiasFlag = this.sceneBiasFlag;
    copy.playFlag = this.playFlag;
    copy.sceneBias = this.sceneBias;
    return copy;
  }

  override toString(): string {
    const bias = this.sceneBiasFlag ? `, ${this.sceneBias}` : "";
    return `[ActionGotoFrame2] PlayFlag: ${this.playFlag}, ${this.sceneBiasFlag}${bias}`;
  }

  override toBytecode(indent: uint): string {
    const bias = this.sceneBiasFlag ? `, sceneBias: ${this.sceneBias}` : "";
    const mode = this.playFlag ? "gotoAndPlay" : "gotoAndStop";
    return `${this.toBytecodeLabel(indent)}gotoFrame2 (${mode}${bias})`;
  }
}
