/*
 * Checks the text form of database errors, and the classes, numbers and messages of other errors,
 * whether constructed directly, thrown through helpers or converted by `e2e`.
 */
import { expect, test } from "vitest";
import { e2e } from "../thrown";
import { is } from "../typeTests";
import { EOFError } from "./EOFError";
import { Error } from "./Error";
import { ErrorManager } from "./ErrorManager";
import { IOError } from "./IOError";
import { PermissionError } from "./PermissionError";
import { SQLError } from "./SQLError";
import { ArgumentError, VerifyError } from "./topLevel";

test("a database error tells its detail number only when it has one", () => {
  const plain = new SQLError("open");
  // With only an operation given, the detail number stays at -1, the mark for none, so the text
  // below ends after the operation.
  expect(plain).toMatchObject({ details: "", detailID: -1, detailArguments: [], errorID: 0 });
  expect(String(plain)).toBe("SQLError: '', details:'', operation:'open'");
  expect(String(new SQLError("open", "d", "m", 3, 7))).toBe(
    "SQLError: 'm', details:'d', operation:'open', detailID:'7'",
  );
});

test("classes, numbers and texts", () => {
  // Error numbers lose their fraction: 2.9 becomes 2.
  expect(new IOError("x", 2.9).errorID).toBe(2);
  expect(is(new EOFError(), Error)).toBe(true);
  expect(is(new EOFError(), IOError)).toBe(false);
  expect(String(new PermissionError("x"))).toBe("PermissionError: 'x'");
  expect(() => ErrorManager.rangeError("far", 2006)).toThrow(
    expect.objectContaining({ name: "RangeError", message: "far", errorID: 2006 }),
  );
  // The message is looked up by number, and "cursor" is filled into it.
  expect(() => Error.throwError(ArgumentError, 2008, "cursor")).toThrow(
    "Parameter cursor must be one of the accepted values.",
  );
  // A plain record is enough for `e2e`, which picks the class by its `name`.
  expect(e2e({ name: "VerifyError", message: "m" })).toBeInstanceOf(VerifyError);
});
