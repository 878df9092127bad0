import { Rectangle } from "../display/geometry/Rectangle";
import { AS3Object } from "../kernel/AS3Object";
import type { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { answer } from "../language/rare/stubs";

/** How an object would describe itself to a screen reader. Programs may derive from it. */
export class AccessibilityImplementation extends AS3Object {
  errno: int = 0;
  stub = false;

  static {
    register(AccessibilityImplementation, "zovir.accessibility::AccessibilityImplementation");
    answer(AccessibilityImplementation.prototype, {
      returns: {
        accDoDefaultAction: undefined,
        accLocation: null,
        accSelect: undefined,
        get_accDefaultAction: null,
        get_accFocus: 0,
        get_accName: null,
        get_accRole: 0,
        get_accSelection: null,
        get_accState: 0,
        get_accValue: null,
        get_selectionActiveIndex: null,
        get_selectionAnchorIndex: null,
        getChildIDArray: null,
      },
    });
  }

  isLabeledBy(labelBounds: Rectangle | null): boolean {
    strict(labelBounds, Rectangle);
    return false;
  }
}
