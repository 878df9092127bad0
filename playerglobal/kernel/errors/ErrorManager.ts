/*
 * Wraps the `throw` of three top-level error classes in static methods. They return `never`, so
 * TypeScript treats what follows a call as unreachable.
 */
import { register } from "../register";
import { ArgumentError, RangeError, TypeError } from "./topLevel";

/** Throws the errors that runtime classes report most. */
export class ErrorManager {
  static {
    register(this, "zovir.__native.errors::ErrorManager");
  }

  static typeError(message: string, id: number): never {
    throw new TypeError(message, id);
  }

  static argumentError(message: string, id: number): never {
    throw new ArgumentError(message, id);
  }

  static rangeError(message: string, id: number): never {
    throw new RangeError(message, id);
  }
}
