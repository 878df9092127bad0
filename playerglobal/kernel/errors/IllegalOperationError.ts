/*
 * Defines an error whose message must be text, while its number goes on to `Error` unchanged.
 */
import { as } from "../typeTests";
import { Error, registerError } from "./Error";

export class IllegalOperationError extends Error {
  static {
    registerError(this, "zovir.errors::IllegalOperationError");
  }

  constructor(message: unknown = "", id: unknown = 0) {
    super(as(message, String), id);
  }
}
