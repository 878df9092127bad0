/*
 * Adds to a display object the settings for pointer, keyboard and focus, and the entry point for
 * input events. The mouse switch lies in the engine half; the tab, focus, double-click and menu
 * settings lie on the public object. Stage input comes in through __dispatchInteractive and is
 * sent through the tree for this object, while hitTestPoint turns its point into surface
 * coordinates before it asks the engine. The soft keyboard and accessibility properties accept a
 * value but answer with constants.
 */
import { instanceOf } from "../events/conversions";
import type { Event } from "../events/Event";
import { Keyboard } from "../events/input/Keyboard";
import { KeyboardEvent } from "../events/input/KeyboardEvent";
import { TextEvent } from "../events/TextEvent";
import { dispatchThroughTree } from "../events/treeDispatch";
import { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { DisplayObject } from "./DisplayObject";
import { hitInteractiveAlone } from "./engine/hitTest";
import { InteractiveObjectInternal } from "./engine/InteractiveObjectInternal";
import { toSurface } from "./engine/transforms";
import { Point } from "./geometry/Point";
import { Rectangle } from "./geometry/Rectangle";

/**
 * Both classes are given by name and not imported, so this module does not depend on theirs.
 */
const menuOrNull = instanceOf<object>("zovir.ui::ContextMenu");
const accessibilityOrNull = instanceOf<object>("zovir.accessibility::AccessibilityImplementation");
/**
 * Shared by all objects and overwritten by each hitTestPoint call, so nothing may hold on to it
 * after the call.
 */
const scratchPoint = new Point();

/** Takes pointer and keyboard input. */
export class InteractiveObject extends DisplayObject {
  declare __internal: InteractiveObjectInternal;
  __tabEnabled!: boolean | null;
  __tabIndex!: number;
  __focusRect!: unknown;
  _doubleClickEnabled!: boolean;
  _contextMenu!: object | null;

  static {
    const fields = InteractiveObject.prototype;
    fields.__tabEnabled = null;
    fields.__tabIndex = -1;
    fields.__focusRect = null;
    fields._doubleClickEnabled = false;
    fields._contextMenu = null;
    register(InteractiveObject, "zovir.display::InteractiveObject");
  }

  get tabEnabled(): boolean {
    // Null means that the value was never set. The field keeps that apart from false, but the
    // getter answers false for both.
    return this.__tabEnabled ?? false;
  }
  set tabEnabled(value: boolean) {
    this.__tabEnabled = Boolean(value);
  }

  get tabIndex(): int {
    return this.__tabIndex;
  }
  set tabIndex(value: int) {
    this.__tabIndex = int(value);
  }

  get focusRect(): unknown {
    return this.__focusRect;
  }
  set focusRect(value: unknown) {
    this.__focusRect = value;
  }

  get mouseEnabled(): boolean {
    return this.__internal._mouseEnabled;
  }
  set mouseEnabled(value: boolean) {
    this.__internal._mouseEnabled = Boolean(value);
  }

  get doubleClickEnabled(): boolean {
    return this._doubleClickEnabled;
  }
  set doubleClickEnabled(value: boolean) {
    this._doubleClickEnabled = Boolean(value);
  }

  get contextMenu(): object | null {
    return this._contextMenu;
  }
  set contextMenu(value: object | null) {
    this._contextMenu = menuOrNull(value);
  }

  // The page's own input decides about soft keyboards and screen readers: nothing here is kept.

  get softKeyboardInputAreaOfInterest(): Rectangle | null {
    return null;
  }
  set softKeyboardInputAreaOfInterest(value: Rectangle | null) {
    strict(value, Rectangle);
  }

  get needsSoftKeyboard(): boolean {
    return false;
  }
  /**
   * Left empty on purpose of the language rule: with a getter alone, an assignment in a module
   * would throw a TypeError.
   */
  set needsSoftKeyboard(_value: boolean) {}

  get accessibilityImplementation(): object | null {
    return null;
  }
  set accessibilityImplementation(value: object | null) {
    accessibilityOrNull(value);
  }

  requestSoftKeyboard(): boolean {
    return false;
  }

  /** Answers by geometry, whether the object takes pointer input or not. */
  override hitTestPoint(x: number, y: number, shapeFlag = false): boolean {
    const point = toSurface(this.__internal, scratchPoint.__setTo(Number(x), Number(y)));
    return hitInteractiveAlone(this.__internal, point.x, point.y, Boolean(shapeFlag));
  }

  override toString(): string {
    return "[object InteractiveObject]";
  }

  /** Takes the key and text events of the stage. */
  __dispatchInteractive(event: Event): boolean {
    return dispatchThroughTree(this, event);
  }

  /** The focus came to the object or left it. */
  __focusChanged(_focused: boolean): void {}

  /** Whether the object, once it has the focus, needs the hidden text input of the page. */
  __isKeyboardRequired(): boolean {
    // A listener for key presses decides alone, and the text listener is then not asked: with a
    // virtual keyboard present the answer is false, even if the object listens for text as well.
    if (this.__hasEventListener(KeyboardEvent.KEY_DOWN)) return !Keyboard.hasVirtualKeyboard;
    return this.__hasEventListener(TextEvent.TEXT_INPUT);
  }

  override __createInternal(): InteractiveObjectInternal {
    return new InteractiveObjectInternal(this);
  }
}
