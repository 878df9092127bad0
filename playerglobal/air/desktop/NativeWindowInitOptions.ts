/*
 * Types the settings that the NativeWindow constructor reads, while storing none of them itself.
 */
import { AS3Object } from "../../kernel/AS3Object";
import { register } from "../../kernel/register";
import { answer } from "../../language/rare/stubs";
import type { NativeWindow } from "./NativeWindow";

/** Keeps nothing; a host that has windows derives a class which does. */
export class NativeWindowInitOptions extends AS3Object {
  /**
   * `declare` creates no field on the instance, so nothing there can hide what answer() sets up on
   * the prototype or what a derived class defines.
   */
  declare systemChrome?: string;
  declare transparent?: boolean;
  declare type?: string;
  declare minimizable?: boolean;
  declare maximizable?: boolean;
  declare resizable?: boolean;
  declare owner?: NativeWindow | null;
  declare renderMode?: string;

  static {
    register(NativeWindowInitOptions, "zovir.display::NativeWindowInitOptions");
    answer(NativeWindowInitOptions.prototype, {
      drops: "systemChrome transparent type minimizable maximizable resizable owner renderMode",
    });
  }
}
