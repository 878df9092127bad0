import { Bitmap, BitmapData, type DisplayObject, Shape, Sprite } from "zovir/display";
import { Matrix, Rectangle } from "zovir/geom";
import { AREA, Cor } from "./Cor";

/** From the level's top down to the end of its ground: no page is higher. */
const DEPTH = 1100;
/** Far away it is dark, so that nobody takes the country around for a part of the level. */
const SHADE = { colour: 0x1a1040, above: 0.15, below: 0.45, beside: 0.35 } as const;
/** So far the surroundings reach under the level and beyond the page, or a line would show there. */
const UNDER = 3;

interface Side {
  readonly edge: Bitmap;
  readonly place: () => Rectangle;
  /** Away from the level. */
  readonly direction: number;
  readonly shade: number;
}

/** What lies around the game's area, under everything: the edges of the level go on outwards. */
class Surroundings extends Sprite {
  private _sides: Side[] = [];
  private _paintGround: (depth: number) => Sprite = () => new Sprite();
  private _ground: Sprite | null = null;
  private readonly _shades = new Shape();

  fit(): void {
    const { gamepadScale: scale, deltaX, deltaY, deltaY1 } = Cor;
    this.scaleX = scale;
    this.scaleY = scale;
    this.x = deltaX;
    this.y = deltaY;
    this._shades.graphics.clear();
    for (const side of this._sides) this._fitSide(side);
    // Rounding alone makes no page higher.
    const isHigher = deltaY1 > 1;
    if (isHigher) this._addGround();
    if (this._ground) this._ground.visible = isHigher;
  }

  private _fitSide({ edge, place, direction, shade }: Side): void {
    const { x, y, width, height } = place();
    Object.assign(edge, { x, y, width, height });
    const { graphics } = this._shades;
    const gradient = new Matrix();
    gradient.createGradientBox(width, height, direction, x, y);
    const { colour } = SHADE;
    graphics.beginGradientFill("linear", [colour, colour], [0, shade], [0, 255], gradient);
    graphics.drawRect(x, y, width, height);
    graphics.endFill();
  }

  /** Only pages that are higher than the level need it. */
  private _addGround(): void {
    if (this._ground || this._sides.length === 0) return;
    this._ground = this._paintGround(DEPTH);
    this.addChildAt(this._ground, this._sides.length);
  }

  /** The level as it is now; its ground is painted down to a depth. */
  showLevel(level: DisplayObject, paintGround: (depth: number) => Sprite): void {
    this.hideLevel();
    this._paintGround = paintGround;
    this._sides = sidesOf(level);
    for (const { edge } of this._sides) this.addChild(edge);
    this.addChild(this._shades);
    this.fit();
  }

  /** The menu and the map go on beyond the area themselves. */
  hideLevel(): void {
    for (const { edge } of this._sides) {
      this.removeChild(edge);
      edge.bitmapData?.dispose();
    }
    this._sides = [];
    if (this._ground) this.removeChild(this._ground);
    this._ground = null;
    this._shades.graphics.clear();
  }
}

function sidesOf(level: DisplayObject): Side[] {
  const { width, height } = AREA;
  const { above, below, beside } = SHADE;
  return [
    {
      edge: cut(level, new Rectangle(0, 1, width, 1)),
      place: () => new Rectangle(0, -Cor.deltaY1, width, Cor.deltaY1 + UNDER),
      direction: -Math.PI / 2,
      shade: above,
    },
    {
      edge: cut(level, new Rectangle(0, height - 2, width, 1)),
      place: () => new Rectangle(0, height - UNDER, width, Cor.deltaY1 + UNDER),
      direction: Math.PI / 2,
      shade: below,
    },
    {
      edge: cut(level, new Rectangle(1, 0, 1, height)),
      place: () => new Rectangle(-Cor.deltaX1 - UNDER, 0, Cor.deltaX1 + 2 * UNDER, height),
      direction: Math.PI,
      shade: beside,
    },
    {
      edge: cut(level, new Rectangle(width - 2, 0, 1, height)),
      place: () => new Rectangle(width - UNDER, 0, Cor.deltaX1 + 2 * UNDER, height),
      direction: 0,
      shade: beside,
    },
  ];
}

function cut(level: DisplayObject, { x, y, width, height }: Rectangle): Bitmap {
  const edge = new BitmapData(width, height, false, 0);
  edge.draw(level, new Matrix(1, 0, 0, 1, -x, -y));
  return new Bitmap(edge, "auto", true);
}

export const surroundings = new Surroundings();
