import type { uint } from "../../kernel/numbers";
import type { ITag } from "../ITag";
import { TagDefineBinaryData, TagDefineScalingGrid } from "./data";
import { TagEnd, TagRemoveObject, TagRemoveObject2, TagShowFrame } from "./displayList";
import { TagSWFEncryptActions, TagSWFEncryptSignature } from "./encryption";
import { TagImportAssets, TagImportAssets2 } from "./imports";
import { TagExportAssets, TagNameCharacter, TagSymbolClass } from "./linkage";
import { TagDefineSprite } from "./TagDefineSprite";
import { TagPlaceObject } from "./TagPlaceObject";
import { TagPlaceObject2 } from "./TagPlaceObject2";
import { TagPlaceObject3 } from "./TagPlaceObject3";
import { TagPlaceObject4 } from "./TagPlaceObject4";
import {
  TagDefineSceneAndFrameLabelData,
  TagFrameLabel,
  TagSetBackgroundColor,
  TagSetTabIndex,
} from "./timeline";

/** Made with the length of the record's content, which classes that read a part of it later keep. */
export interface TagClass {
  readonly TYPE: uint;
  new (length: uint): ITag;
}

/** All tags that can be read. The bytecode of scripts is left out: their classes are translated. */
export const tagClasses: readonly TagClass[] = [
  TagEnd,
  TagShowFrame,
  TagPlaceObject,
  TagPlaceObject2,
  TagPlaceObject3,
  TagPlaceObject4,
  TagRemoveObject,
  TagRemoveObject2,
  TagDefineSprite,
  TagFrameLabel,
  TagDefineSceneAndFrameLabelData,
  TagSetBackgroundColor,
  TagSetTabIndex,
  TagDefineBinaryData,
  TagDefineScalingGrid,
  TagExportAssets,
  TagSymbolClass,
  TagImportAssets,
  TagImportAssets2,
  TagNameCharacter,
  TagSWFEncryptActions,
  TagSWFEncryptSignature,
];
