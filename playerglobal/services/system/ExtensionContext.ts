import { EventDispatcher } from "../../events/EventDispatcher";
import { Error } from "../../kernel/errors/Error";
import { ArgumentError } from "../../kernel/errors/topLevel";
import { register } from "../../kernel/register";
import { answer, fail } from "../../language/rare/stubs";

/**
 * Stands for native code beside the program, which a page cannot load.
 *
 * [Event(name="status", type="zovir.events.StatusEvent")]
 */
export class ExtensionContext extends EventDispatcher {
  static {
    register(ExtensionContext, "zovir.external::ExtensionContext");
    answer(ExtensionContext, { lacks: "getExtensionDirectory" });
    answer(ExtensionContext.prototype, { lacks: "call actionScriptData dispose" });
  }

  static createExtensionContext(extensionID: string | null, _contextType: string | null): never {
    if (typeof extensionID !== "string") Error.throwError(ArgumentError, 2004, "extensionID");
    return fail("createExtensionContext");
  }
}
