import { DisplayObject } from "../../display/DisplayObject";
import type { ClassObject } from "../../kernel/types";
import { BitmapData } from "../../render/BitmapData";
import { symbolFactory } from "../symbolFactory";
import { BitmapAsset, SpriteAsset } from "./assets";
import { Bitmap } from "./Bitmap";
import "./BitmapData";
import { MorphShape } from "./MorphShape";
import { MovieClip } from "./MovieClip";
import "./placer";
import { Shape } from "./Shape";
import { SimpleButton } from "./SimpleButton";
import "./Sound";
import { Sprite } from "./Sprite";
import "./SWFSoundEngine";

/* Importing this module makes the characters of SWF files display objects. */

const internal: ClassObject[] = [
  Bitmap,
  BitmapAsset,
  MorphShape,
  MovieClip,
  Shape,
  SimpleButton,
  Sprite,
  SpriteAsset,
];

symbolFactory.classes = {
  DisplayObject,
  MovieClip,
  Bitmap,
  Shape,
  MorphShape,
  StaticText: null,
  DynamicText: null,
  SimpleButton,
  Video: null,
  BitmapData,
  internal: new Set(internal),
};
