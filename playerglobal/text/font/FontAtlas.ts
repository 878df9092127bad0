import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { getNextPowerOfTwo } from "../../kernel/utils/getNextPowerOfTwo";
import type { DynamicAtlasEntry } from "../../render/atlas/DynamicAtlasEntry";
import { DynamicAtlasFixedScheme } from "../../render/atlas/DynamicAtlasFixedScheme";
import { SystemBitmapData } from "../../render/bitmap/SystemBitmapData";
import { frameClock } from "../../render/frameClock";

/** Frames after which a picture that nothing showed counts as unused. */
const KEPT_FRAMES = 60;

/** A page for pictures of glyphs: of four sizes, or for a single large one. */
export class FontAtlas extends DynamicAtlasFixedScheme {
  static readonly _DEFAULT_FONT_ATLAS_WH = 512;
  static readonly _DEFAULT_FONT_ATLAS_SCHEME_WH = 2;
  static readonly _DEFAULT_FONT_ATLAS_SCHEME: readonly int[] = [2, 4, 8, 16];
  static readonly _DEFAULT_FONT_ATLAS_MAX_ENTRY_WH = 128;

  /** The one place of a page for a large picture. */
  private _only: DynamicAtlasEntry | null = null;

  static {
    register(FontAtlas, "zovir.__native.text::FontAtlas", { plain: true });
  }

  /** `side` is the larger side of the picture for which the page is made. */
  constructor(index: int, side: number) {
    const isLarge = side >= FontAtlas._DEFAULT_FONT_ATLAS_MAX_ENTRY_WH;
    super(
      index,
      isLarge ? getNextPowerOfTwo(side) : FontAtlas._DEFAULT_FONT_ATLAS_WH,
      isLarge ? 1 : FontAtlas._DEFAULT_FONT_ATLAS_SCHEME_WH,
      isLarge ? [1] : FontAtlas._DEFAULT_FONT_ATLAS_SCHEME,
    );
  }

  /** The pixels are in the texture alone. */
  override initBitmapData(): void {
    const { CPP_BUFFER } = SystemBitmapData;
    this._sysBitmapData = new SystemBitmapData(CPP_BUFFER, this._wh, this._wh, true, 0);
  }

  uploadFragment(address: number, width: number, height: number, entry: DynamicAtlasEntry): void {
    if (entry._id === 0 && this._maxFragmentWH === this._wh) this._only = entry;
    const texture = this._sysBitmapData.__getTexture();
    const size = 4 * width * height;
    texture?.fragmentUploadFromCPPMemory(address, size, entry._posX, entry._posY, width, height);
    this._sysBitmapData._version++;
  }

  /** Whether this is a page for one large picture that has not been drawn for a while. */
  isIdle(): boolean {
    return this._only !== null && this._only._frame + KEPT_FRAMES <= frameClock.frame;
  }

  override dispose(): void {
    this._only?.clear();
    super.dispose();
  }
}
