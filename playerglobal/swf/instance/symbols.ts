import { DisplayObject } from "../../display/DisplayObject";
import type { ClassObject } from "../../kernel/types";
import { BitmapData } from "../../render/bitmap/BitmapData";
import { symbolFactory } from "../symbolFactory";
import { BitmapAsset, SpriteAsset } from "./assets";
import { Bitmap } from "./Bitmap";
import "./BitmapData";
import { DynamicText } from "./DynamicText";
import "./Font";
import { MorphShape } from "./MorphShape";
import { MovieClip } from "./MovieClip";
import "./placer";
import { Shape } from "./Shape";
import { SimpleButton } from "./SimpleButton";
import "./Sound";
import { Sprite } from "./Sprite";
import { StaticText } from "./StaticText";
import "./SWFSoundEngine";

/* Importing this module makes the characters of SWF files display objects. */

const internal: ClassObject[] = [
  Bitmap,
  BitmapAsset,
  DynamicText,
  MorphShape,
  MovieClip,
  Shape,
  SimpleButton,
  Sprite,
  SpriteAsset,
  StaticText,
];

symbolFactory.classes = {
  DisplayObject,
  MovieClip,
  Bitmap,
  Shape,
  MorphShape,
  StaticText,
  DynamicText,
  SimpleButton,
  Video: null,
  BitmapData,
  internal: new Set(internal),
};
