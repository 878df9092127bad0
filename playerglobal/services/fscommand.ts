import { AS3Object } from "../kernel/AS3Object";
import { register, registerFunctions } from "../kernel/register";

export class FSCommand extends AS3Object {
  static {
    register(FSCommand, "zovir.system::FSCommand");
  }
}

/** There is no host program to take commands. */
export function fscommand(_command: string, _args = ""): void {}

registerFunctions("zovir.system", { fscommand });
