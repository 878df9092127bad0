/*
 * Registers two sets of named values: numbers for filter quality, strings for filter type.
 */
import { constants } from "../kernel/constants";

export const BitmapFilterQuality = constants("zovir.filters::BitmapFilterQuality", {
  LOW: 1,
  MEDIUM: 2,
  HIGH: 3,
});

export const BitmapFilterType = constants("zovir.filters::BitmapFilterType", {
  FULL: "full",
  INNER: "inner",
  OUTER: "outer",
});
