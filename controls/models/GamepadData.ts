import type { Stage } from "zovir/display";
import { Error } from "zovir/errors";
import { EventDispatcher } from "zovir/events";
import { Point, Rectangle } from "zovir/geom";
import { lazy, register } from "zovir/model";
import { EventsInternal } from "../events/EventsInternal";
import { GamepadConstants } from "../GamepadConstants";
import { DeveloperTheme } from "../themes/DeveloperTheme";
import type { BaseControl } from "../touch/BaseControl";

const { VIEWPORT_RESIZE_TYPE_AUTO, VIEWPORT_RESIZE_TYPE_TRANSPARENT, VIEWPORT_RESIZE_TYPE_WINDOW } =
  GamepadConstants;

/** "auto" for a game that takes any shape, or its width and height. */
export type GameSize = string | Point;

/** The layer's settings, and the geometry that follows from them and from the size of the stage. */
export class GamepadData extends EventDispatcher {
  /** First as asked for, then in pixels of the stage. */
  gameWidth = 800;
  gameHeight = 600;
  gameRatio = this.gameWidth / this.gameHeight;
  stage: Stage | null = null;
  offsetX = 0;
  offsetY = 0;
  /** The game takes any shape. */
  couldScale = false;
  /** A new object after each resize. */
  gameRectangle: Rectangle | null = null;
  /** How game and controls share the stage: as it came out, and as it was asked for. */
  gamepadMode: string | null = null;
  gamepadForcedMode: string | null = null;
  gamepadAlignment: string | null = null;
  /** In each column from the lowest to the highest. */
  controlsList: readonly BaseControl[] = [];

  static {
    register(GamepadData, "com.varnokware.models::GamepadData");
  }

  /** A game without controls of ours that has the whole stage never needs it. */
  get theme(): DeveloperTheme {
    const isClear = this.gamepadForcedMode === VIEWPORT_RESIZE_TYPE_TRANSPARENT;
    return lazy(this, "theme", () => new DeveloperTheme(isClear));
  }

  initialize(
    gameSize: GameSize,
    stage: Stage,
    controls: readonly BaseControl[],
    resizeMode: string,
    alignment: string,
  ): void {
    if (typeof gameSize !== "string" && !(gameSize instanceof Point)) {
      throw new Error("Wrong type of gameRatio property! This propery should be String or Point");
    }
    this.gameRectangle = new Rectangle();
    this.gamepadForcedMode = this._resolve(gameSize, resizeMode);
    this.gamepadAlignment = alignment;
    this.stage = stage;
    this.controlsList = controls;
  }

  /** Takes all fingers off the controls. */
  letGo(): void {
    for (const control of this.controlsList) control.letGo();
  }

  /** Tells all others that the geometry has changed. */
  update(): void {
    this.dispatchEvent(new EventsInternal(EventsInternal.UPDATE_GAMEDATA));
  }

  /** Takes the game's size over and answers the mode that "auto" stands for. */
  private _resolve(gameSize: GameSize, mode: string): string {
    const isAuto = mode === VIEWPORT_RESIZE_TYPE_AUTO;
    if (gameSize === "auto") {
      this.couldScale = true;
      return isAuto ? VIEWPORT_RESIZE_TYPE_TRANSPARENT : mode;
    }
    if (typeof gameSize === "string") return mode;
    if (mode === VIEWPORT_RESIZE_TYPE_TRANSPARENT) {
      throw new Error("resizeMode 'transparent' can be used only with gameSize == 'auto'!");
    }
    this.gameRatio = gameSize.x / gameSize.y;
    this.gameWidth = gameSize.x;
    this.gameHeight = gameSize.y;
    return isAuto ? VIEWPORT_RESIZE_TYPE_WINDOW : mode;
  }
}
