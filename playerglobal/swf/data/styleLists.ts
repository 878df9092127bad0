/*
 * Reads, writes and prints the lists of fill and line styles, each with its count in front when
 * stored. Readers and writer go through readCount and writeCount, so both sides must be given the
 * same level.
 */
import type { SWFData } from "../SWFData";
import type { SWFFillStyle } from "./SWFFillStyle";
import type { SWFLineStyle } from "./SWFLineStyle";

/** Stands for a longer count that follows, from level 2 on. */
const LONG_COUNT = 0xff;

export function readFillStyles(data: SWFData, level: number): SWFFillStyle[] {
  const styles: SWFFillStyle[] = [];
  for (let left = readCount(data, level); left > 0; left--) styles.push(data.readFILLSTYLE(level));
  return styles;
}

export function readLineStyles(data: SWFData, level: number): SWFLineStyle[] {
  const styles: SWFLineStyle[] = [];
  for (let left = readCount(data, level); left > 0; left--) {
    // From level 4 on, lines have the layout of LINESTYLE2.
    styles.push(level >= 4 ? data.readLINESTYLE2(level) : data.readLINESTYLE(level));
  }
  return styles;
}

export function writeStyles(
  data: SWFData,
  styles: readonly (SWFFillStyle | SWFLineStyle)[],
  level: number,
): void {
  writeCount(data, styles.length, level);
  for (const style of styles) style.publish(data, level);
}

/** One line a style under a title; nothing for an empty list. */
export function styleListText(title: string, styles: readonly object[], indent: number): string {
  if (styles.length === 0) return "";
  const start = `\n${" ".repeat(indent + 2)}`;
  // Numbers start at 1, as shape records use 0 for no style.
  const lines = styles.map((style, index) => `${start}[${index + 1}] ${style}`);
  return `\n${" ".repeat(indent)}${title}:${lines.join("")}`;
}

export function readCount(data: SWFData, level: number): number {
  const count = data.readUI8();
  // At level 1 there is no long form, so 0xff is a plain count of 255.
  return count === LONG_COUNT && level >= 2 ? data.readUI16() : count;
}

export function writeCount(data: SWFData, count: number, level: number): void {
  // 255 itself needs the long form, as its byte is the marker: from level 2 on it is written as ff
  // ff 00, while 254 takes one byte.
  if (level >= 2 && count >= LONG_COUNT) {
    data.writeUI8(LONG_COUNT);
    data.writeUI16(count);
  } else {
    data.writeUI8(count);
  }
}
