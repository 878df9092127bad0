import { ModuleCPP } from "../../kernel/native/ModuleCPP";

/** A picture with several columns and rows to a pixel of the one that is made of it. */
interface FinePicture {
  readonly address: number;
  readonly width: number;
  readonly height: number;
  /** Where it lies in the coarse picture, in its own pixels. */
  readonly left: number;
  readonly top: number;
  readonly columns: number;
  readonly rows: number;
}

/** Into how many parts a pixel is cut for a shift by a part of it: halves or quarters. */
export function finenessOf(shift: number): number {
  if (shift === 0) return 1;
  return shift === 0.5 ? 2 : 4;
}

/** Writes white pixels with the mean coverage of their parts. Both pictures lie in the native heap. */
export function shrink(fine: FinePicture, target: number, width: number, height: number): void {
  const { left, top, columns, rows } = fine;
  const bytes = ModuleCPP.HEAPU8;
  const pixels = ModuleCPP.HEAPU32.subarray(target >>> 2, (target >>> 2) + width * height);
  pixels.fill(0);
  let from = fine.address;
  for (let y = 0; y < fine.height; y++) {
    const row = Math.floor((top + y) / rows) * width;
    for (let x = 0; x < fine.width; x++, from += 4) {
      pixels[row + Math.floor((left + x) / columns)] += bytes[from];
    }
  }
  const parts = columns * rows;
  for (let i = 0; i < pixels.length; i++) pixels[i] = Math.round(pixels[i] / parts) * 0x01010101;
}
