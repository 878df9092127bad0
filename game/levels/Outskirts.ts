import { Bitmap, BitmapData, type DisplayObject, Sprite } from "zovir/display";
import { Matrix, Rectangle } from "zovir/geom";
import { Tip } from "../elements/Tip";
import { AREA, Cor } from "../framework/Cor";
import type { Bounds } from "../physics/engine/World";
import { SCALE } from "../physics/GameSettings";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import { create } from "../symbols/create";
import { fitClips, type Scene } from "./paintLevel";

const bounds: Bounds = { left: 0, top: 0, right: 0, bottom: 0 };

/** Towards the page's edges it gets darker, so that nobody takes the country around for the level. */
const SHADE = {
  colour: 0x1a1040,
  steps: 64,
  above: 0.15,
  below: 0.4,
  beside: 0.35,
  /** On narrower strips the shade is weaker. */
  room: 100,
  /** So far the shade goes on beyond the edge: the level may tremble. */
  spare: 4,
} as const;
/** So far beside the level its background is drawn. From there on it comes back mirrored. */
const DRAWN = 270;
/** Beside the level: of a tree that stands there, one would see less than its bark. */
const SLIVER = 15;
/** Boulders say where the level ends: so far beside it is their middle, and so deep they lie. */
const BOULDERS = { beside: 46, sunk: 5 };
/** In pixels: thinner ground floats if it does not reach so far down, and under less air nobody walks. */
const GROUND = { thick: 50, deep: 495, air: 60 };
/** So far beside the level one still sees who leaves it, or comes. */
const SIGHT = 50;
/** What reaches this height hangs from above, but for those that are drawn up to their tops. */
const TOP = 2;
const WHOLE = ["gate", "giant_wheel", "fruits", "water_n"];
/** Of a chain; ropes look the same everywhere. */
const LINK = 13;

/** A rope that goes on above the level, and follows what hangs on it. */
interface Rope {
  readonly holds: DisplayObject;
  /** From one to the other. */
  readonly x: number;
  readonly y: number;
  readonly up: Sprite;
}

/** What makes the country around a level; the scene itself reaches as far as most pages. */
export class Outskirts extends Sprite {
  private _added: DisplayObject[] = [];
  private _pixels: BitmapData[] = [];
  private _ropes: Rope[] = [];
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
    const { spare } = SHADE;
    const tree = scene.front.getChildByName("tree");
    if (tree) tree.visible = beside > SLIVER;
    if (beside > DRAWN) this._widen(scene, beside - DRAWN);
    if (beside > SLIVER) this._markEnds(scene, elements);
    if (beside > 1) {
      const length = (beside + spare) / SHADE.steps;
      const tall = height + 2 * spare;
      this._darken(SHADE.beside, new Matrix(-length, 0, 0, tall, 0, -spare));
      this._darken(SHADE.beside, new Matrix(length, 0, 0, tall, width, -spare));
    }
    if (above > 1) {
      this._hangRopes(scene, elements);
      const length = (above + spare) / SHADE.steps;
      const wide = width + 2 * spare;
      this._darken(SHADE.above, new Matrix(0, -length, wide, 0, -spare, 0));
      this._darken(SHADE.below, new Matrix(0, length, wide, 0, -spare, height));
    }
  }

  close(): void {
    for (const one of this._added) one.parent?.removeChild(one);
    for (const pixels of this._pixels) pixels.dispose();
    this._added = [];
    this._pixels = [];
    this._ropes = [];
  }

  /** Who leaves the level at its sides goes out of sight, and ropes move with what hangs on them. */
  follow(elements: readonly PhysicsMovie[]): void {
    for (const element of elements) {
      const away = Math.max(-element.x, element.x - AREA.width, 0) / SIGHT;
      if (away > 0) this._gone.add(element);
      else if (!this._gone.delete(element)) continue;
      element.alpha = Math.max(0, 1 - away);
    }
    for (const { holds, x, y, up } of this._ropes) {
      up.visible = holds.visible && holds.parent !== null;
      up.x = holds.x - x;
      up.y = (holds.y - y) % LINK;
    }
  }

  private _widen({ background }: Scene, more: number): void {
    const { width, height } = AREA;
    for (const edge of [-DRAWN, width + DRAWN]) {
      const mirrored = create("level_fon_clip");
      mirrored.gotoAndStop(background.currentFrame);
      mirrored.scaleX = -1;
      mirrored.x = 2 * edge;
      const wing = new Sprite();
      wing.addChild(mirrored);
      // The strip laps over the background's edge: no seam may show.
      const left = edge < 0 ? edge - more - SHADE.spare : edge - 1;
      const top = -SHADE.spare;
      wing.scrollRect = new Rectangle(left, top, more + SHADE.spare + 1, height + 2 * SHADE.spare);
      wing.x = left;
      wing.y = top;
      const { parent } = background;
      parent?.addChildAt(wing, parent.getChildIndex(background) + 1);
      this._added.push(wing);
    }
  }

  /** Puts boulders at the level's ends: the ground goes on there, but no way does. */
  private _markEnds({ scenery, front }: Scene, elements: readonly PhysicsMovie[]): void {
    const tree = front.getChildByName("tree");
    for (const side of [-1, 1]) {
      const edge = side < 0 ? 0 : AREA.width;
      if (tree && Math.abs(tree.x - edge) < 2 * BOULDERS.beside) continue;
      for (const top of groundAt(edge, elements)) {
        const boulders = create("level_boulders");
        boulders.x = edge + side * BOULDERS.beside;
        boulders.y = top + BOULDERS.sunk;
        boulders.scaleX = side;
        scenery.addChildAt(boulders, 0);
        this._added.push(boulders);
      }
    }
  }

  private _darken(most: number, place: Matrix): void {
    const room = Math.hypot(place.a, place.b) * SHADE.steps;
    const shade = this._picture(this._keep(outwards()), place);
    shade.alpha = most * Math.min(1, room / SHADE.room);
    this.addChildAt(shade, 0);
    this._added.push(shade);
  }

  /** Ropes come from above the page, however high it is. */
  private _hangRopes({ scenery }: Scene, elements: readonly PhysicsMovie[]): void {
    const things = Array.from({ length: scenery.numChildren }, (_, i) => scenery.getChildAt(i));
    for (const one of elements) fitClips(one);
    for (const one of [...things, ...elements]) {
      const isWhole = one instanceof PhysicsMovie && WHOLE.includes(one.classS);
      if (!one.visible || isWhole || one instanceof Tip || one.getBounds(scenery).y >= TOP)
        continue;
      const up = this._ropeOf(one, scenery);
      scenery.addChildAt(up, 0);
      this._added.push(up);
      this._ropes.push({ holds: one, x: one.x, y: one.y, up });
    }
  }

  /** The uppermost piece that the level shows, again and again. */
  private _ropeOf(one: DisplayObject, scenery: Sprite): Sprite {
    const fineness = Cor.gamepadScale * devicePixelRatio;
    const bounds = one.getBounds(scenery);
    const left = Math.max(0, Math.floor(bounds.x) - 1);
    const room = Math.max(1, Math.min(AREA.width, Math.ceil(bounds.right) + 1) - left);
    const [width, height] = [Math.ceil(room * fineness), Math.ceil(LINK * fineness)];
    const piece = this._keep(new BitmapData(width, height, true, 0));
    const place = one.transform.matrix!.clone();
    place.translate(-left, -TOP);
    place.scale(width / room, height / LINK);
    piece.draw(one, place);
    const up = new Sprite();
    for (let y = TOP - LINK; y > -Cor.deltaY1 - 2 * LINK; y -= LINK) {
      // A little higher than its place, or one would see the seams.
      const back = new Matrix(room / width, 0, 0, (LINK + 1) / height, left, y);
      up.addChildAt(this._picture(piece, back), 0);
    }
    return up;
  }

  private _keep(pixels: BitmapData): BitmapData {
    this._pixels.push(pixels);
    return pixels;
  }

  private _picture(pixels: BitmapData, place: Matrix): Bitmap {
    const picture = new Bitmap(pixels, "auto", true);
    picture.transform.matrix = place;
    return picture;
  }
}

/** How high one walks at the level's edge, on each floor. */
function groundAt(edge: number, elements: readonly PhysicsMovie[]): number[] {
  const blocks = elements
    .filter(({ classS, rotation }) => classS === "aBlock" && rotation === 0)
    .flatMap(({ myShapes }) => myShapes.map((shape) => ({ ...shape.bounds(bounds) })))
    .filter(({ left, right }) => left * SCALE <= edge + 1 && right * SCALE >= edge - 1)
    .map(({ top, bottom }) => ({ top: top * SCALE, bottom: bottom * SCALE }));
  const isFree = (top: number): boolean =>
    !blocks.some((one) => one.top < top && one.bottom > top - GROUND.air);
  return blocks
    .filter(({ top, bottom }) => bottom - top >= GROUND.thick || bottom >= GROUND.deep)
    .filter(({ top }) => isFree(top))
    .map(({ top }) => top);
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
