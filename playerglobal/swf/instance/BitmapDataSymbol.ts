import { register } from "../../kernel/register";
import { is } from "../../kernel/typeTests";
import { BitmapData } from "../../render/bitmap/BitmapData";
import { IDefinitionBitsTag } from "../ITag";

/** A copy of an image of a SWF file; from a width and a height, a plain one. */
export class BitmapDataSymbol extends BitmapData {
  static {
    register(BitmapDataSymbol, "zovir.__native.format.swf.instance::BitmapData", { plain: true });
  }

  constructor(...args: readonly unknown[]) {
    const tag = args.find((each) => is(each, IDefinitionBitsTag)) as IDefinitionBitsTag | undefined;
    const image = tag?.getInstance();
    if (!image) {
      super(...(args as [number, number]));
      return;
    }
    super(image.width, image.height, image.transparent, 0, false);
    BitmapData.__clone(image, this);
  }
}
