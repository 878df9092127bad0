import { Error } from "../kernel/errors/Error";
import { register } from "../kernel/register";

export class SharedObjectFlushStatus {
  static readonly FLUSHED = "flushed";
  static readonly PENDING = "pending";

  static {
    register(SharedObjectFlushStatus, "zovir.net::SharedObjectFlushStatus");
  }

  constructor() {
    throw new Error("Abstract class error");
  }
}
