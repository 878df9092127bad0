import { Sprite } from "../../display/Sprite";
import { register } from "../../kernel/register";
import type { TimelinePlayer } from "./TimelinePlayer";
import { withTimeline } from "./withTimeline";

/** A clip of a SWF file of which only the first frame is shown. */
export class SpriteSymbol extends withTimeline(Sprite) {
  static {
    const fields = SpriteSymbol.prototype as { __player: TimelinePlayer | null };
    fields.__player = null;
    SpriteSymbol.prototype.__data = null;
    register(SpriteSymbol, "zovir.__native.format.swf.instance::Sprite");
  }

  constructor(...definitions: readonly unknown[]) {
    super();
    this.constructFromTag(...definitions);
  }

  override get __mostFrames(): number {
    return 1;
  }
}
