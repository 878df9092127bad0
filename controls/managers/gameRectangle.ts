import { Rectangle } from "zovir/geom";
import { GamepadConstants } from "../GamepadConstants";
import type { GamepadData } from "../models/GamepadData";

const {
  VIEWPORT_RESIZE_TYPE_BUMPER,
  VIEWPORT_RESIZE_TYPE_TRANSPARENT,
  VIEWPORT_RESIZE_TYPE_WINDOW,
} = GamepadConstants;

/** How much of the widest control may lie over the game. */
const OVERLAY = 0.5;

/** Finds the game's rectangle on the stage, with room beside it for controls of the given width. */
export function fitGame(data: GamepadData, widest: number): void {
  const { stageWidth, stageHeight } = data.stage!;
  data.gameWidth = data.couldScale
    ? stageWidth
    : Math.min(stageWidth, stageHeight * data.gameRatio);
  data.gameHeight = data.couldScale ? stageHeight : data.gameWidth / data.gameRatio;
  if (data.gamepadForcedMode !== VIEWPORT_RESIZE_TYPE_TRANSPARENT) {
    makeRoom(data, stageWidth, widest);
  }
  data.offsetX = (stageWidth - data.gameWidth) / 2;
  data.offsetY = (stageHeight - data.gameHeight) / 2;
  const { offsetX, offsetY, gameWidth, gameHeight } = data;
  data.gameRectangle = new Rectangle(offsetX, offsetY, gameWidth, gameHeight);
}

/** Where there is too little, controls lie over the game's sides, or the game becomes smaller. */
function makeRoom(data: GamepadData, stageWidth: number, widest: number): void {
  const room = (stageWidth - data.gameWidth) / 2;
  data.gamepadMode = VIEWPORT_RESIZE_TYPE_WINDOW;
  if (room >= widest) return;
  if (room >= widest * OVERLAY && data.gamepadForcedMode !== VIEWPORT_RESIZE_TYPE_WINDOW) {
    data.gamepadMode = VIEWPORT_RESIZE_TYPE_BUMPER;
    return;
  }
  data.gameWidth = stageWidth - 2 * widest;
  if (!data.couldScale) data.gameHeight = data.gameWidth / data.gameRatio;
}
