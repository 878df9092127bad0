/*
 * Answers like an object that has nothing to describe: questions get null, 0 or false, and actions
 * do nothing. Derived classes give real answers by overriding the methods.
 */
import { Rectangle } from "../display/geometry/Rectangle";
import { AS3Object } from "../kernel/AS3Object";
import type { int, uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";

/** How an object would describe itself to a screen reader. Programs may derive from it. */
export class AccessibilityImplementation extends AS3Object {
  errno: int = 0;
  stub = false;

  static {
    register(AccessibilityImplementation, "zovir.accessibility::AccessibilityImplementation");
  }

  /**
   * The `get_` names below are ordinary methods that are called with parentheses, so a derived
   * class has to override them as methods, not as accessors.
   */
  accDoDefaultAction(_childID: uint): void {}

  accLocation(_childID: uint): unknown {
    return null;
  }

  accSelect(_operation: uint, _childID: uint): void {}

  get_accDefaultAction(_childID: uint): string | null {
    return null;
  }

  get_accFocus(): uint {
    return 0;
  }

  get_accName(_childID: uint): string | null {
    return null;
  }

  get_accRole(_childID: uint): uint {
    return 0;
  }

  get_accSelection(): readonly uint[] | null {
    return null;
  }

  get_accState(_childID: uint): uint {
    return 0;
  }

  get_accValue(_childID: uint): string | null {
    return null;
  }

  get_selectionActiveIndex(): unknown {
    return null;
  }

  get_selectionAnchorIndex(): unknown {
    return null;
  }

  getChildIDArray(): readonly uint[] | null {
    return null;
  }

  isLabeledBy(labelBounds: Rectangle | null): boolean {
    // The fixed answer does not depend on the bounds, but an argument of a wrong type is still
    // refused.
    strict(labelBounds, Rectangle);
    return false;
  }
}
