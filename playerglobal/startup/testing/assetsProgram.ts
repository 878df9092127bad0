/** A program for tests of the bundle: shows a symbol of its library and its image. */
import "../asc";
import "../assets";
import "../stage";
import type { Bitmap } from "../../display/Bitmap";
import { Sprite } from "../../display/Sprite";
import * as loading from "../../kernel/deliveries";
import { register } from "../../kernel/register";
import { MovieClipSymbol } from "../../swf/instance/MovieClipSymbol";
import { swfRegistry } from "../../swf/registry";
import { embed } from "../embed";

declare global {
  var program: Sprite;
  var createStage: typeof import("../createStage").createStage;
  var libraries: typeof import("../../kernel/deliveries");
}
globalThis.libraries = loading;

/**
 * Two underscores and 32 hexadecimal digits, the form in which libraries are named; the
 * constructor of Cart looks up its symbol under this name.
 */
const LIBRARY = `__${"a".repeat(32)}`;

/** A class of the library's own. */
export class Cart extends MovieClipSymbol {
  static {
    register(Cart, "Cart");
  }

  constructor() {
    super(swfRegistry.tag(LIBRARY, "Cart"));
  }
}

export class Main extends Sprite {
  static {
    register(Main, "Main");
  }

  constructor() {
    super();
    // Set first, so that the program can be reached from the page even if the image or the symbol
    // below fails.
    globalThis.program = this;
    const MenuImage = embed({
      source: "{Wumbas}/assets/MenuBg.png",
    }) as unknown as (new () => Bitmap) | null;
    // Without an image embed gives null, and the program then shows the symbol alone.
    if (MenuImage) this.addChild(new MenuImage());
    this.addChild(new Cart());
  }
}
