import type { uint } from "../kernel/numbers";
import { declareInterface } from "../kernel/register";
import type { ITag } from "./ITag";
import { TagUnknown } from "./TagUnknown";

export interface ISWFTagFactory {
  /** A tag that has not read its record yet. */
  create(type: uint, length: uint): ITag;
}
export const ISWFTagFactory = declareInterface<ISWFTagFactory>(
  "zovir.__native.format.swf.factories::ISWFTagFactory",
);

/** Filled by the tag classes. Without them every record is an unknown tag, and is passed over. */
export const tagFactory: { current: ISWFTagFactory } = {
  current: { create: (type) => new TagUnknown(type) },
};
