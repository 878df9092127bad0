import type { DisplayObject } from "../display/DisplayObject";
import type { DisplayObjectContainer } from "../display/DisplayObjectContainer";
import type { LoaderInfo } from "../display/LoaderInfo";
import type { int } from "../kernel/numbers";
import type { ClassObject } from "../kernel/types";
import type { SWFButtonRecord } from "./data/SWFButtonRecord";
import type { IDefinitionTag } from "./ITag";
import type { SWF } from "./SWF";
import type { SWFTimelineContainer } from "./SWFTimelineContainer";
import type { FrameObject } from "./timeline/FrameObject";

/** What an object is made from. The file itself stands for its main timeline, character 0. */
export type Definition = IDefinitionTag | SWFTimelineContainer;

/** The runtime's classes for characters that have no class of their own, and the bases of all. */
export interface SymbolClasses {
  readonly DisplayObject: ClassObject<DisplayObject>;
  readonly MovieClip: ClassObject<DisplayObject>;
  readonly Bitmap: ClassObject<DisplayObject>;
  readonly Shape: ClassObject<DisplayObject>;
  readonly MorphShape: ClassObject<DisplayObject>;
  readonly SimpleButton: ClassObject<DisplayObject>;
  /** Null until text can be shown; the classes come from rooms that fill them in. */
  StaticText: ClassObject<DisplayObject> | null;
  DynamicText: ClassObject<DisplayObject> | null;
  /** Null until a file has videos. */
  Video: ClassObject<DisplayObject> | null;
  readonly BitmapData: ClassObject;
  /** The classes above that programs get in a form that builds the symbol. */
  readonly own: Set<ClassObject>;
}

/** Makes display objects that stand in their place before their constructor runs. */
export interface SymbolPlacer {
  /** A child that a timeline places; without a parent, a symbol that stands alone. */
  create(
    cls: ClassObject<DisplayObject>,
    definition: Definition | null,
    parent: DisplayObjectContainer | null,
    index: int,
    frameObject: FrameObject | null,
  ): DisplayObject;
  /** The same for an object that was in use before, whose constructor runs once more. */
  recreate(
    object: DisplayObject,
    definition: Definition | null,
    parent: DisplayObjectContainer,
    index: int,
    frameObject: FrameObject | null,
  ): void;
  /** The main timeline of a loaded file. */
  createRoot(
    cls: ClassObject<DisplayObject>,
    swf: SWF,
    loader: DisplayObjectContainer,
    index: int,
    info: LoaderInfo,
  ): DisplayObject;
  /** A child of a button's state. */
  createInButton(
    cls: ClassObject<DisplayObject>,
    definition: Definition | null,
    parent: DisplayObjectContainer,
    index: int,
    button: DisplayObject,
    record: SWFButtonRecord,
  ): DisplayObject;
  /** A class that builds this symbol when a program constructs it. */
  publicClass(
    cls: ClassObject<DisplayObject>,
    definition: Definition | null,
  ): ClassObject<DisplayObject>;
}

/**
 * The way from a file's definitions up to display objects. While a part is null, characters have no
 * classes and nothing is placed, as in Node.
 */
export const symbolFactory: {
  /** Filled by the symbol instances. */
  classes: SymbolClasses | null;
  placer: SymbolPlacer | null;
  /** Takes a file of that hash, which was unloaded but is still there, back into use; the stage. */
  revive: ((hash: string) => SWF | null) | null;
  /** Brings what a file with videos needs before its symbols are used. */
  prepareVideo: (() => Promise<void>) | null;
} = { classes: null, placer: null, revive: null, prepareVideo: null };
