/*
 * Defines an error that hands `Error` its filtered message and no number.
 */
import { as } from "../typeTests";
import { Error, registerError } from "./Error";

export class StackOverflowError extends Error {
  static {
    registerError(this, "zovir.errors::StackOverflowError");
  }

  constructor(message: unknown = "") {
    super(as(message, String));
  }
}
