import type { uint } from "../../kernel/numbers";
import type { ITag } from "../ITag";
import { TagEnd, TagShowFrame } from "./displayList";
import { TagSWFEncryptActions, TagSWFEncryptSignature } from "./encryption";
import { TagFrameLabel } from "./TagFrameLabel";

/** Made with the length of the record's content, which classes that read a part of it later keep. */
export interface TagClass {
  readonly TYPE: uint;
  new (length: uint): ITag;
}

/** All tags that can be read. The bytecode of scripts is left out: their classes are translated. */
export const tagClasses: readonly TagClass[] = [
  TagEnd,
  TagShowFrame,
  TagFrameLabel,
  TagSWFEncryptActions,
  TagSWFEncryptSignature,
];
