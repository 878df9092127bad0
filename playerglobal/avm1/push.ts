/*
 * Covers the values that are pushed, the pool of constants they refer to, and the parameters of
 * functions that use registers. A value's type code chooses which field is read, written and
 * printed. Constants meet their pushes only in printing: toBytecode of a pool fills the cpool of
 * the shared context, and a later push looks its index up there, so actions must be printed in
 * list order.
 */
import { AS3Object } from "../kernel/AS3Object";
import { Error } from "../kernel/errors/Error";
import type { uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { simpleEscape } from "../kernel/utils/simpleEscape";
import { SWFData } from "../swf/SWFData";
import { Action, type ActionExecutionContext, requireCount } from "./Action";
import { registerAction } from "./SWFActionFactory";

/**
 * The place in the list is the type code, so the order must match the constants of
 * ActionValueType. A code without a name here counts as unknown wherever types are checked.
 */
const TYPE_NAMES = [
  "string",
  "float",
  "null",
  "undefined",
  "register",
  "boolean",
  "double",
  "integer",
  "constant8",
  "constant16",
];

export class ActionValueType extends AS3Object {
  static readonly STRING = 0;
  static readonly FLOAT = 1;
  static readonly NULL = 2;
  static readonly UNDEFINED = 3;
  static readonly REGISTER = 4;
  static readonly BOOLEAN = 5;
  static readonly DOUBLE = 6;
  static readonly INTEGER = 7;
  static readonly CONSTANT_8 = 8;
  static readonly CONSTANT_16 = 9;

  static {
    register(ActionValueType, "zovir.__native.format.swf.data.consts::ActionValueType");
  }

  static override toString(type?: uint): string {
    return TYPE_NAMES[type!] ?? "unknown";
  }
}

const { STRING, FLOAT, NULL, UNDEFINED, REGISTER } = ActionValueType;
const { BOOLEAN, DOUBLE, INTEGER, CONSTANT_8, CONSTANT_16 } = ActionValueType;

/**
 * Scratch space shared by the two functions below; each overwrites all 8 bytes before it reads, so
 * nothing carries over.
 */
const double = new DataView(new ArrayBuffer(8));

/** Files hold the upper half of a double first, each half from its lowest byte on. */
function readDouble(data: SWFData): number {
  // DataView puts the high byte first unless told otherwise, so the first number read lands in the
  // upper half: for 1.0 that is 0x3FF00000, followed by 0.
  double.setUint32(0, data.readUI32());
  double.setUint32(4, data.readUI32());
  return double.getFloat64(0);
}

function writeDouble(data: SWFData, value: number): void {
  double.setFloat64(0, value);
  data.writeUI32(double.getUint32(0));
  data.writeUI32(double.getUint32(4));
}

/** A value that an action pushes. Only the field of its type has a meaning. */
export class SWFActionValue extends AS3Object {
  type: uint = STRING;
  string: string | null = null;
  /**
   * Serves FLOAT and DOUBLE alike; the type decides the width in the file.
   */
  number = Number.NaN;
  register: uint = 0;
  boolean = false;
  integer: uint = 0;
  /** Index among the constants. */
  constant: uint = 0;

  static {
    register(SWFActionValue, "zovir.__native.format.swf.data::SWFActionValue", { plain: true });
  }

  constructor(data: SWFData | null = null) {
    super();
    if (data) this.parse(data);
  }

  /**
   * The type byte comes first and decides what follows. NULL and UNDEFINED have nothing behind it:
   * they reach the last branch, where _requireType lets them pass and throws for unknown codes.
   */
  parse(data: SWFData): void {
    this.type = data.readUI8();
    if (this.type === STRING) this.string = data.readString();
    else if (this.type === FLOAT) this.number = data.readFLOAT();
    else if (this.type === REGISTER) this.register = data.readUI8();
    else if (this.type === BOOLEAN) this.boolean = data.readUI8() !== 0;
    else if (this.type === DOUBLE) this.number = readDouble(data);
    else if (this.type === INTEGER) this.integer = data.readUI32();
    else if (this.type === CONSTANT_8) this.constant = data.readUI8();
    else if (this.type === CONSTANT_16) this.constant = data.readUI16();
    else this._requireType();
  }

  /**
   * The type is written as it stands and does not adapt to the value: a constant index above 255
   * needs CONSTANT_16.
   */
  publish(data: SWFData): void {
    data.writeUI8(this.type);
    if (this.type === STRING) data.writeString(this.string ?? "");
    else if (this.type === FLOAT) data.writeFLOAT(this.number);
    else if (this.type === REGISTER) data.writeUI8(this.register);
    else if (this.type === BOOLEAN) data.writeUI8(this.boolean ? 1 : 0);
    else if (this.type === DOUBLE) writeDouble(data, this.number);
    else if (this.type === INTEGER) data.writeUI32(this.integer);
    else if (this.type === CONSTANT_8) data.writeUI8(this.constant);
    else if (this.type === CONSTANT_16) data.writeUI16(this.constant);
    else this._requireType();
  }

  clone(): SWFActionValue {
    // An unknown type is refused before anything is copied. The fields declared here hold plain
    // values, so a shallow copy is enough.
    this._requireType();
    return Object.assign(new SWFActionValue(), this);
  }

  override toString(): string {
    const { type } = this;
    if (type === NULL || type === UNDEFINED || TYPE_NAMES[type] === undefined) {
      return ActionValueType.toString(type);
    }
    return `${this._text()} (${TYPE_NAMES[type]})`;
  }

  toBytecodeString(constants: readonly string[]): string {
    const { type } = this;
    if (TYPE_NAMES[type] === undefined) return "UNKNOWN";
    if (type === NULL || type === UNDEFINED) return TYPE_NAMES[type];
    if (type === STRING) return `"${this._text()}"`;
    if (type === REGISTER) return `$${this.register}`;
    if (type === CONSTANT_8 || type === CONSTANT_16) {
      // The index is looked up in the pool in force at this point; if that has no entry 7, the
      // text is "constant 7".
      const constant = constants[this.constant];
      return constant === undefined ? `constant ${this.constant}` : `"${simpleEscape(constant)}"`;
    }
    const text = this._text();
    // A whole number gets ".0", so that a double of 3 prints as 3.0 and differs from the integer
    // 3.
    return (type === FLOAT || type === DOUBLE) && !text.includes(".") ? `${text}.0` : text;
  }

  /**
   * Not meant for NULL and UNDEFINED, which the callers handle first; the last line would print
   * their constant index.
   */
  private _text(): string {
    const { type } = this;
    if (type === STRING) return simpleEscape(this.string ?? "");
    if (type === FLOAT || type === DOUBLE) return String(this.number);
    if (type === REGISTER) return String(this.register);
    if (type === BOOLEAN) return String(this.boolean);
    return String(type === INTEGER ? this.integer : this.constant);
  }

  private _requireType(): void {
    if (TYPE_NAMES[this.type] !== undefined) return;
    throw new Error(`Unknown ActionValueType: ${this.type}`);
  }
}

export class ActionPush extends Action {
  values: SWFActionValue[] = [];

  static {
    registerAction(ActionPush, 0x96, 4, "Push");
  }

  override parse(data: SWFData): void {
    // No count is stored, so the record's length is what ends the list; a length of 0 gives no
    // values.
    const end = data.position + this._length;
    while (data.position < end) this.values.push(new SWFActionValue(data));
    // A value can start before the end and run past it. The error makes readAction drop this
    // action and keep the bytes as an ActionUnknown.
    if (data.position > end) throw new Error("The last value to push reaches beyond its action.");
  }

  override publish(data: SWFData): void {
    const body = new SWFData();
    for (const value of this.values) value.publish(body);
    this.write(data, body);
  }

  override clone(): Action {
    const copy = new ActionPush(this._code, this._length, this._pos);
    copy.values = this.values.map((value) => value.clone());
    return copy;
  }

  override toString(): string {
    return `[ActionPush] ${this.values.join(", ")}`;
  }

  override toBytecode(indent: uint, { cpool }: ActionExecutionContext): string {
    const lines = this.values.map((value) => `push ${value.toBytecodeString(cpool)}`);
    return this.toBytecodeLabel(indent) + lines.join(`\n${" ".repeat(indent + 2)}`);
  }
}

export class ActionConstantPool extends Action {
  constants: string[] = [];

  static {
    registerAction(ActionConstantPool, 0x88, 5, "ConstantPool");
  }

  override parse(data: SWFData): void {
    this.constants = Array.from({ length: data.readUI16() }, () => data.readString());
  }

  override publish(data: SWFData): void {
    const body = new SWFData();
    body.writeUI16(requireCount(this.constants.length, "constants"));
    for (const constant of this.constants) body.writeString(constant);
    this.write(data, body);
  }

  override clone(): Action {
    const copy = new ActionConstantPool(this._code, this._length, this._pos);
    copy.constants = [...this.constants];
    return copy;
  }

  override toString(indent: uint = 0): string {
    return `[ActionConstantPool] Values: ${this.constants.length}${this._lines(indent)}`;
  }

  /** The constants hold for the actions that follow. */
  override toBytecode(indent: uint, { cpool }: ActionExecutionContext): string {
    // The array is emptied in place because later actions reach it through the context; a new
    // array would stay local. Constants of an earlier pool are thus replaced, not added to.
    cpool.length = 0;
    for (const constant of this.constants) cpool.push(constant);
    return `${this.toBytecodeLabel(indent)}constantPool${this._lines(indent)}`;
  }

  /**
   * The number before each constant is the index by which pushes refer to it.
   */
  private _lines(indent: uint): string {
    const start = `\n${" ".repeat(indent + 4)}`;
    return this.constants.map((text, i) => `${start}${i}: ${simpleEscape(text)}`).join("");
  }
}

/** A parameter that its function finds in a register. */
export class SWFRegisterParam extends AS3Object {
  register: uint = 0;
  name: string | null = null;

  static {
    register(SWFRegisterParam, "zovir.__native.format.swf.data::SWFRegisterParam", { plain: true });
  }

  constructor(data: SWFData | null = null) {
    super();
    if (data) this.parse(data);
  }

  /**
   * Nothing here tells how many parameters follow, so the caller must know the count; the register
   * comes before the name.
   */
  parse(data: SWFData): void {
    this.register = data.readUI8();
    this.name = data.readString();
  }

  publish(data: SWFData): void {
    data.writeUI8(this.register);
    data.writeString(this.name ?? "");
  }

  override toString(): string {
    return `$${this.register}:${this.name}`;
  }
}
