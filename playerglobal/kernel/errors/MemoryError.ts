/*
 * Defines an error without a number parameter; only the message reaches `Error`.
 */
import { as } from "../typeTests";
import { Error, registerError } from "./Error";

export class MemoryError extends Error {
  static {
    registerError(this, "zovir.errors::MemoryError");
  }

  constructor(message: unknown = "") {
    super(as(message, String));
  }
}
