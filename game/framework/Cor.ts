import { Rectangle } from "zovir/geom";
import { register } from "zovir/model";

/** The area that is always in view, in units of the game. */
export const AREA = { width: 650, height: 500 } as const;

/** Where the game's area lies on the stage; `Main` keeps it up to date. */
export class Cor {
  /** Stage pixels a unit. */
  static gamepadScale = 1;
  /** The area's corner on the stage. */
  static deltaX = 0;
  static deltaY = 0;
  /** The whole stage, and what of it lies beside the area, in units of the game. */
  static gameWidth: number = AREA.width;
  static gameHeight: number = AREA.height;
  static deltaX1 = 0;
  static deltaY1 = 0;

  static {
    register(Cor, "Cor");
  }

  static fit(stageWidth: number, stageHeight: number, scale: number): void {
    Cor.gamepadScale = scale;
    Cor.deltaX = (stageWidth - AREA.width * scale) / 2;
    Cor.deltaY = (stageHeight - AREA.height * scale) / 2;
    Cor.gameWidth = stageWidth / scale;
    Cor.gameHeight = stageHeight / scale;
    Cor.deltaX1 = (Cor.gameWidth - AREA.width) / 2;
    Cor.deltaY1 = (Cor.gameHeight - AREA.height) / 2;
  }

  /** All of it that is seen, in units of the game. */
  static get page(): Rectangle {
    return new Rectangle(-Cor.deltaX1, -Cor.deltaY1, Cor.gameWidth, Cor.gameHeight);
  }

  /** From the game to the stage. */
  static corX(x: number): number {
    return x * Cor.gamepadScale + Cor.deltaX;
  }
  static corY(y: number): number {
    return y * Cor.gamepadScale + Cor.deltaY;
  }
  /** From the stage to the game. */
  static corX_(x: number): number {
    return (x - Cor.deltaX) / Cor.gamepadScale;
  }
  static corY_(y: number): number {
    return (y - Cor.deltaY) / Cor.gamepadScale;
  }
}
