export {
  ContextMenu,
  ContextMenuBuiltInItems,
  ContextMenuClipboardItems,
} from "../../display/menu/ContextMenu";
export { ContextMenuItem } from "../../display/menu/ContextMenuItem";
export { KeyboardType, KeyLocation, MultitouchInputMode } from "../../events/constants";
export { GameInput } from "../../events/GameInput";
export { GameInputDevice } from "../../events/GameInputDevice";
export { Keyboard } from "../../events/Keyboard";
export { Mouse } from "../../events/Mouse";
export { MouseCursor } from "../../events/MouseCursor";
export { MouseCursorData } from "../../events/MouseCursorData";
export { Multitouch } from "../../events/Multitouch";
