import type { SystemBitmapData } from "../../../render/bitmap/SystemBitmapData";
import type { IDefinitionBitsTag } from "../../ITag";

/** The tag's file looks after the image from now on. */
export function adoptImage(image: SystemBitmapData, tag: IDefinitionBitsTag): void {
  const { root } = tag;
  if (root === null) return;
  image._owner = root;
  root.__addBitmapData(image, tag);
}
