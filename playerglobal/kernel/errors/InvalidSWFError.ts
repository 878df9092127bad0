/*
 * Defines an error that filters its message through `as` and leaves the number to `Error`.
 */
import { as } from "../typeTests";
import { Error, registerError } from "./Error";

export class InvalidSWFError extends Error {
  static {
    registerError(this, "zovir.errors::InvalidSWFError");
  }

  constructor(message: unknown = "", id: unknown = 0) {
    super(as(message, String), id);
  }
}
