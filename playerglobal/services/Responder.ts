import { AS3Object } from "../kernel/AS3Object";
import { register } from "../kernel/register";
import type { Method } from "../kernel/types";

/** Takes the callbacks of a connection's call, which never answers. */
export class Responder extends AS3Object {
  static {
    register(Responder, "zovir.net::Responder");
  }

  constructor(_result: Method, _status: Method | null = null) {
    super();
  }
}
