/*
 * Gives the screen API its shape without any screen behind it: the properties have no values, and
 * the one method ends in fail().
 */
import type { Rectangle } from "../../display/geometry/Rectangle";
import { EventDispatcher } from "../../events/EventDispatcher";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { fail } from "../../language/rare/stubs";

export class Screen extends EventDispatcher {
  /**
   * Undefined instead of an empty list, so callers must check before they index or loop.
   */
  static readonly screens?: readonly Screen[];
  static readonly mainScreen?: Screen;
  readonly bounds?: Rectangle;
  readonly visibleBounds?: Rectangle;
  readonly colorDepth?: int;

  static {
    register(Screen, "zovir.display::Screen");
  }

  static getScreensForRectangle(_area: Rectangle | null): readonly Screen[] | null {
    return fail("getScreensForRectangle");
  }
}
