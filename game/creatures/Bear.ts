/*
 * When the state becomes killed, a soft hit sounds at once and the eating follows with a delay,
 * both at the bear's x.
 */
import { register } from "zovir/model";
import { play } from "../sound/play";
import { CharacterOther } from "./CharacterOther";

/** Falls asleep over his meal. */
export class Bear extends CharacterOther {
  override classGeneral = CharacterOther;

  static {
    register(Bear, "VurArev::Bear");
  }

  protected override statePostReaction(): void {
    super.statePostReaction();
    if (this.state !== CharacterOther._KILLED) return;
    play("hit_soft", this.x);
    play("tribe_eat delay=1.0", this.x);
  }
}
