import type { uint } from "../kernel/numbers";
import { declareInterface } from "../kernel/register";
import type { BitmapData } from "../render/bitmap/BitmapData";
import type { SWF } from "./SWF";
import type { SWFData } from "./SWFData";

/** A record of a SWF file, which reads, writes and prints itself. */
export interface ITag {
  readonly type: uint;
  readonly name: string;
  /** The first SWF version that knows the tag. */
  readonly version: uint;
  /** Which variant of its family the tag is. */
  readonly level: uint;
  /** The SWF file that holds the tag. */
  root: SWF | null;
  parse(data: SWFData, length: uint, version: uint, async?: boolean): void;
  publish(data: SWFData, version: uint): void;
  toString(indent?: uint, flags?: uint): string;
}
export const ITag = declareInterface<ITag>("zovir.__native.format.swf.tags::ITag");

/** Defines a character. */
export interface IDefinitionTag extends ITag {
  /** Missing only where a tag adds the sounds to a button. */
  readonly characterId?: uint;
  clone(): IDefinitionTag;
}
export const IDefinitionTag = declareInterface<IDefinitionTag>(
  "zovir.__native.format.swf.tags::IDefinitionTag",
  ITag,
);

/** Defines an image; exactly one of the callbacks is told how the decoding ended. */
export interface IDefinitionBitsTag extends IDefinitionTag {
  decode(onComplete?: (result: unknown) => void, onError?: (reason: unknown) => void): number;
  /** A placeholder until the image is decoded. */
  getInstance(): BitmapData;
}
export const IDefinitionBitsTag = declareInterface<IDefinitionBitsTag>(
  "zovir.__native.format.swf.tags::IDefinitionBitsTag",
  IDefinitionTag,
);

/** Places or removes a character, or shows the frame. */
export interface IDisplayListTag extends ITag {}
export const IDisplayListTag = declareInterface<IDisplayListTag>(
  "zovir.__native.format.swf.tags::IDisplayListTag",
  ITag,
);
