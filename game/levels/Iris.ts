import { Bitmap, BitmapData, Shape, Sprite } from "zovir/display";
import { Event } from "zovir/events";
import { Cor } from "../framework/Cor";
import { Tweener } from "../framework/Tweener";
import type { CharacterHero } from "../heroes/CharacterHero";

const DARK = 0x241238;
/** In pixels: the dark with a hole in it, and how much of it the hole takes. */
const SIZE = 256;
const HOLE = 0.46;
/** How large it is at first, beyond the page, and around who is looked at. */
const [OPEN, CLOSED] = [12, 0.85];
/** In pixels: who has caught him is larger. */
const OVER = 20;
/** In seconds: first one sees all of it. */
const [DELAY, CLOSING] = [1.2, 0.5];
/** Beyond every page, in pixels of the level. */
const FAR = 3000;

/** As in old cartoons, the picture closes around somebody. */
export class Iris extends Sprite {
  private readonly _pixels = [drawHole(), new BitmapData(1, 1, false, DARK)] as const;

  constructor(private readonly _who: CharacterHero) {
    super();
    this.mouseEnabled = false;
    this.mouseChildren = false;
    this._add(this._pixels[0], -SIZE / 2, -SIZE / 2, SIZE, SIZE);
    const side = FAR - SIZE / 2;
    // A little over the hole's edges, or one would see the seams.
    this._add(this._pixels[1], -FAR, -FAR, 2 * FAR, side + 1);
    this._add(this._pixels[1], -FAR, SIZE / 2 - 1, 2 * FAR, side);
    this._add(this._pixels[1], -FAR, -SIZE / 2, side + 1, SIZE);
    this._add(this._pixels[1], SIZE / 2 - 1, -SIZE / 2, side, SIZE);
    this.scaleX = OPEN;
    this.scaleY = OPEN;
    const closed = { scaleX: CLOSED, scaleY: CLOSED };
    Tweener.add<Iris>(this, { ...closed, time: CLOSING, delay: DELAY });
    this._follow();
    this.addEventListener(Event.ENTER_FRAME, () => this._follow());
    this.addEventListener(Event.REMOVED_FROM_STAGE, () => this._dispose());
  }

  /** Who rises as an angel stays in the picture. */
  private _follow(): void {
    const { left, right, top, bottom } = Cor.page;
    const half = (CLOSED * SIZE) / 2;
    this.x = Math.min(Math.max(this._who.x, left + half), right - half);
    this.y = Math.min(Math.max(this._who.y - OVER, top + half), bottom - half);
  }

  private _add(pixels: BitmapData, ...[x, y, width, height]: number[]): void {
    const part = new Bitmap(pixels, "auto", true);
    part.x = x;
    part.y = y;
    part.width = width;
    part.height = height;
    this.addChild(part);
  }

  private _dispose(): void {
    Tweener.remove(this);
    for (const pixels of this._pixels) pixels.dispose();
  }
}

function drawHole(): BitmapData {
  const dark = new Shape();
  dark.graphics.beginFill(DARK);
  dark.graphics.drawRect(0, 0, SIZE, SIZE);
  dark.graphics.drawCircle(SIZE / 2, SIZE / 2, SIZE * HOLE);
  dark.graphics.endFill();
  const pixels = new BitmapData(SIZE, SIZE, true, 0);
  pixels.draw(dark);
  return pixels;
}
