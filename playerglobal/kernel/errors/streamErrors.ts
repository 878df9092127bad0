import { register } from "../register";
import { Error } from "./Error";

/** A read asked for more than the data holds. */
export class EOFError extends Error {
  static {
    this.prototype.name = "EOFError";
    register(this, "zovir.errors::EOFError");
  }

  constructor(message: unknown = "") {
    super(message);
  }
}

export class IOError extends Error {
  static {
    this.prototype.name = "IOError";
    register(this, "zovir.errors::IOError");
  }
}
