import { type DisplayObject, Sprite } from "zovir/display";
import { register } from "zovir/model";

/** How the frame around the game is drawn. */
export interface FramePieces {
  readonly side: DisplayObject;
  readonly top: DisplayObject;
  readonly bottom: DisplayObject;
  /** Around the game, and around that. */
  readonly light: DisplayObject;
  readonly dark: DisplayObject;
  readonly logo: DisplayObject;
}

/** Width of the lines around the game. */
const LINE = 2;

/** Lies under everything else on the stage, around a game that does not fill it. */
export class ThemeBackground extends Sprite {
  static {
    register(ThemeBackground, "com.varnokware.ui.base::ThemeBackground");
  }

  constructor(private readonly _pieces: FramePieces) {
    super();
    // A press beside the game is one on the stage, and takes the focus from nobody.
    this.mouseEnabled = false;
    this.mouseChildren = false;
    const { side, top, bottom, dark, light, logo } = _pieces;
    for (const piece of [side, top, bottom, dark, light, logo]) this.addChild(piece);
  }

  /** For a game whose corner is at x, y, on a stage of the given size. */
  DrawBG(x: number, y: number, width: number, height: number): void {
    const { side, top, bottom, dark, light, logo } = this._pieces;
    const gameWidth = width - 2 * x;
    stretch(side, 0, 0, width, height);
    stretch(top, x, 0, gameWidth, y);
    stretch(bottom, x, height - y, gameWidth, y);
    stretch(dark, x - 2 * LINE, y - 2 * LINE, gameWidth + 4 * LINE, height - 2 * y + 4 * LINE);
    stretch(light, x - LINE, y - LINE, gameWidth + 2 * LINE, height - 2 * y + 2 * LINE);
    // The drawing's corner is its middle.
    logo.x = width / 2;
    logo.y = height - y / 2;
    logo.visible = logo.height < y;
  }
}

function stretch(piece: DisplayObject, x: number, y: number, width: number, height: number): void {
  piece.x = x;
  piece.y = y;
  piece.width = width;
  piece.height = height;
}
