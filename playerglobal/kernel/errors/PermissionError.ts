/*
 * Defines an error with its own text form, which quotes the message and leaves out the number.
 */
import { as } from "../typeTests";
import { Error, registerError } from "./Error";

export class PermissionError extends Error {
  static {
    registerError(this, "zovir.errors::PermissionError", false);
  }

  constructor(message?: unknown, id?: unknown) {
    super(as(message, String), id);
  }

  override toString(): string {
    return `PermissionError: '${this.message}'`;
  }
}
