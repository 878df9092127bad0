import { Event } from "zovir/events";
import { Rectangle } from "zovir/geom";
import { register } from "zovir/model";
import type { GamepadData } from "../models/GamepadData";

/** Finds out, after each resize, where the game may draw. */
export class ControlsManager {
  static {
    register(ControlsManager, "com.varnokware.managers::ControlsManager");
  }

  constructor(private readonly _gameData: GamepadData) {}

  /** When it returns, the game's rectangle is the one for the present stage. */
  initialize(): void {
    this._gameData.stage!.addEventListener(Event.RESIZE, this.onResize);
    this._layOut();
  }

  onResize(): void {
    this._layOut();
    this._gameData.update();
  }

  private _layOut(): void {
    const data = this._gameData;
    const { stageWidth, stageHeight } = data.stage!;
    data.gameWidth = stageWidth;
    data.gameHeight = stageHeight;
    data.gameRectangle = new Rectangle(0, 0, stageWidth, stageHeight);
  }
}
