import type { BitmapFilter } from "../../../filters/BitmapFilter";
import { Error } from "../../../kernel/errors/Error";
import { logError } from "../../../kernel/log";
import type { uint } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import { decoders } from "../../decoders";
import type { SWFData } from "../../SWFData";
import { ColorUtils } from "../../utils/ColorUtils";
import { IFilter } from "./IFilter";

const missingFilters = new Set<string>();

/** The parameters of a filter as the file holds them, with the filter that a placed object gets. */
export class Filter implements IFilter {
  readonly id: uint;
  filter: BitmapFilter | null = null;

  static {
    register(this, "zovir.__native.format.swf.data.filters::Filter", {
      implements: [IFilter],
      plain: true,
    });
  }

  constructor(id: uint) {
    this.id = id;
  }

  parse(_data: SWFData): void {
    throw new Error("Need to override");
  }

  publish(_data: SWFData): void {
    throw new Error("Need to override");
  }

  clone(): Filter {
    throw new Error("Need to override");
  }

  toString(_indent = 0): string {
    return "[Filter]";
  }

  /** Its hash is fixed at once: the same list is set again with every placement. */
  protected _makeFilter(name: string, ...args: readonly unknown[]): void {
    if (decoders.filter === null) return;
    this.filter = decoders.filter(name, args)?.__setFixedHash() ?? null;
    if (this.filter !== null || missingFilters.has(name)) return;
    missingFilters.add(name);
    logError(`[swf] There is no filter ${name}; objects that ask for it show without.`);
  }

  /** Copies every field, lists included. */
  protected _copyTo<T extends Filter>(copy: T): T {
    for (const [key, value] of Object.entries(this)) {
      Object.assign(copy, { [key]: Array.isArray(value) ? value.slice() : value });
    }
    copy.filter = this.filter?.clone()?.__setFixedHash() ?? null;
    return copy;
  }
}

export function degrees(radians: number): number {
  return (radians * 180) / Math.PI;
}

/** The two arguments by which filters take a colour. */
export function colorAndAlpha(color: uint): [color: uint, alpha: number] {
  return [ColorUtils.rgb(color), ColorUtils.alpha(color)];
}

/** The end of a filter's line: the names of the flags that are set. */
export function flagsText(flags: Readonly<Record<string, boolean>>): string {
  const names = Object.keys(flags).filter((name) => flags[name]);
  return names.length === 0 ? "" : `, Flags: ${names.join(", ")}`;
}
