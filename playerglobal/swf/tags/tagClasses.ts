/*
 * Gathers the tag classes into one constant list, typed so that a reader of SWF files can match a
 * record by its number and make the object for it without naming a class itself. The classes are
 * imported as values, so loading this module also loads theirs and runs static blocks such as the
 * one in TagStartSound, which register the tags. The list holds the classes themselves, not
 * instances; an object comes into being when a caller uses one with new. A new kind of tag needs
 * both its import and its entry here.
 */
import type { uint } from "../../kernel/numbers";
import type { ITag } from "../ITag";
import { TagDoAction, TagDoInitAction } from "./actions/scripts";
import { TagDefineButtonCxform, TagDefineButtonSound } from "./buttons/buttonExtras";
import { TagDefineButton } from "./buttons/TagDefineButton";
import { TagDefineButton2 } from "./buttons/TagDefineButton2";
import { TagSWFEncryptActions, TagSWFEncryptSignature } from "./file/encryption";
import {
  TagDebugID,
  TagFileAttributes,
  TagMetadata,
  TagProductInfo,
  TagScriptLimits,
} from "./file/fileInfo";
import { TagImportAssets, TagImportAssets2 } from "./file/imports";
import { TagExportAssets, TagNameCharacter, TagSymbolClass } from "./file/linkage";
import {
  TagEnableDebugger,
  TagEnableDebugger2,
  TagEnableTelemetry,
  TagProtect,
} from "./file/passwords";
import { TagDefineBits } from "./images/TagDefineBits";
import { TagDefineBitsJPEG2 } from "./images/TagDefineBitsJPEG2";
import { TagDefineBitsJPEG3 } from "./images/TagDefineBitsJPEG3";
import { TagDefineBitsJPEG4 } from "./images/TagDefineBitsJPEG4";
import { TagDefineBitsLossless, TagDefineBitsLossless2 } from "./images/TagDefineBitsLossless";
import { TagJPEGTables } from "./images/TagJPEGTables";
import { TagEnd, TagRemoveObject, TagRemoveObject2, TagShowFrame } from "./placing/displayList";
import { TagPlaceObject } from "./placing/TagPlaceObject";
import { TagPlaceObject2 } from "./placing/TagPlaceObject2";
import { TagPlaceObject3 } from "./placing/TagPlaceObject3";
import { TagPlaceObject4 } from "./placing/TagPlaceObject4";
import { TagDefineMorphShape } from "./shapes/TagDefineMorphShape";
import { TagDefineMorphShape2 } from "./shapes/TagDefineMorphShape2";
import { TagDefineShape, TagDefineShape2, TagDefineShape3 } from "./shapes/TagDefineShape";
import { TagDefineShape4 } from "./shapes/TagDefineShape4";
import {
  TagSoundStreamBlock,
  TagSoundStreamHead,
  TagSoundStreamHead2,
  TagStartSound,
  TagStartSound2,
} from "./sounds/soundControl";
import { TagDefineSound } from "./sounds/TagDefineSound";
import { TagDefineBinaryData } from "./TagDefineBinaryData";
import { TagDefineScalingGrid } from "./TagDefineScalingGrid";
import { TagDefineSprite } from "./TagDefineSprite";
import { TagCSMTextSettings, TagDefineFontAlignZones, TagDefineFontName } from "./text/fontExtras";
import { TagDefineEditText } from "./text/TagDefineEditText";
import { TagDefineFont } from "./text/TagDefineFont";
import { TagDefineFont2, TagDefineFont3 } from "./text/TagDefineFont2";
import { TagDefineFont4 } from "./text/TagDefineFont4";
import { TagDefineFontInfo, TagDefineFontInfo2 } from "./text/TagDefineFontInfo";
import { TagDefineText, TagDefineText2 } from "./text/TagDefineText";
import {
  TagDefineSceneAndFrameLabelData,
  TagFrameLabel,
  TagSetBackgroundColor,
  TagSetTabIndex,
} from "./timeline";
import { TagDefineVideoStream, TagVideoFrame } from "./video";

/** Made with the length of the record's content, which classes that read a part of it later keep. */
export interface TagClass {
  /**
   * A static member of the class, so the number can be read before any object exists. Statics are
   * inherited: a subclass without a TYPE of its own would still fit this interface, but with its
   * parent's number. That is why TagDefineFont3 and TagSoundStreamHead2, which stand in the list
   * beside their parents, override it.
   */
  readonly TYPE: uint;
  /**
   * A class whose constructor takes no arguments fits as well, since TypeScript accepts fewer
   * parameters than the signature has; the length is then ignored. Classes such as
   * TagStartSound4's simpler relatives need nothing from it, and those that do need a length while
   * reading, such as TagSoundStreamBlock, are given it again by parse.
   */
  new (length: uint): ITag;
}

/** All tags that can be read. The bytecode of scripts is left out: their classes are translated. */
export const tagClasses: readonly TagClass[] = [
  TagEnd,
  TagShowFrame,
  TagDefineShape,
  TagPlaceObject,
  TagRemoveObject,
  TagDefineBits,
  TagDefineButton,
  TagJPEGTables,
  TagSetBackgroundColor,
  TagDefineFont,
  TagDefineText,
  TagDoAction,
  TagDefineFontInfo,
  TagDefineSound,
  TagStartSound,
  TagDefineButtonSound,
  TagSoundStreamHead,
  TagSoundStreamBlock,
  TagDefineBitsLossless,
  TagDefineBitsJPEG2,
  TagDefineShape2,
  TagDefineButtonCxform,
  TagProtect,
  TagPlaceObject2,
  TagRemoveObject2,
  TagDefineShape3,
  TagDefineText2,
  TagDefineButton2,
  TagDefineBitsJPEG3,
  TagDefineBitsLossless2,
  TagDefineEditText,
  TagDefineSprite,
  TagNameCharacter,
  TagProductInfo,
  TagFrameLabel,
  TagSoundStreamHead2,
  TagDefineMorphShape,
  TagDefineFont2,
  TagExportAssets,
  TagImportAssets,
  TagEnableDebugger,
  TagDoInitAction,
  TagDefineVideoStream,
  TagVideoFrame,
  TagDefineFontInfo2,
  TagDebugID,
  TagEnableDebugger2,
  TagScriptLimits,
  TagSetTabIndex,
  TagFileAttributes,
  TagPlaceObject3,
  TagImportAssets2,
  TagDefineFontAlignZones,
  TagCSMTextSettings,
  TagDefineFont3,
  TagSymbolClass,
  TagMetadata,
  TagDefineScalingGrid,
  TagDefineShape4,
  TagDefineMorphShape2,
  TagDefineSceneAndFrameLabelData,
  TagDefineBinaryData,
  TagDefineFontName,
  TagStartSound2,
  TagDefineBitsJPEG4,
  TagDefineFont4,
  TagEnableTelemetry,
  TagPlaceObject4,
  TagSWFEncryptActions,
  TagSWFEncryptSignature,
];
