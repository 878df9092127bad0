import { register } from "zovir/model";
import { CharacterOther } from "../creatures/CharacterOther";
import { play, playLoop } from "../sound/play";
import { PhysicsSwitcher } from "./PhysicsSwitcher";

/** In seconds after the rope breaks. */
const BIRDS = 4;
const BLOCK = 0.3;

/** Hangs on a rope over a creature's head. */
export class RopeStone extends PhysicsSwitcher {
  override classGeneral = PhysicsSwitcher;
  /** The name of the creature on which it falls. */
  killChar = "0";
  override objInfoParams: string[] = [...this.objInfoParams, "killChar"];

  static {
    register(RopeStone, "VurArev::RopeStone");
  }

  override changeSwitcherState(): void {
    const wasOn = this.switcherOn;
    super.changeSwitcherState();
    if (!wasOn && this.switcherOn) this.fall();
  }

  private fall(): void {
    play("rope_break", this.x);
    const isBird = this.classS === "t6_rope_stone";
    const victim = this.physWorld.getPairById(this, this.killChar);
    if (victim instanceof CharacterOther) {
      // The creature may walk to and fro: now it is under the stone.
      victim.setPos({ x: this.x, y: victim.y });
      victim.die(this);
      victim.showAnimation("killed_rope_stone");
      play(`hit_smal delay=${isBird ? 0.6 : 0.15}`, victim.x);
    } else this.report(`falls on nobody called "${this.killChar}"`);
    if (isBird) {
      const birds = playLoop(true, null, "bird_loop", 250);
      this.funcLater(() => playLoop(false, birds, "bird_loop"), BIRDS, []);
    } else {
      const block = this.physWorld.getPairById(null, "block_n5");
      if (block) this.funcLater(() => block.contactMySwitch(true, null), BLOCK, []);
    }
  }
}
