import { ASM } from "../../kernel/native/ASM";
import { ASMMemOwner } from "../../kernel/native/ASMMemOwner";
import type { DynamicAtlasEntry } from "../../render/atlas/DynamicAtlasEntry";
import { FontAtlas } from "./FontAtlas";
import type { FontGlyph } from "./FontGlyph";
import { FontGlyphRenderQueue } from "./FontGlyphRenderQueue";
import type { FontGlyphRenderTask } from "./FontGlyphRenderTask";
import { FontGlyphScale } from "./FontGlyphScale";
import type { FontInstance } from "./FontInstance";

/*
 * The pictures of glyphs. Whoever will draw asks for them ahead, so that those of a frame are made
 * together; what nobody asked for is made when it is drawn.
 */

/** A picture's place names its page by the position in this list. */
export const atlases: FontAtlas[] = [];
export const renderQueue = new FontGlyphRenderQueue();

/** Pixels on their way from the font to a page. */
let buffer = 0;
let bufferSize = 0;

/** Marks a picture as needed in this frame, and orders it if there is none. */
export function predrawGlyph(font: FontInstance, glyph: FontGlyph, scale: FontGlyphScale): void {
  if (scale._state === FontGlyphScale._STATE_IN_ATLAS) {
    if (scale._aEntry!.verify(scale)) {
      scale._aEntry!.refresh(scale);
      return;
    }
    scale._state = FontGlyphScale._STATE_NEW;
  }
  if (scale._state !== FontGlyphScale._STATE_NEW) return;
  renderQueue.pushTask(font, glyph, scale);
  scale._state = FontGlyphScale._STATE_IN_RENDER_QUEUE;
}

/** Whether the picture can be drawn. Makes it if nobody has ordered it. */
export function isAtHand(font: FontInstance, glyph: FontGlyph, scale: FontGlyphScale): boolean {
  if (!scale.isReady()) {
    predrawGlyph(font, glyph, scale);
    renderGlyphs();
    if (!scale.isReady()) return false;
  }
  scale._aEntry!.refresh(scale);
  return true;
}

/** Makes all pictures that were ordered. */
export function renderGlyphs(): void {
  for (let task = renderQueue.popTask(); task !== null; task = renderQueue.popTask()) {
    renderGlyph(task);
  }
}

/** A picture that cannot be made is ordered again with its next use. */
function renderGlyph(task: FontGlyphRenderTask): void {
  const { _fontInstance: font, _fontGlyph: glyph, _fontGlyphScale: scale } = task;
  scale._state = FontGlyphScale._STATE_NEW;
  if (font._cppFont === null) return;
  ensureBuffer(font.bufferSizeOf(scale));
  const pixels = font.renderGlyphToCppBuffer(buffer, glyph, scale);
  const entry = findPlace(scale);
  scale._aEntry = entry;
  atlases[entry._aIndex].uploadFragment(pixels, scale._width, scale._height, entry);
  scale._state = FontGlyphScale._STATE_IN_ATLAS;
}

function findPlace(scale: FontGlyphScale): DynamicAtlasEntry {
  const side = Math.max(scale._width, scale._height);
  for (const atlas of atlases) {
    const entry = atlas.selectPos(side, side, scale, null);
    if (entry !== null) return entry;
  }
  return createAtlas(side).selectPos(side, side, scale, null)!;
}

/** A large page takes the place of one that has fallen out of use. */
function createAtlas(side: number): FontAtlas {
  const idle = atlases.findIndex((each) => each.isIdle());
  const index = idle < 0 ? atlases.length : idle;
  if (idle >= 0) atlases[idle].dispose();
  atlases[index] = new FontAtlas(index, side);
  return atlases[index];
}

/** Grows the buffer to a number of bytes. */
function ensureBuffer(size: number): void {
  if (bufferSize >= size) return;
  if (buffer !== 0) ASM.freeBuffer(buffer);
  buffer = 0;
  bufferSize = 0;
  buffer = ASM.getBuffer(size, ASMMemOwner.OWNER_FONT);
  bufferSize = size;
}

/** Gives all pages up; the fonts must forget their pictures, too. */
export function disposeAtlases(): void {
  while (renderQueue.popTask() !== null);
  for (const atlas of atlases) atlas.dispose();
  atlases.length = 0;
}
