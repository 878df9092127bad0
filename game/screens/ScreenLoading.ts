import { Bitmap, BitmapData, Shape } from "zovir/display";
import { Event } from "zovir/events";
import { ColorTransform, Matrix } from "zovir/geom";
import { register } from "zovir/model";
import { BaseScreen } from "../framework/BaseScreen";
import { AREA, Cor } from "../framework/Cor";

const DOTS = 3;
const SIZE = 9;
const GAP = 34;
/** In frames: one jump of a dot, and how much later the next one jumps. */
const JUMP = 24;
const LATER = 5;
const COLOURS = [0xf58220, 0x8dc63f, 0x29abe2];

const DIMMED = new ColorTransform(0.5, 0.5, 0.5);

/**
 * Shown while the drawings of a level are on their way: three dots that jump, one after the other,
 * over a picture of the screen before.
 */
export class ScreenLoading extends BaseScreen {
  private readonly _before: BitmapData | null;
  private readonly _dots = new Shape();
  private _frame = 0;

  static {
    register(ScreenLoading, "VurArev.Screens::ScreenLoading");
  }

  constructor(before: BaseScreen | null) {
    super();
    this._before = before && this._picture(before);
    this.addChild(this._dots);
  }

  /** Screens go on beyond the game's area, as far as the window does. */
  private _picture(screen: BaseScreen): BitmapData {
    const { gamepadScale: scale, gameWidth, gameHeight, deltaX1: x, deltaY1: y } = Cor;
    const picture = new BitmapData(
      Math.ceil(gameWidth * scale),
      Math.ceil(gameHeight * scale),
      true,
      0,
    );
    picture.draw(screen, new Matrix(scale, 0, 0, scale, x * scale, y * scale), DIMMED);
    this.addChildExt(this, new Bitmap(picture, "auto", true), -x, -y, 1 / scale);
    return picture;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onFrame, on);
    if (!on) this._before?.dispose();
  }

  onFrame(): void {
    this._frame++;
    const { graphics } = this._dots;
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
