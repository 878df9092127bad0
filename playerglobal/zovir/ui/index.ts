export {
  ContextMenu,
  ContextMenuBuiltInItems,
  ContextMenuClipboardItems,
} from "../../display/menu/ContextMenu";
export { ContextMenuItem } from "../../display/menu/ContextMenuItem";
export { KeyboardType, KeyLocation, MultitouchInputMode } from "../../events/input/constants";
export { GameInput } from "../../events/input/GameInput";
export { GameInputDevice } from "../../events/input/GameInputDevice";
export { Keyboard } from "../../events/input/Keyboard";
export { Mouse } from "../../events/input/Mouse";
export { MouseCursor } from "../../events/input/MouseCursor";
export { MouseCursorData } from "../../events/input/MouseCursorData";
export { Multitouch } from "../../events/input/Multitouch";
