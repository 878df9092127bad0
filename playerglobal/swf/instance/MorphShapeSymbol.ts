/*
 * Shows a morphing shape at a given ratio and draws each ratio once per definition. Both a
 * placement's whole number and a plain fraction end in __setRatio, which makes sure that a state
 * for the ratio exists before the base class switches to it. A new state gets its graphics by
 * cloning from a map on the tag, which instances of that definition share.
 */
import { Graphics } from "../../display/graphics/Graphics";
import { MorphShape } from "../../display/MorphShape";
import { Shape } from "../../display/Shape";
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFTimelineContainer } from "../SWFTimelineContainer";
import type { Definition } from "../symbolFactory";
import { TagDefineMorphShape } from "../tags/shapes/TagDefineMorphShape";
import { bindToFile, leaveFile } from "./definitions";
import type { SymbolObject } from "./SymbolObject";

/** One more than the highest ratio of a placement. */
const RATIOS = 65536;

/** A drawing of a SWF file that turns into another one. Instances share the drawing of each ratio. */
export class MorphShapeSymbol extends MorphShape implements SymbolObject {
  __tag!: TagDefineMorphShape | null;
  __data!: SWFTimelineContainer | null;

  static {
    const fields = MorphShapeSymbol.prototype;
    fields.__tag = null;
    fields.__data = null;
    register(MorphShapeSymbol, "zovir.__native.format.swf.instance::MorphShape");
  }

  constructor(...definitions: readonly unknown[]) {
    super();
    this.constructFromTag(...definitions);
  }

  presetTag(definition: Definition | null): void {
    if (definition instanceof TagDefineMorphShape) this.__tag = definition;
  }

  constructFromTag(...definitions: readonly unknown[]): void {
    // An instance that already belongs to a file keeps its definition and ratio.
    if (this.__data !== null) return;
    const tag = definitions.find((each) => each instanceof TagDefineMorphShape) ?? this.__tag;
    if (tag === null) return;
    bindToFile(this, tag);
    // A timeline has chosen the ratio already.
    if (this.__internal.__currentState === null) this.__setRatio(0);
  }

  __setPlacedRatio(ratio: uint): void {
    // Brings 0 to 65535 into the range from 0 to just under 1: 32768 gives 0.5.
    this.__setRatio(ratio / RATIOS);
  }

  override __setRatio(ratio: number): void {
    const { __shapeStates } = this.__internal;
    // The exact number is the key, so only equal ratios reuse a state. The state must be there
    // before the call to the base class.
    if (this.__tag !== null && !__shapeStates.has(ratio)) {
      __shapeStates.set(ratio, shapeOf(this.__tag, ratio));
    }
    super.__setRatio(ratio);
  }

  override __stopAllMovieClips(unload: boolean, swfUID: number): void {
    leaveFile(this, swfUID);
    super.__stopAllMovieClips(unload, swfUID);
  }
}

function shapeOf(tag: TagDefineMorphShape, ratio: number): Shape {
  tag.graphics ??= new Map();
  let graphics = tag.graphics.get(ratio);
  if (graphics === undefined) {
    graphics = new Graphics().__fromTag(tag, ratio);
    tag.graphics.set(ratio, graphics);
  }
  // The graphics in the map are the source for later instances too, so the caller gets a new shape
  // with a clone instead of the stored object.
  const shape = new Shape();
  Graphics.__clone__lazy(graphics, shape.graphics);
  return shape;
}
