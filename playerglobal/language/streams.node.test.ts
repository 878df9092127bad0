/*
 * Checks that the object streams each serve one direction while a byte array serves both, and that
 * an input without data still checks its arguments.
 */
import { expect, test } from "vitest";
import { is } from "../kernel/typeTests";
import { ByteArray } from "./ByteArray";
import { IDataInput } from "./IDataInput";
import { IDataOutput } from "./IDataOutput";
import { ObjectInput } from "./ObjectInput";
import { ObjectOutput } from "./ObjectOutput";

test("the empty streams are streams of one direction, and check what they are given", () => {
  const input = new ObjectInput();
  const types = [input, new ObjectOutput(), new ByteArray()].map((stream) => [
    is(stream, IDataInput),
    is(stream, IDataOutput),
  ]);
  expect(types).toEqual([
    [true, false],
    [false, true],
    [true, true],
  ]);
  // The assignment raises no error, yet the value is not kept.
  input.endian = "littleEndian";
  expect(input.endian).toBeNull();
  // Null is accepted here, whereas an object of another class is refused.
  input.readBytes(null);
  expect(() => input.readBytes({} as ByteArray)).toThrow(
    expect.objectContaining({ errorID: 1034 }),
  );
});
