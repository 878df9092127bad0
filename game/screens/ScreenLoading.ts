import { Event } from "zovir/events";
import { register } from "zovir/model";
import { BaseScreen } from "../framework/BaseScreen";
import { AREA } from "../framework/Cor";

const DOTS = 3;
const SIZE = 9;
const GAP = 34;
/** In frames: one jump of a dot, and how much later the next one jumps. */
const JUMP = 24;
const LATER = 5;
const COLOURS = [0xf58220, 0x8dc63f, 0x29abe2];

/** Shown while the drawings of a level are on their way: three dots that jump, one after the other. */
export class ScreenLoading extends BaseScreen {
  private _frame = 0;

  static {
    register(ScreenLoading, "VurArev.Screens::ScreenLoading");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onFrame, on);
  }

  onFrame(): void {
    this._frame++;
    const { graphics } = this;
    graphics.clear();
    for (let i = 0; i < DOTS; i++) {
      const time = ((this._frame - i * LATER) % (JUMP * 1.5)) / JUMP;
      const height = time > 0 && time < 1 ? Math.sin(time * Math.PI) * 40 : 0;
      graphics.beginFill(COLOURS[i]);
      graphics.drawCircle(AREA.width / 2 + (i - 1) * GAP, AREA.height / 2 - height, SIZE);
      graphics.endFill();
    }
  }
}
