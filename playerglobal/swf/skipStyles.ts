/*
 * Moves a reader past style records without building objects for them. Each skip has to consume
 * exactly the bytes of its record, since whatever follows is read from there. `level` is the
 * version of the shape tag and sets the size of colors and the kind of line styles.
 */
import { FOCAL_GRADIENT, fillKindOf } from "./data/fillTypes";
import { readCount } from "./data/styleLists";
import type { SWFData } from "./SWFData";

const MITER = 2;
const HAS_FILL = 8;

export function skipGradient(data: SWFData, level: number): void {
  data.bitsPending = 0;
  // Four bits of modes, then a four-bit count. Each record is a ratio byte and a color, so two
  // records at level 3 take 10 bytes.
  data.skipBits(4);
  data.skipBytes(data.readUB(4) * (level <= 2 ? 4 : 5));
}

export function skipFillStyle(data: SWFData, level: number): void {
  const type = data.readUI8();
  const kind = fillKindOf(type);
  if (kind === "solid") {
    data.skipBytes(level <= 2 ? 3 : 4);
  } else if (kind === "gradient") {
    data.skipMATRIX();
    if (type === FOCAL_GRADIENT) data.skipFOCALGRADIENT(level);
    else data.skipGRADIENT(level);
  } else {
    data.skipBytes(2);
    data.skipMATRIX();
  }
}

export function skipLineStyle2(data: SWFData, level: number): void {
  data.skipBytes(2);
  const flags = data.readUI8();
  data.skipBytes(1);
  // The join style sits in bits 4 and 5, and only a miter join is followed by a two-byte limit.
  if (((flags >> 4) & 3) === MITER) data.skipBytes(2);
  if (flags & HAS_FILL) data.skipFILLSTYLE(level);
  else data.skipRGBA();
}

/** The new styles of a style change, with the widths of their indexes. */
export function skipStyles(data: SWFData, level: number): void {
  for (let left = readCount(data, level); left > 0; left--) data.skipFILLSTYLE(level);
  for (let left = readCount(data, level); left > 0; left--) {
    if (level >= 4) data.skipLINESTYLE2(level);
    else data.skipLINESTYLE(level);
  }
  data.skipBytes(1);
}
