/*
 * Keeps the class known to programs that name it, while its own members hand their name to fail
 * instead of doing work. Creating a context checks the id first and then fails too.
 */
import { EventDispatcher } from "../../events/EventDispatcher";
import { Error } from "../../kernel/errors/Error";
import { ArgumentError } from "../../kernel/errors/topLevel";
import { register } from "../../kernel/register";
import { fail } from "../../language/rare/stubs";

/**
 * Stands for native code beside the program, which a page cannot load.
 *
 * [Event(name="status", type="zovir.events.StatusEvent")]
 */
export class ExtensionContext extends EventDispatcher {
  static {
    register(ExtensionContext, "zovir.external::ExtensionContext");
  }

  static createExtensionContext(
    extensionID: string | null,
    _contextType: string | null,
  ): ExtensionContext {
    // A null id is reported as an ArgumentError with code 2004 before fail is reached. An empty
    // string passes, since just the type is tested.
    if (typeof extensionID !== "string") Error.throwError(ArgumentError, 2004, "extensionID");
    return fail("createExtensionContext");
  }

  static getExtensionDirectory(_extensionID: string): object {
    return fail("getExtensionDirectory");
  }

  get actionScriptData(): unknown {
    return fail("actionScriptData");
  }
  set actionScriptData(_value: unknown) {
    fail("actionScriptData");
  }

  call(_functionName: string, ..._args: readonly unknown[]): unknown {
    return fail("call");
  }

  dispose(): void {
    fail("dispose");
  }
}
