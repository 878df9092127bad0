/*
 * Turns a filter id into an empty record of the matching class. The id is the position in
 * sTypeToClass, so the order of that table is part of the file format: 0 is the drop shadow and 7
 * the gradient bevel.
 */
import { Error } from "../../../kernel/errors/Error";
import type { uint } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import type { Filter } from "./Filter";
import { FilterBevel } from "./FilterBevel";
import { FilterBlur } from "./FilterBlur";
import { FilterColorMatrix } from "./FilterColorMatrix";
import { FilterConvolution } from "./FilterConvolution";
import { FilterDropShadow } from "./FilterDropShadow";
import { FilterGlow } from "./FilterGlow";
import { FilterGradientBevel } from "./FilterGradientBevel";
import { FilterGradientGlow } from "./FilterGradientGlow";

export class SWFFilterFactory {
  /** By filter id. */
  static readonly sTypeToClass: readonly (new (id: uint) => Filter)[] = [
    FilterDropShadow,
    FilterBlur,
    FilterGlow,
    FilterBevel,
    FilterGradientGlow,
    FilterConvolution,
    FilterColorMatrix,
    FilterGradientBevel,
  ];

  static {
    register(this, "zovir.__native.format.swf.factories::SWFFilterFactory");
  }

  /** A record that has not been read yet. */
  static create(id: uint): Filter {
    const Record = SWFFilterFactory.sTypeToClass[id];
    // An id past the table, such as 8, finds undefined; throwing here stops before there is a
    // record to parse.
    if (Record === undefined) throw new Error(`Unknown filter ID: ${id}`);
    return new Record(id);
  }
}
