import type { uint } from "../kernel/numbers";
import { register } from "../kernel/register";

/** Bits of the flags that a listing is called with. */
export const LISTS_TIMELINE = 1;
export const LISTS_BYTECODE = 2;

/** What the listings of all tags have in common. */
export class Tag {
  static {
    register(Tag, "zovir.__native.format.swf.tags::Tag", { plain: true });
  }

  /** The beginning of every tag's line. */
  static toStringCommon(type: uint, name: string, indent: uint = 0): string {
    return `${" ".repeat(indent)}[${String(type).padStart(2, "0")}:${name}] `;
  }
}

/** A list under its heading, each item on a line of its own; nothing for an empty list. */
export function listText(heading: string, items: readonly unknown[], indent: uint): string {
  return items.length === 0 ? "" : headedList(heading, items, indent);
}

/** The same with the heading also over an empty list. */
export function headedList(heading: string, items: readonly unknown[], indent: uint): string {
  const start = `\n${" ".repeat(indent + 4)}`;
  const lines = items.map((item, index) => `${start}[${index}] ${item}`);
  return `\n${" ".repeat(indent + 2)}${heading}:${lines.join("")}`;
}
