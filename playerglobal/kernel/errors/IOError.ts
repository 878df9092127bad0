/*
 * Defines an error with message and number; a message that is a number becomes null.
 */
import { as } from "../typeTests";
import { Error, registerError } from "./Error";

export class IOError extends Error {
  static {
    registerError(this, "zovir.errors::IOError");
  }

  constructor(message: unknown = "", id: unknown = 0) {
    super(as(message, String), id);
  }
}
