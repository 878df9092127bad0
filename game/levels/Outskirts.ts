import { Bitmap, BitmapData, Sprite } from "zovir/display";
import { Matrix } from "zovir/geom";
import { AREA, Cor } from "../framework/Cor";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { Scene } from "./paintLevel";

/** Towards the page's edges it gets darker, so that nobody takes the country around for the level. */
const SHADE = {
  colour: 0x1a1040,
  steps: 64,
  above: 0.15,
  below: 0.4,
  beside: 0.35,
  /** On narrower strips it is weaker. */
  room: 100,
} as const;
/** So far beside the level one still sees who leaves it, or comes. */
const SIGHT = 50;
/** What reaches this height hangs from above, but for those that are drawn up to their tops. */
const TOP = 2;
const WHOLE = ["gate", "giant_wheel", "fruits"];
/** Of a chain; ropes look the same everywhere. */
const LINK = 13;

/** What makes the country around a level; the scene itself reaches as far as any page. */
export class Outskirts extends Sprite {
  private _pictures: Bitmap[] = [];
  private readonly _gone = new Set<PhysicsMovie>();

  constructor() {
    super();
    this.mouseEnabled = false;
    this.mouseChildren = false;
  }

  /** To the page, once the elements are there. */
  fit(scene: Scene, elements: readonly PhysicsMovie[]): void {
    this.close();
    const { deltaX1: beside, deltaY1: above } = Cor;
    const { width, height } = AREA;
    const { steps } = SHADE;
    if (beside > 1) {
      this._darken(SHADE.beside, new Matrix(-beside / steps, 0, 0, height));
      this._darken(SHADE.beside, new Matrix(beside / steps, 0, 0, height, width));
    }
    if (above > 1) {
      this._hangRopes(scene, elements);
      this._darken(SHADE.above, new Matrix(0, -above / steps, width, 0));
      this._darken(SHADE.below, new Matrix(0, above / steps, width, 0, 0, height));
    }
  }

  close(): void {
    for (const picture of this._pictures) {
      picture.parent?.removeChild(picture);
      picture.bitmapData?.dispose();
    }
    this._pictures = [];
  }

  /** Who leaves the level at its sides goes out of sight. */
  fade(elements: readonly PhysicsMovie[]): void {
    for (const element of elements) {
      const away = Math.max(-element.x, element.x - AREA.width, 0) / SIGHT;
      if (away > 0) this._gone.add(element);
      else if (!this._gone.delete(element)) continue;
      element.alpha = Math.max(0, 1 - away);
    }
  }

  private _darken(most: number, place: Matrix): void {
    const room = Math.hypot(place.a, place.b) * SHADE.steps;
    this._show(outwards(), this, place).alpha = most * Math.min(1, room / SHADE.room);
  }

  /** Ropes and falls come from above the page, however high it is. */
  private _hangRopes({ scenery, elements: layer }: Scene, elements: readonly PhysicsMovie[]): void {
    const fineness = Cor.gamepadScale * devicePixelRatio;
    const [width, height] = [Math.ceil(AREA.width * fineness), Math.ceil(LINK * fineness)];
    const piece = new BitmapData(width, height, true, 0);
    const place = new Matrix(width / AREA.width, 0, 0, height / LINK, 0, (-TOP * height) / LINK);
    const whole = elements.filter(({ visible, classS }) => visible && WHOLE.includes(classS));
    for (const one of whole) one.visible = false;
    for (const part of [scenery, layer]) piece.draw(part, place);
    for (const one of whole) one.visible = true;
    for (let y = TOP - LINK; y > -Cor.deltaY1 - LINK; y -= LINK) {
      // A little higher than its place, or one would see the seams.
      const back = new Matrix(AREA.width / width, 0, 0, (LINK + 1) / height, 0, y);
      this._show(piece, scenery, back);
    }
  }

  private _show(pixels: BitmapData, layer: Sprite, place: Matrix): Bitmap {
    const picture = new Bitmap(pixels, "auto", true);
    picture.transform.matrix = place;
    this._pictures.push(picture);
    layer.addChildAt(picture, 0);
    return picture;
  }
}

/** One row, from clear to dark. A drawing of the shade would take as much memory as the whole page. */
function outwards(): BitmapData {
  const { colour, steps } = SHADE;
  const row = new BitmapData(steps, 1, true, 0);
  for (let x = 0; x < steps; x++) {
    const alpha = Math.round(255 * (x / (steps - 1)) ** 2);
    row.setPixel32(x, 0, ((alpha << 24) | colour) >>> 0);
  }
  return row;
}
