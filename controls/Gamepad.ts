import type { Stage } from "zovir/display";
import { Error } from "zovir/errors";
import type { Rectangle } from "zovir/geom";
import { lazy, register } from "zovir/model";
import { EventsInternal } from "./events/EventsInternal";
import { GamepadEvent } from "./events/GamepadEvent";
import { GamepadEventsDispatcher } from "./events/GamepadEventsDispatcher";
import { GamepadConstants } from "./GamepadConstants";
import { ControlsManager } from "./managers/ControlsManager";
import { GUIManager } from "./managers/GUIManager";
import { InputRouter } from "./managers/InputRouter";
import { GamepadData, type GameSize } from "./models/GamepadData";
import { Varnok } from "./sdk/Varnok";
import type { BaseControl } from "./touch/BaseControl";
import { Utils } from "./Utils";

/**
 * The layer's one entrance for games: it tells them which rectangle of the stage is theirs, by a
 * "viewport" event on the stage, and lays controls for thumbs around it.
 */
export class Gamepad extends GamepadConstants {
  private readonly _gamepadData = new GamepadData();
  private readonly _gamepadControl = new ControlsManager(this._gamepadData);
  /** Null for a game that has the whole stage to itself. */
  private _gamepadGUI: GUIManager | null = null;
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
   * after this call, to find the new rectangle there. Controls stand in their column from the lowest
   * to the highest; only phones and tablets have them.
   */
  static initialize(
    stage: Stage,
    gameSize: GameSize,
    controls: readonly BaseControl[] | null = null,
    _themeName: string | null = null,
    resizeMode: string = Gamepad.VIEWPORT_RESIZE_TYPE_AUTO,
    alignment: string = Gamepad.CONTROLS_ALIGNMENT_TYPE_BOTTOM,
  ): void {
    Gamepad._instance._initialize(stage, gameSize, controls ?? [], resizeMode, alignment);
  }

  /** The game's rectangle in pixels of the stage; null before `initialize`. */
  static get viewport(): Rectangle | null {
    return Gamepad._instance._gamepadData.gameRectangle;
  }

  /** All controls, or those of some types. */
  static getControlList(types: readonly string[] | null = null): BaseControl[] {
    const { controlsList } = Gamepad._instance._gamepadData;
    if (!types?.length) return [...controlsList];
    return controlsList.filter(({ controlType }) => types.includes(controlType));
  }

  /** The first control of the type. */
  static getControl(controlType: string): BaseControl | null {
    return Gamepad.getControlList([controlType])[0] ?? null;
  }

  static getControlByID(id: number): BaseControl | null {
    return Gamepad.getControlList().find(({ controlID }) => controlID === id) ?? null;
  }

  static setControlsVisible(visible: boolean): void {
    for (const control of Gamepad.getControlList()) control.visible = visible;
  }

  private _initialize(
    stage: Stage,
    gameSize: GameSize,
    controls: readonly BaseControl[],
    resizeMode: string,
    alignment: string,
  ): void {
    if (this._initGamepad) throw new Error("can't call initialize more then once");
    const data = this._gamepadData;
    GamepadEventsDispatcher.setStage(stage);
    data.initialize(gameSize, stage, controls, resizeMode, alignment);
    this._gamepadControl.initialize();
    const hasControls = controls.length > 0 && Utils.isMobile();
    const isFramed = data.gamepadForcedMode !== Gamepad.VIEWPORT_RESIZE_TYPE_TRANSPARENT;
    if (hasControls || isFramed) this._gamepadGUI = new GUIManager(data);
    this._update();
    this._initGamepad = true;
    if (hasControls) new InputRouter(data).listen();
    Varnok.ui.animateTo(data.gameRectangle!, (progress, isDone = false) =>
      this._gamepadGUI?.appear(progress, isDone),
    );
  }

  /** The views, the SDK's loader and the game follow the new geometry. */
  private _update(): void {
    const rectangle = this._gamepadData.gameRectangle!;
    this._gamepadGUI?.update();
    Varnok.ui.updateAnimationRect(rectangle);
    GamepadEventsDispatcher.sendEvent(new GamepadEvent(GamepadEvent.VIEWPORT, rectangle));
  }
}
