/*
 * Stores, reads, removes and clears byte values by name through the "secrets" service, and holds
 * no data itself. The methods that take a name check it before they call the service. What the
 * service returns is a number that goes to check, which lets 0 pass and throws for anything else.
 */
import { AS3Object } from "../../kernel/AS3Object";
import { Error } from "../../kernel/errors/Error";
import { IllegalOperationError } from "../../kernel/errors/IllegalOperationError";
import { IOError } from "../../kernel/errors/IOError";
import { MemoryError } from "../../kernel/errors/MemoryError";
import { ArgumentError } from "../../kernel/errors/topLevel";
import { register } from "../../kernel/register";
import { as, strict } from "../../kernel/typeTests";
import { ByteArray } from "../../language/ByteArray";
import { service } from "../services";

type ErrorClass = new (message: string) => Error;

/** What the store answers when something is wrong. */
const FAILURES: Readonly<Record<number, readonly [ErrorClass, string]>> = {
  1: [IOError, "EncryptedLocalStore database access error"],
  2: [IOError, "EncryptedLocalStore internal error"],
  3: [MemoryError, "EncryptedLocalStore is out of memory"],
  4: [IllegalOperationError, ""],
  5: [Error, "EncryptedLocalStore may not use publisher IDs passed in from ADL"],
  6: [IllegalOperationError, "An error was encountered while computing the application's digest."],
  7: [
    IllegalOperationError,
    "The EncryptedLocalStore item belongs to an app with a different digest.",
  ],
  8: [IOError, "EncryptedLocalStore is not supported on the current platform"],
  9: [IOError, "EncryptedLocalStore version mismatch"],
};

/**
 * Code 3 throws a MemoryError with the text of the table. A code without an entry, such as 12,
 * throws a plain Error with "general internal error".
 */
function check(code: number): void {
  if (code === 0) return;
  const [cls, message] = FAILURES[code] ?? [Error, "general internal error"];
  throw new cls(message);
}

/**
 * A value that is not a String becomes null and gives error 2007, while an empty name gives 2085.
 */
function requireName(value: unknown): string {
  const name = as(value, String);
  if (name === null) return Error.throwError(ArgumentError, 2007, "name");
  return name === "" ? Error.throwError(ArgumentError, 2085, "name") : name;
}

/** Keeps secrets of the program by name, as far as the desktop has a place for them. */
export class EncryptedLocalStore extends AS3Object {
  static readonly isSupported = undefined;

  static {
    register(EncryptedLocalStore, "zovir.data::EncryptedLocalStore");
  }

  static setItem(name: string, data: ByteArray | null, stronglyBound = false): void {
    // Data of a wrong type are refused before the name is looked at, but null data only after it:
    // setItem("", null) reports the name.
    const bytes = strict(data, ByteArray);
    const key = requireName(name);
    if (bytes === null) Error.throwError(ArgumentError, 2007, "data");
    check(service("secrets").set(key, bytes, Boolean(stronglyBound)));
  }

  /** Null for an item that is not there, or empty. */
  static getItem(name: string): ByteArray | null {
    const key = requireName(name);
    const bytes = new ByteArray();
    // The service fills the array it is given. The code has to be checked before the length is
    // read, or a failure would look like an item that is not there.
    check(service("secrets").get(key, bytes));
    return bytes.length > 0 ? bytes : null;
  }

  static removeItem(name: string): void {
    const key = requireName(name);
    check(service("secrets").remove(key));
  }

  static reset(): void {
    check(service("secrets").reset());
  }
}
