/*
 * Translates names of instance classes into public ones through a fixed table, and registers the
 * function for its package. Names outside the instance package come back as given.
 */
import { registerFunctions } from "../../kernel/register";

const INSTANCE_PACKAGE = "zovir.__native.format.swf.instance::";

/**
 * Keys lack the package. Two may share a class, as Bitmap and BitmapAsset do, so the way back is
 * ambiguous.
 */
const publicNames: ReadonlyMap<string, string> = new Map([
  ["Bitmap", "zovir.display::Bitmap"],
  ["BitmapAsset", "zovir.display::Bitmap"],
  ["BitmapData", "zovir.display::BitmapData"],
  ["Shape", "zovir.display::Shape"],
  ["MorphShape", "zovir.display::MorphShape"],
  ["Sprite", "zovir.display::Sprite"],
  ["SpriteAsset", "zovir.display::Sprite"],
  ["MovieClip", "zovir.display::MovieClip"],
  ["SimpleButton", "zovir.display::SimpleButton"],
  ["StaticText", "zovir.text::StaticText"],
  ["DynamicText", "zovir.text::TextField"],
  ["Font", "zovir.text::Font"],
  ["Sound", "zovir.media::Sound"],
  ["Video", "zovir.media::Video"],
  ["ByteArray", "zovir.utils::ByteArray"],
  ["ByteArrayAsset", "zovir.utils::ByteArray"],
]);

/** The public class that programs see in place of a symbol's instance class. */
export function convertClassName(name: string): string {
  if (!name.startsWith(INSTANCE_PACKAGE)) return name;
  // A name that the table lacks keeps its package.
  return publicNames.get(name.slice(INSTANCE_PACKAGE.length)) ?? name;
}
registerFunctions("zovir.__native.format.swf.utils", { convertClassName });
