import type { Stage } from "zovir/display";
import { Error } from "zovir/errors";
import type { Rectangle } from "zovir/geom";
import { lazy, register } from "zovir/model";
import { EventsInternal } from "./events/EventsInternal";
import { GamepadEvent } from "./events/GamepadEvent";
import { GamepadEventsDispatcher } from "./events/GamepadEventsDispatcher";
import { GamepadConstants } from "./GamepadConstants";
import { ControlsManager } from "./managers/ControlsManager";
import { GamepadData, type GameSize } from "./models/GamepadData";

/**
 * The layer's one entrance for games: it tells them which rectangle of the stage is theirs, by a
 * "viewport" event on the stage, and lays controls for thumbs around it.
 */
export class Gamepad extends GamepadConstants {
  private readonly _gamepadData = new GamepadData();
  private readonly _gamepadControl = new ControlsManager(this._gamepadData);
  private _initGamepad = false;

  static {
    register(Gamepad, "com.varnokware::Gamepad");
  }

  private static get _instance(): Gamepad {
    return lazy(Gamepad, "_instance", () => new Gamepad());
  }

  constructor() {
    super();
    this._gamepadData.addEventListener(EventsInternal.UPDATE_GAMEDATA, () => this._update());
  }

  /**
   * Sends the first "viewport" before it returns. A game that listens for "resize" itself does so
   * after this call, to find the new rectangle there.
   */
  static initialize(
    stage: Stage,
    gameSize: GameSize,
    _controls: readonly never[] | null = null,
    _themeName: string | null = null,
    resizeMode: string = Gamepad.VIEWPORT_RESIZE_TYPE_AUTO,
    alignment: string = Gamepad.CONTROLS_ALIGNMENT_TYPE_BOTTOM,
  ): void {
    Gamepad._instance._initialize(gameSize, stage, resizeMode, alignment);
  }

  /** The game's rectangle in pixels of the stage; null before `initialize`. */
  static get viewport(): Rectangle | null {
    return Gamepad._instance._gamepadData.gameRectangle;
  }

  private _initialize(gameSize: GameSize, stage: Stage, mode: string, alignment: string): void {
    if (this._initGamepad) throw new Error("can't call initialize more then once");
    GamepadEventsDispatcher.setStage(stage);
    this._gamepadData.initialize(gameSize, stage, mode, alignment);
    this._gamepadControl.initialize();
    this._update();
    this._initGamepad = true;
  }

  private _update(): void {
    const { gameRectangle } = this._gamepadData;
    GamepadEventsDispatcher.sendEvent(new GamepadEvent(GamepadEvent.VIEWPORT, gameRectangle!));
  }
}
