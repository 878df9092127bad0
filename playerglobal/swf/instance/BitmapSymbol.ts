import { Bitmap } from "../../display/Bitmap";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { is } from "../../kernel/typeTests";
import { BitmapData } from "../../render/bitmap/BitmapData";
import { IDefinitionBitsTag } from "../ITag";
import type { SWFTimelineContainer } from "../SWFTimelineContainer";
import type { Definition } from "../symbolFactory";
import { bindToFile, leaveFile } from "./definitions";
import type { SymbolObject } from "./SymbolObject";

/** An image of a SWF file, which each instance may paint over for itself. */
export class BitmapSymbol extends Bitmap implements SymbolObject {
  __tag!: IDefinitionBitsTag | null;
  __data!: SWFTimelineContainer | null;
  /** The instance's copy of the image, and its version as long as nobody has changed it. */
  __image!: BitmapData | null;
  __imageVersion!: int;

  static {
    const fields = BitmapSymbol.prototype;
    fields.__tag = null;
    fields.__data = null;
    fields.__image = null;
    fields.__imageVersion = 0;
    register(BitmapSymbol, "zovir.__native.format.swf.instance::Bitmap");
  }

  /** Takes what a plain bitmap takes, or a definition. */
  constructor(...args: readonly unknown[]) {
    super(...((args[0] instanceof BitmapData ? args : []) as []));
    this.constructFromTag(...args);
  }

  presetTag(definition: Definition | null): void {
    if (is(definition, IDefinitionBitsTag)) this.__tag = definition;
  }

  /** The constructor of an instance that is used again has taken its image away. */
  constructFromTag(...definitions: readonly unknown[]): void {
    if (this._bitmapData !== null) return;
    const given = definitions.find((each) => is(each, IDefinitionBitsTag)) as
      | IDefinitionBitsTag
      | undefined;
    const tag = this.__data === null ? (given ?? this.__tag) : this.__tag;
    if (tag === null) return;
    if (this.__data === null) bindToFile(this, tag);
    if (this.__image === null || this.__image._version !== this.__imageVersion) {
      this.__image = tag.getInstance().clone();
      this.__imageVersion = this.__image._version;
    }
    this._bitmapData = this.__image;
  }

  override __stopAllMovieClips(unload: boolean, swfUID: number): void {
    if (leaveFile(this, swfUID)) this.__image = null;
    super.__stopAllMovieClips(unload, swfUID);
  }
}
