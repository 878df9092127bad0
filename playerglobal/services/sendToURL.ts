import { registerFunctions } from "../kernel/register";
import type { URLRequest } from "./URLRequest";
import { URLStream } from "./URLStream";

/** Sends a request; nobody learns what became of it. */
export function sendToURL(request: URLRequest): void {
  try {
    new URLStream().load(request);
  } catch {
    // A request without an address is not sent.
  }
}

registerFunctions("zovir.net", { sendToURL });
