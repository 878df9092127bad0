import { register } from "../kernel/register";

/** The first four are the web view's own numbers. */
export class KeyLocation {
  static readonly STANDARD = 0;
  static readonly LEFT = 1;
  static readonly RIGHT = 2;
  static readonly NUM_PAD = 3;
  static readonly D_PAD = 4;

  static {
    register(KeyLocation, "zovir.ui::KeyLocation");
  }
}
