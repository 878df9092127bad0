/*
 * Sets six children, discs and bitmaps by turns, circling the middle of a 650 by 500 background.
 * One frame counter drives both their places on the ring and their own rotation.
 */
import { Event } from "zovir/events";
import { Bitmap } from "../../playerglobal/display/Bitmap";
import { Shape } from "../../playerglobal/display/Shape";
import { Sprite } from "../../playerglobal/display/Sprite";
import { register } from "../../playerglobal/kernel/register";
import { BitmapData } from "../../playerglobal/render/BitmapData";

const COLORS = [0xc02040, 0x20a040, 0x2040c0, 0xc0a020, 0x8030a0, 0x20a0a0];
const RADIUS = 150;

/** Shapes and pictures in motion, until the game takes the stage. */
export class Main extends Sprite {
  private _time!: number;

  static {
    Main.prototype._time = 0;
    register(Main, "Main");
  }

  constructor() {
    super();
    this.graphics.beginFill(0xe8f0f8);
    this.graphics.drawRect(0, 0, 650, 500);
    this.graphics.endFill();
    for (const [i, color] of COLORS.entries()) {
      this.addChild(i % 2 === 0 ? disc(color) : picture(color));
    }
    this.addEventListener(Event.ENTER_FRAME, this.move);
    // Places the children at once; until the first frame event they would all lie at 0, 0.
    this.move();
  }

  move(): void {
    this._time++;
    for (let i = 0; i < this.numChildren; i++) {
      // Spreads the children evenly, 60 degrees apart for six. A full round takes about 151
      // frames, a child's own turn 180. The background is drawn on this sprite itself, so it is
      // not counted as a child.
      const angle = this._time / 24 + (i * 2 * Math.PI) / this.numChildren;
      const child = this.getChildAt(i);
      child.x = 325 + RADIUS * Math.cos(angle);
      child.y = 250 + RADIUS * Math.sin(angle);
      child.rotation = this._time * 2;
    }
  }
}

function disc(color: number): Shape {
  const shape = new Shape();
  shape.graphics.lineStyle(4, 0x303030);
  shape.graphics.beginFill(color);
  shape.graphics.drawCircle(0, 0, 40);
  shape.graphics.endFill();
  // A spoke from the centre, without which the turning of a plain disc could not be seen.
  shape.graphics.moveTo(0, 0);
  shape.graphics.lineTo(40, 0);
  return shape;
}

function picture(color: number): Bitmap {
  const data = new BitmapData(60, 60, false, color);
  // The white diagonal shows the rotation. A bitmap has its origin in its top left corner, so it
  // swings about that corner, not its middle.
  for (let i = 0; i < 60; i++) data.setPixel(i, i, 0xffffff);
  return new Bitmap(data, "auto", true);
}
