import type { uint } from "../../kernel/numbers";
import type { ITag } from "../ITag";
import { TagDefineButtonCxform, TagDefineButtonSound } from "./buttonExtras";
import { TagEnd, TagRemoveObject, TagRemoveObject2, TagShowFrame } from "./displayList";
import { TagSWFEncryptActions, TagSWFEncryptSignature } from "./encryption";
import {
  TagDebugID,
  TagFileAttributes,
  TagMetadata,
  TagProductInfo,
  TagScriptLimits,
} from "./fileInfo";
import { TagCSMTextSettings, TagDefineFontAlignZones, TagDefineFontName } from "./fontExtras";
import { TagImportAssets, TagImportAssets2 } from "./imports";
import { TagExportAssets, TagNameCharacter, TagSymbolClass } from "./linkage";
import { TagEnableDebugger, TagEnableDebugger2, TagEnableTelemetry, TagProtect } from "./passwords";
import { TagDoAction, TagDoInitAction } from "./scripts";
import {
  TagSoundStreamBlock,
  TagSoundStreamHead,
  TagSoundStreamHead2,
  TagStartSound,
  TagStartSound2,
} from "./soundControl";
import { TagDefineBinaryData } from "./TagDefineBinaryData";
import { TagDefineBits } from "./TagDefineBits";
import { TagDefineBitsJPEG2 } from "./TagDefineBitsJPEG2";
import { TagDefineBitsJPEG3 } from "./TagDefineBitsJPEG3";
import { TagDefineBitsJPEG4 } from "./TagDefineBitsJPEG4";
import { TagDefineBitsLossless, TagDefineBitsLossless2 } from "./TagDefineBitsLossless";
import { TagDefineButton } from "./TagDefineButton";
import { TagDefineButton2 } from "./TagDefineButton2";
import { TagDefineEditText } from "./TagDefineEditText";
import { TagDefineFont } from "./TagDefineFont";
import { TagDefineFont2, TagDefineFont3 } from "./TagDefineFont2";
import { TagDefineFont4 } from "./TagDefineFont4";
import { TagDefineFontInfo, TagDefineFontInfo2 } from "./TagDefineFontInfo";
import { TagDefineMorphShape } from "./TagDefineMorphShape";
import { TagDefineMorphShape2 } from "./TagDefineMorphShape2";
import { TagDefineScalingGrid } from "./TagDefineScalingGrid";
import { TagDefineShape, TagDefineShape2, TagDefineShape3 } from "./TagDefineShape";
import { TagDefineShape4 } from "./TagDefineShape4";
import { TagDefineSound } from "./TagDefineSound";
import { TagDefineSprite } from "./TagDefineSprite";
import { TagDefineText, TagDefineText2 } from "./TagDefineText";
import { TagJPEGTables } from "./TagJPEGTables";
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
import { TagDefineVideoStream, TagVideoFrame } from "./video";

/** Made with the length of the record's content, which classes that read a part of it later keep. */
export interface TagClass {
  readonly TYPE: uint;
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
