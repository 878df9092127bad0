import { EventDispatcher } from "../../events/EventDispatcher";
import { register } from "../../kernel/register";
import { answer } from "../../language/rare/stubs";

/** A page cannot wait for connections. */
export class ServerSocket extends EventDispatcher {
  static {
    register(ServerSocket, "zovir.net::ServerSocket");
    answer(ServerSocket, { reads: { isSupported: undefined } });
    answer(ServerSocket.prototype, {
      reads: { localAddress: undefined, localPort: undefined },
      lacks: "bind listen close listening bound",
    });
  }
}
