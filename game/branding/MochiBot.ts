import { Sprite } from "zovir/display";
import { register } from "zovir/model";

/** An outside counter of plays that some editions call. It counts nothing, and sends nothing. */
export class MochiBot extends Sprite {
  static {
    register(MochiBot, "MochiBot");
  }

  static track(_clip: unknown, _id: string): null {
    return null;
  }
}
