import { Event } from "zovir/events";
import { register } from "zovir/model";
import { Capabilities } from "zovir/system";
import { GamepadConstants } from "../GamepadConstants";
import type { GamepadData } from "../models/GamepadData";
import { Utils } from "../Utils";
import { ControlLayout, widestOf } from "./ControlLayout";
import { fitGame } from "./gameRectangle";

/** Heights of screens in inches: on the smaller ones controls are larger and stand higher. */
const SMALL_SCREEN = 2.5;
const LARGE_SCREEN = 8;
const EXTRA_SCALE = 0.5;
/** Where a column has its middle, as a share of the stage's height. */
const SMALL_CENTER = 0.5;
const LARGE_CENTER = 0.65;

/** After each resize, finds the game's rectangle and lays the controls out beside it or over it. */
export class ControlsManager {
  private readonly _layout = new ControlLayout(this._data);

  static {
    register(ControlsManager, "com.varnokware.managers::ControlsManager");
  }

  constructor(private readonly _data: GamepadData) {}

  /** When it returns, all is in place for the present stage. */
  initialize(): void {
    for (const control of this._data.controlsList) {
      control.guiModel = this._data.theme.getModel(control.controlType);
    }
    if (this._data.controlsList.length > 0) this._layout.check();
    this._layOut();
    this._data.stage!.addEventListener(Event.RESIZE, this.onResize);
  }

  onResize(): void {
    this._layOut();
    this._data.update();
  }

  private _layOut(): void {
    const { controlsList, stage } = this._data;
    if (controlsList.length === 0) {
      fitGame(this._data, 0);
      return;
    }
    // A stick that is away under a finger goes back to its place first.
    this._data.letGo();
    const scale = this._scaleOf(stage!.stageWidth, stage!.stageHeight);
    for (const control of controlsList) control.updateRectScale(scale);
    fitGame(this._data, Utils.isMobile() ? widestOf(controlsList) : 0);
    const share = shareOfScreen();
    this._layout.place(scale, EXTRA_SCALE * (1 - share), this._centerOf(share));
  }

  /** The theme is as wide as the longer side of the stage, or as high as the shorter one. */
  private _scaleOf(width: number, height: number): number {
    const { baseWidth, baseHeight } = this._data.theme;
    return Math.min(Math.max(width, height) / baseWidth, Math.min(width, height) / baseHeight);
  }

  private _centerOf(share: number): number {
    const { stage, gamepadForcedMode, gamepadAlignment } = this._data;
    const height = stage!.stageHeight;
    const isAtBottom =
      gamepadForcedMode === GamepadConstants.VIEWPORT_RESIZE_TYPE_TRANSPARENT &&
      gamepadAlignment === GamepadConstants.CONTROLS_ALIGNMENT_TYPE_BOTTOM;
    if (isAtBottom) return height;
    return height * (SMALL_CENTER + share * (LARGE_CENTER - SMALL_CENTER));
  }
}

/** From 0 on small screens to 1 on large ones. */
function shareOfScreen(): number {
  const inches = Capabilities.screenResolutionY / Capabilities.screenDPI;
  const share = (inches - SMALL_SCREEN) / (LARGE_SCREEN - SMALL_SCREEN);
  return Math.min(Math.max(share, 0), 1);
}
