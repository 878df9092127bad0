import type { BitmapFilter } from "../../../filters/BitmapFilter";
import type { uint } from "../../../kernel/numbers";
import { declareInterface } from "../../../kernel/register";
import type { SWFData } from "../../SWFData";

export interface IFilter {
  readonly id: uint;
  /** Null where there are no filters to show, as in Node. */
  readonly filter: BitmapFilter | null;
  parse(data: SWFData): void;
  publish(data: SWFData): void;
  clone(): IFilter;
  toString(indent?: uint): string;
}
export const IFilter = declareInterface<IFilter>("zovir.__native.format.swf.data.filters::IFilter");
