/*
 * Gathers the display classes that stand for the characters of a file and hands them to
 * symbolFactory, through which other modules reach them without importing them. The imports
 * without names are there for what their modules do when loaded.
 */
import { DisplayObject } from "../../display/DisplayObject";
import type { ClassObject } from "../../kernel/types";
import { BitmapData } from "../../render/bitmap/BitmapData";
import { type SymbolClasses, symbolFactory } from "../symbolFactory";
import { BitmapAsset, SpriteAsset } from "./assets";
import { BitmapSymbol } from "./BitmapSymbol";
import "./BitmapDataSymbol";
import { DynamicText } from "./DynamicText";
import "./FontSymbol";
import { MorphShapeSymbol } from "./MorphShapeSymbol";
import { MovieClipSymbol } from "./MovieClipSymbol";
import "./placer";
import { ShapeSymbol } from "./ShapeSymbol";
import { SimpleButtonSymbol } from "./SimpleButtonSymbol";
import "./SoundSymbol";
import { SpriteSymbol } from "./SpriteSymbol";
import { StaticTextSymbol } from "./StaticTextSymbol";
import "./SWFSoundEngine";

/* Importing this module makes the characters of SWF files display objects. */

const own: ClassObject[] = [
  BitmapSymbol,
  BitmapAsset,
  DynamicText,
  MorphShapeSymbol,
  MovieClipSymbol,
  ShapeSymbol,
  SimpleButtonSymbol,
  SpriteSymbol,
  SpriteAsset,
  StaticTextSymbol,
];

/**
 * Under own are the classes at which programFields stops climbing from a program's class; the
 * fields of one left out would count as the program's.
 */
export const classes: SymbolClasses = {
  DisplayObject,
  MovieClip: MovieClipSymbol,
  Bitmap: BitmapSymbol,
  Shape: ShapeSymbol,
  MorphShape: MorphShapeSymbol,
  StaticText: StaticTextSymbol,
  DynamicText,
  SimpleButton: SimpleButtonSymbol,
  Video: null,
  BitmapData,
  own: new Set(own),
};
// Has to come before fields are first looked up, since programFields remembers its answer for each
// prototype.
symbolFactory.classes = classes;
