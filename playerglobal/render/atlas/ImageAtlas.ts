import { Matrix } from "../../display/geometry/Matrix";
import { Rectangle } from "../../display/geometry/Rectangle";
import { trace } from "../../kernel/log";
import { BlendMode } from "../../swf/consts/BlendMode";
import type { BitmapData } from "../bitmap/BitmapData";
import type { WGLRender2D } from "../WGLRender2D";
import type { DynamicAtlasEntry } from "./DynamicAtlasEntry";
import { DynamicAtlasFloatScheme } from "./DynamicAtlasFloatScheme";

/** Copies of an image's edge pixels around it, so that smoothing finds no neighbour. */
export const BORDER = 3;
const DEFAULT_TEXTURE_SIDE = 4096;
/** A page starts as a small square, then gets as wide as this, then longer by strips. */
const FIRST_SIDE = 1024;
const WIDTH = 2048;
/** As a share of the page's length. */
const STRIP = 0.1;
/** A page that could be smaller gets the room that what is shown needs, and this share more … */
const SPARE = 0.1;
/** … where that leaves at most this share of it: to move all images takes time. */
const WORTH = 0.92;
const STEP = 128;
const FRAMES_BETWEEN_TIDYING = 72;
/**
 * In pixels: a page so large no longer gets strips. What the last drawing did not need makes room, and
 * the rest is packed anew, so that it takes this share of the page.
 */
const AMPLE = 3 * 1024 ** 2;
const PACKED = 0.8;
/** Largest fragment of a page, as a share of the side that it may reach. */
const FRAGMENT_SHARE = 768 / 4096;

const imageMatrix = new Matrix();
const quadMatrix = new Matrix();
const moved = new Rectangle();

/** Holds copies of small images in one large texture, so that one batch can draw many of them. */
export class ImageAtlas {
  readonly pages: DynamicAtlasFloatScheme[] = [];
  /** Of the page; 0 before there is one. */
  width = 0;
  height = 0;
  private _tidied = 0;
  /** Frame of the last drawing. */
  private _drawn = 0;

  constructor(private readonly _render: WGLRender2D) {}

  /** Copies a bitmap into a page; answers whether it lies there now. */
  add(bitmap: BitmapData, undeletable: boolean): boolean {
    // The refresh of a texture counts as a new version, so it comes first.
    if (!this._fits(bitmap) || bitmap.__getTexture() === null) return false;
    const entry = this._findPlace(bitmap);
    if (entry === null) return false;
    bitmap._atlasEntry = entry;
    bitmap._versionInAtlas = bitmap._version;
    if (undeletable) entry._undel = true;
    this._copyIntoPage(bitmap, entry);
    entry._dirty = true;
    if (bitmap._paint !== null) bitmap.__disposeTexture();
    return true;
  }

  private _copyIntoPage(bitmap: BitmapData, entry: DynamicAtlasEntry): void {
    const ctx = this._render.__ctx;
    const { _width: width, _height: height } = bitmap;
    ctx.saveAndReset().setRenderToBitmapData(this.pages[entry._aIndex]._sysBitmapData);
    ctx.blendMode(BlendMode.DISABLED);
    ctx.translate(entry._posX, entry._posY);
    imageMatrix.__setTo(width, 0, 0, height, BORDER, BORDER);
    quadMatrix.__setTo(width + 2 * BORDER, 0, 0, height + 2 * BORDER, 0, 0);
    ctx.drawClamp(bitmap, false, false, imageMatrix, quadMatrix);
    ctx.restore();
  }

  private _fits(bitmap: BitmapData): boolean {
    const side = Math.max(bitmap._width, bitmap._height) + 2 * BORDER;
    return side <= this._largestPage() * FRAGMENT_SHARE;
  }

  private _findPlace(bitmap: BitmapData): DynamicAtlasEntry | null {
    const width = bitmap._width + 2 * BORDER;
    const height = bitmap._height + 2 * BORDER;
    const { _uid: owner, _atlasEntry: previous } = bitmap;
    const page = this.pages[0] ?? this._createPage();
    let entry = page.selectPos(width, height, owner, previous);
    if (entry === null && page._wh * page._height >= AMPLE) {
      this._makeRoom(page, width * height);
      entry = page.selectPos(width, height, owner, null);
    }
    while (entry === null && Math.min(page._wh, page._height) < this._largestPage()) {
      this._growPage(page, height);
      entry = page.selectPos(width, height, owner, null);
    }
    return entry;
  }

  private _largestPage(): number {
    const largest = this._render.__wctx3D.maxTextureWidth || DEFAULT_TEXTURE_SIDE;
    return largest > DEFAULT_TEXTURE_SIDE ? largest / 2 : largest;
  }

  private _createPage(): DynamicAtlasFloatScheme {
    const largest = this._largestPage();
    const side = Math.min(FIRST_SIDE, largest);
    const fragment = largest * FRAGMENT_SHARE;
    trace(`[Render] atlasWH: ${side}, at most ${largest}, fragmetMaxWH: ${fragment}, level: 3`);
    const page = new DynamicAtlasFloatScheme(0, side, fragment);
    this.pages.push(page);
    this._measurePage(page);
    return page;
  }

  private _measurePage(page: DynamicAtlasFloatScheme): void {
    this.width = page._wh;
    this.height = page._height;
  }

  private _makeRoom(page: DynamicAtlasFloatScheme, pixels: number): void {
    const { _wh: width, _height: height } = page;
    const needed = page.takeBack(this._drawn) + pixels;
    const rows = Math.max(upToStep(needed / (PACKED * width)), height);
    if (rows <= this._largestPage()) this._repack(page, width, rows);
  }

  /** By a part that has room for an image of that height. */
  private _growPage(page: DynamicAtlasFloatScheme, height: number): void {
    // What is pending has its places in the old page.
    this._render.drawBatch();
    const old = page._sysBitmapData;
    const rows = this._largestPage() - page._height;
    if (page._wh < WIDTH || rows === 0) page.grow(page._wh, 0);
    else page.grow(0, Math.min(upToStep(Math.max(STRIP * page._height, height)), rows));
    this._replacePage(page, old, () => {
      this._render.drawSingleImage(old, false, false, false, null, false, false);
    });
  }

  /** After a drawing, when all that shows was just used: gives up what a former scene has needed. */
  tidy(): void {
    const page = this.pages[0];
    this._drawn = this._render.__frameNumber;
    if (!page || this._drawn - this._tidied < FRAMES_BETWEEN_TIDYING) return;
    this._tidied = this._drawn;
    if (Math.max(page._wh, page._height) <= FIRST_SIDE) return;
    const [width, height] = this._sizeFor((1 + SPARE) * page.takeBack());
    if (width * height > WORTH * page._wh * page._height) return;
    this._repack(page, width, height);
  }

  private _repack(page: DynamicAtlasFloatScheme, width: number, height: number): void {
    this._render.drawBatch();
    const old = page._sysBitmapData;
    const moves = page.pack(width, height);
    if (moves === null) return;
    this._replacePage(page, old, () => {
      for (const { entry, fromX, fromY, width, height } of moves) {
        this._render.__ctx.setTransform(1, 0, 0, 1, entry._posX, entry._posY);
        moved.__setTo(fromX, fromY, width, height);
        this._render.drawSingleImage(old, false, false, false, moved, false, false);
      }
    });
  }

  private _sizeFor(pixels: number): [width: number, height: number] {
    if (pixels <= FIRST_SIDE ** 2) return [FIRST_SIDE, FIRST_SIDE];
    const largest = this._largestPage();
    const width = pixels > WIDTH * largest ? largest : Math.min(WIDTH, largest);
    return [width, upToStep(pixels / width)];
  }

  private _replacePage(page: DynamicAtlasFloatScheme, old: BitmapData, copy: () => void): void {
    const ctx = this._render.__ctx;
    ctx.saveAndReset().setRenderToBitmapData(page._sysBitmapData);
    ctx.blendMode(BlendMode.DISABLED);
    copy();
    ctx.restore();
    old.dispose();
    this._measurePage(page);
  }
}

const upToStep = (length: number): number => Math.ceil(length / STEP) * STEP;
