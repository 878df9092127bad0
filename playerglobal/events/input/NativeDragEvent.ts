/*
 * Extends the mouse event with what a drag carries: a clipboard, the allowed actions and the
 * chosen one. Its constructor has its own order of arguments, so it passes on only the part shared
 * with MouseEvent and assigns the rest itself.
 */
import type { InteractiveObject } from "../../display/InteractiveObject";
import { register } from "../../kernel/register";
import { instanceOf, textOrNull } from "../conversions";
import { describeEvent } from "../valueEvent";
import { MouseEvent } from "./MouseEvent";

/**
 * Both types are given by registered name, so this module does not import the desktop classes.
 */
const clipboardOrNull = instanceOf<object>("zovir.desktop::Clipboard");
const optionsOrNull = instanceOf<object>("zovir.desktop::NativeDragOptions");

export class NativeDragEvent extends MouseEvent {
  static readonly NATIVE_DRAG_ENTER = "nativeDragEnter";
  static readonly NATIVE_DRAG_OVER = "nativeDragOver";
  static readonly NATIVE_DRAG_DROP = "nativeDragDrop";
  static readonly NATIVE_DRAG_EXIT = "nativeDragExit";
  static readonly NATIVE_DRAG_START = "nativeDragStart";
  static readonly NATIVE_DRAG_UPDATE = "nativeDragUpdate";
  static readonly NATIVE_DRAG_COMPLETE = "nativeDragComplete";

  clipboard: object | null;
  allowedActions: object | null;
  dropAction: string | null;

  static {
    // The first list keeps the constructor's order after cancelable; the second puts stageX and
    // stageY after the local coordinates.
    describeEvent(
      NativeDragEvent,
      "NativeDragEvent",
      [
        "localX",
        "localY",
        "relatedObject",
        "clipboard",
        "allowedActions",
        "dropAction",
        "controlKey",
        "altKey",
        "shiftKey",
        "commandKey",
      ],
      [
        "localX",
        "localY",
        "stageX",
        "stageY",
        "relatedObject",
        "clipboard",
        "allowedActions",
        "dropAction",
        "controlKey",
        "altKey",
        "shiftKey",
        "commandKey",
      ],
    );
    register(NativeDragEvent, "zovir.events::NativeDragEvent");
  }

  constructor(
    type: string,
    bubbles = false,
    cancelable = true,
    localX = Number.NaN,
    localY = Number.NaN,
    relatedObject: InteractiveObject | null = null,
    clipboard: object | null = null,
    allowedActions: object | null = null,
    dropAction: string | null = null,
    controlKey = false,
    altKey = false,
    shiftKey = false,
    commandKey = false,
  ) {
    // Stops at relatedObject: the next argument of MouseEvent is ctrlKey, while here it is the
    // clipboard.
    super(type, bubbles, cancelable, localX, localY, relatedObject);
    const isOver =
      type === NativeDragEvent.NATIVE_DRAG_DROP || type === NativeDragEvent.NATIVE_DRAG_COMPLETE;
    // The button counts as released once the drag has ended: nativeDragDrop and nativeDragComplete
    // give false, nativeDragEnter and the other types give true.
    this.buttonDown = !isOver;
    this.clipboard = clipboardOrNull(clipboard);
    this.allowedActions = optionsOrNull(allowedActions);
    this.dropAction = textOrNull(dropAction);
    // The modifiers are set through the inherited members. ctrlKey is no argument here and keeps
    // what MouseEvent gave it.
    this.controlKey = controlKey;
    this.altKey = altKey;
    this.shiftKey = shiftKey;
    this.commandKey = commandKey;
  }
}
