/*
 * Defines an error that takes a message alone; a number there becomes null.
 */
import { as } from "../typeTests";
import { Error, registerError } from "./Error";

export class EOFError extends Error {
  static {
    registerError(this, "zovir.errors::EOFError");
  }

  constructor(message: unknown = "") {
    super(as(message, String));
  }
}
