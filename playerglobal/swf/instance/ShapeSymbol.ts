/*
 * Draws a shape of a SWF file from the tag that defines it. The tag comes through presetTag or as
 * a constructor argument, and constructFromTag binds the object to its file and fills its
 * graphics. The drawing commands are built when a tag is first drawn, kept on that tag, and cloned
 * lazily into each instance.
 */
import { Graphics } from "../../display/graphics/Graphics";
import { Shape } from "../../display/Shape";
import { register } from "../../kernel/register";
import type { SWFTimelineContainer } from "../SWFTimelineContainer";
import type { Definition } from "../symbolFactory";
import { TagDefineShape } from "../tags/shapes/TagDefineShape";
import { bindToFile, leaveFile } from "./definitions";
import type { SymbolObject } from "./SymbolObject";

/** A drawing of a SWF file. All instances share its commands until one of them is drawn into. */
export class ShapeSymbol extends Shape implements SymbolObject {
  __tag!: TagDefineShape | null;
  __data!: SWFTimelineContainer | null;

  static {
    const fields = ShapeSymbol.prototype;
    // The defaults stand on the prototype, so that a tag preset before the constructor runs is not
    // reset by it.
    fields.__tag = null;
    fields.__data = null;
    register(ShapeSymbol, "zovir.__native.format.swf.instance::Shape");
  }

  constructor(...definitions: readonly unknown[]) {
    super();
    this.constructFromTag(...definitions);
  }

  presetTag(definition: Definition | null): void {
    if (definition instanceof TagDefineShape) this.__tag = definition;
  }

  constructFromTag(...definitions: readonly unknown[]): void {
    if (this.__data !== null) return;
    const tag = definitions.find((each) => each instanceof TagDefineShape) ?? this.__tag;
    if (tag === null) return;
    // Must come before __renew, which reads the tag from the object and not from this local.
    bindToFile(this, tag);
    this.__renew();
  }

  __renew(): void {
    const tag = this.__tag;
    if (tag === null) return;
    tag.graphics ??= new Graphics().__fromTag(tag, 0);
    Graphics.__clone__lazy(tag.graphics, this.graphics);
  }

  override __stopAllMovieClips(unload: boolean, swfUID: number): void {
    leaveFile(this, swfUID);
    super.__stopAllMovieClips(unload, swfUID);
  }
}
