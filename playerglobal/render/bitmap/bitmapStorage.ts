import { WContext3DTextureFormat } from "../../gpu/constants";
import type { WTexture } from "../../gpu/textures/WTexture";
import { Error } from "../../kernel/errors/Error";
import type { BitmapData } from "./BitmapData";
import { fillTextureFromElement, fillTextureFromFile } from "./bitmapSources";

/*
 * Where the pixels of a bitmap are. At most one of its two copies is ahead: `_dirtyPixels` says that
 * the texture is, `_modifiedPixels` that the pixel copy is.
 */

export function createTexture(bitmap: BitmapData, noCache: boolean): WTexture {
  const device = bitmap._ctx!.context();
  const { _textureWidth: width, _textureHeight: height } = bitmap;
  const { BGRA } = WContext3DTextureFormat;
  const fresh = noCache || bitmap._element !== null || bitmap._paint !== null;
  let texture = fresh ? null : device.popTextureFromCache(width, height, BGRA, false, 0);
  // Smoothing at the edges reads what lies beside the bitmap, too.
  if (texture && !fillsTexture(bitmap)) texture.clear();
  texture ??= device.createTexture(width, height, BGRA, false, 0);
  texture.__parent = bitmap;
  texture.__transparent = bitmap._transparent;
  bitmap._texture = texture;
  bitmap.__textureCreated();
  if (bitmap._element) fillTextureFromElement(bitmap, texture);
  else if (bitmap._encoded) fillTextureFromFile(bitmap, texture);
  else bitmap._paint?.(texture);
  if (!fresh) texture.init();
  return texture;
}

/** Whether the upload that is due covers the whole texture. */
function fillsTexture(bitmap: BitmapData): boolean {
  const { _width, _height, _textureWidth, _textureHeight, _encoded, _modifiedPixels } = bitmap;
  return (
    _width === _textureWidth && _height === _textureHeight && (_encoded !== null || _modifiedPixels)
  );
}

/** Brings the texture up to the pixel copy. */
export function refreshTexture(bitmap: BitmapData, texture: WTexture): void {
  const { _width, _height, _pixels } = bitmap;
  if (bitmap._modifiedPixels && _pixels) {
    texture.fragmentUploadFromTypedArray(_pixels, 0, 0, _width, _height);
    bitmap._modifiedPixels = false;
  }
  bitmap._dirtyTexture = false;
  bitmap.__raiseVersion();
}

/**
 * Brings the pixel copy up to the texture. Throws when the GPU gives nothing back: a later change
 * would replace the picture by a blank one.
 */
export function readBack(bitmap: BitmapData): void {
  if (bitmap._modifiedPixels) {
    throw new Error("Conflict: texture and pixels async modified.");
  }
  const ctx = bitmap._ctx!;
  bitmap._readingBack = true;
  ctx.saveAndReset();
  try {
    ctx.setRenderToBitmapData(bitmap).updatePixelsAtBitmapData(bitmap);
  } finally {
    ctx.restore();
    bitmap._readingBack = false;
  }
  if (bitmap._dirtyPixels) throw new Error("The pixels of the bitmap could not be read back.");
}

export function disposeTexture(bitmap: BitmapData): void {
  const { _texture: texture, _ctx: ctx } = bitmap;
  if (texture === null) return;
  bitmap._texture = null;
  texture.__parent = null;
  if (!ctx?.context().__textureCache.pushTexture(texture)) texture.dispose();
}
