/*
 * Converts values to and from AMF0, where a marker byte precedes the content. Objects and arrays
 * recurse through the member helpers, whose lists are names with values, closed by an empty name
 * and an end marker. No table of earlier objects is kept, so a shared object is written in full
 * wherever it occurs.
 */
import { Error } from "../../kernel/errors/Error";
import { Amf3Reader } from "./Amf3Reader";
import type { AmfInput } from "./AmfInput";
import type { AmfOutput } from "./AmfOutput";
import { Amf0 } from "./markers";
import { dynamicNames, storeMember } from "./members";

export function writeAmf0(output: AmfOutput, value: unknown): void {
  if (typeof value === "number") {
    output.byte(Amf0.NUMBER);
    output.double(value);
  } else if (typeof value === "string") {
    output.byte(Amf0.STRING);
    output.text0(value);
  } else if (typeof value === "boolean") {
    output.byte(Amf0.BOOLEAN);
    output.byte(value ? 1 : 0);
  } else if (value === null) {
    output.byte(Amf0.NULL);
  } else if (typeof value === "object") {
    writeMembers(output, value);
  } else {
    // Functions have no encoding.
    output.byte(Amf0.UNDEFINED);
  }
}

function writeMembers(output: AmfOutput, value: object): void {
  if (Array.isArray(value)) {
    output.byte(Amf0.ECMA_ARRAY);
    // The elements follow as members named by their index, so holes cost nothing, and the length
    // preserves holes at the end.
    output.uint32(value.length);
  } else {
    output.byte(Amf0.OBJECT);
  }
  for (const name of dynamicNames(value)) {
    // The empty name ends the object, so a member of that name cannot be kept.
    if (name === "") continue;
    output.text0(name);
    writeAmf0(output, (value as Record<string, unknown>)[name]);
  }
  output.text0("");
  output.byte(Amf0.OBJECT_END);
}

export function readAmf0(input: AmfInput): unknown {
  const marker = input.byte();
  switch (marker) {
    case Amf0.NUMBER:
      return input.double();
    case Amf0.BOOLEAN:
      return input.byte() !== 0;
    case Amf0.STRING:
      // The argument is evaluated first, which moves the input past the two length bytes to the
      // text.
      return input.text(input.uint16());
    case Amf0.NULL:
      return null;
    case Amf0.UNDEFINED:
      return undefined;
    case Amf0.OBJECT:
      return readMembers(input, {});
    case Amf0.ECMA_ARRAY:
      return readEcmaArray(input);
    case Amf0.STRICT_ARRAY:
      return readStrictArray(input);
    case Amf0.AVMCORE:
      // A new reader starts with empty reference lists but shares the input, so reading goes on
      // right after the AMF3 value.
      return new Amf3Reader(input).read();
    default:
      throw new Error(`AMF0 Unknown marker ${marker}`);
  }
}

function readEcmaArray(input: AmfInput): unknown[] {
  const length = input.uint32();
  const array: unknown[] = readMembers(input, []);
  if (length > array.length) {
    // Set as a length, what the data claim would take memory for every element.
    array[length - 1] = undefined;
    // Leaves a hole but keeps the length: with a claimed length of 5 and elements 0 and 1, the
    // array has length 5 and two elements.
    delete array[length - 1];
  }
  return array;
}

function readStrictArray(input: AmfInput): unknown[] {
  const array: unknown[] = [];
  // The array grows only as elements are read, so a count beyond the data ends in an EOFError
  // rather than a large allocation.
  for (let left = input.uint32(); left > 0; left--) array.push(readAmf0(input));
  return array;
}

function readMembers<T extends object>(input: AmfInput, target: T): T {
  for (let name = input.text(input.uint16()); name !== ""; name = input.text(input.uint16())) {
    storeMember(target, name, readAmf0(input));
  }
  if (input.byte() !== Amf0.OBJECT_END) throw new Error("AMF0 End marker is not found");
  return target;
}
