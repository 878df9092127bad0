export { KeyboardType, KeyLocation, MultitouchInputMode } from "../../events/constants";
export { GameInputDevice } from "../../events/GameInputDevice";
export { Keyboard } from "../../events/Keyboard";
export { Mouse } from "../../events/Mouse";
export { MouseCursor } from "../../events/MouseCursor";
export { MouseCursorData } from "../../events/MouseCursorData";
export { Multitouch } from "../../events/Multitouch";
