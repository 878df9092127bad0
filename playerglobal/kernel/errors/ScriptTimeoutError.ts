/*
 * Defines an error built from a message alone, which `as` filters before `Error` gets it.
 */
import { as } from "../typeTests";
import { Error, registerError } from "./Error";

export class ScriptTimeoutError extends Error {
  static {
    registerError(this, "zovir.errors::ScriptTimeoutError");
  }

  constructor(message: unknown = "") {
    super(as(message, String));
  }
}
