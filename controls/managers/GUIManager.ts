import { Shape, Sprite } from "zovir/display";
import { Event } from "zovir/events";
import { register } from "zovir/model";
import { GamepadConstants } from "../GamepadConstants";
import type { GamepadData } from "../models/GamepadData";
import { Varnok } from "../sdk/Varnok";
import type { BaseComponent } from "../themes/BaseComponent";
import type { ThemeBackground } from "../themes/ThemeBackground";
import { Utils } from "../Utils";

const WHITE = "ffffff";

/** What the layer shows: the controls above the game, and a frame around one that needs it. */
export class GUIManager {
  private readonly _container = new Sprite();
  /** Null where the game has the whole stage. */
  private readonly _ground: ThemeBackground | null = null;
  private readonly _views: readonly BaseComponent[];
  /** Lies over the game, in the colour of the SDK's loader, until that has reached its place. */
  private readonly _sheet = new Shape();
  private readonly _color = loaderColor();

  static {
    register(GUIManager, "com.varnokware.managers::GUIManager");
  }

  constructor(private readonly _data: GamepadData) {
    const { theme, controlsList } = _data;
    const stage = _data.stage!;
    if (_data.gamepadForcedMode !== GamepadConstants.VIEWPORT_RESIZE_TYPE_TRANSPARENT) {
      this._ground = theme.createBGComponent();
      stage.addChildAt(this._ground, 0);
    }
    this._container.mouseEnabled = false;
    this._container.mouseChildren = false;
    stage.addChild(this._container);
    stage.addEventListener(Event.ADDED, this.keepOrder);
    this._views = (Utils.isMobile() ? controlsList : [])
      .filter(({ controlType }) => controlType !== GamepadConstants.CONTROL_TYPE_START_BUTTON)
      .map(({ controlType, model }) => theme.createComponent(controlType, model));
    for (const view of this._views) this._container.addChild(view);
    this._container.addChild(this._sheet);
  }

  /** After the layout has changed. */
  update(): void {
    const { offsetX, offsetY, stage } = this._data;
    this._ground?.DrawBG(offsetX, offsetY, stage!.stageWidth, stage!.stageHeight);
    for (const view of this._views) view.update();
  }

  /** Whatever the game puts on the stage lies between the two. Runs for each object that is added. */
  keepOrder(): void {
    const stage = this._data.stage!;
    const top = stage.numChildren - 1;
    if (stage.getChildAt(top) !== this._container) stage.setChildIndex(this._container, top);
    const ground = this._ground;
    if (ground && stage.getChildAt(0) !== ground) stage.setChildIndex(ground, 0);
  }

  /**
   * Follows the SDK's loader, which shrinks from the whole stage into the game's rectangle. `progress`
   * goes from 0 to 1.
   */
  appear(progress: number, isDone: boolean): void {
    const { gameRectangle, stage } = this._data;
    // The loader keeps its size, and a sheet would only hide the game.
    if (this._ground === null) return;
    const { stageWidth, stageHeight } = stage!;
    const { width, height } = gameRectangle!;
    const first = Math.max(stageWidth / width, stageHeight / height);
    const scale = isDone ? 1 : first - (first - 1) * progress;
    this._container.scaleX = scale;
    this._container.scaleY = scale;
    this._container.x = (stageWidth * (1 - scale)) / 2;
    this._container.y = (stageHeight * (1 - scale)) / 2;
    if (isDone) this._sheet.graphics.clear();
    else this._drawSheet();
  }

  private _drawSheet(): void {
    const { x, y, width, height } = this._data.gameRectangle!;
    const { graphics } = this._sheet;
    graphics.clear();
    graphics.beginFill(this._color);
    graphics.drawRect(x, y, width, height);
  }
}

/** The colour of the SDK's loader. */
function loaderColor(): number {
  const color = String(Varnok.ui.getStyle()?.preloaderBgColor ?? WHITE).replaceAll("#", "");
  return Number.parseInt(color, 16) || 0;
}
