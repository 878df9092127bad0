import { Font } from "./Font";
import { FontManager } from "./FontManager";

/**
 * Makes a font ready for use: "device|regular::Name" or "embedded|regular::hash|id|Name" with the
 * bytes of its TrueType file, or these as Base64 text. Answers null when it is there already.
 */
export function loadFont(key: string, file: Uint8Array | string): Font | null {
  const font = Font.__registerTranspiled(key);
  if (font === null) return null;
  try {
    FontManager.loadFont(font, file);
  } catch (thrown) {
    // Text that asks for it gets another font then.
    Font.__forget(font);
    throw thrown;
  }
  return font;
}
