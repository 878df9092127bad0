import { Bitmap, BitmapData, type DisplayObject } from "zovir/display";
import { EventDispatcher } from "zovir/events";
import type { Matrix } from "zovir/geom";
import { register, uint } from "zovir/model";
import { EventsInternal } from "../events/EventsInternal";
import { GamepadEventsDispatcher } from "../events/GamepadEventsDispatcher";
import { GamepadKeyboardEvent } from "../events/GamepadKeyboardEvent";
import { type ControlModel, NO_TOUCH } from "../models/ControlModel";
import type { GUIModel } from "../models/GUIModel";

/**
 * Something under the player's thumbs that makes touches into the events of a keyboard, a stick or a
 * wheel. The layer lays it out and tells it of touches, in pixels of the stage.
 */
export abstract class BaseControl<M extends ControlModel = ControlModel> extends EventDispatcher {
  /** How the theme shows it; the layer sets it. */
  guiModel: GUIModel | null = null;

  static {
    register(BaseControl, "com.varnokware.controls.base::BaseControl", { plain: true });
  }

  constructor(
    readonly model: M,
    readonly controlType: string,
    /** By which a game finds it again. */
    public controlID = -1,
  ) {
    super();
  }

  get position(): string {
    return this.model.position;
  }

  get visible(): boolean {
    return this.model.visible;
  }
  set visible(value: boolean) {
    this.model.visible = value;
    if (!value) this.letGo();
  }

  get enabled(): boolean {
    return this.model.enabled;
  }
  set enabled(value: boolean) {
    this.model.enabled = value;
    if (!value) this.letGo();
  }

  /** Puts a picture onto the middle of a key's button; a matrix turns, stretches and moves it. */
  setButtonIcon(keyCode: number, icon: DisplayObject | BitmapData, matrix?: Matrix | null): void {
    const data = new BitmapData(Math.ceil(icon.width), Math.ceil(icon.height), true, 0);
    data.draw(icon);
    const picture = new Bitmap(data);
    if (matrix) picture.transform.matrix = matrix;
    this.model.icons.set(uint(keyCode), { picture, x: matrix?.tx ?? 0, y: matrix?.ty ?? 0 });
    this.model.tell(EventsInternal.CONTROL_STATE_CHANGE);
  }

  updateRectScale(scale: number): void {
    const { model, guiModel } = this;
    model.controlScale = scale;
    model.controlBounds.width = guiModel!.minAreaWidth * scale;
    model.controlBounds.height = guiModel!.minAreaHeight * scale;
  }

  /** Whether the control takes a touch that begins there. */
  hitTest(x: number, y: number): boolean {
    const { enabled, visible, touchPointID, controlHitArea } = this.model;
    return enabled && visible && touchPointID === NO_TOUCH && controlHitArea.contains(x, y);
  }

  isControlPressed(touchID: number): boolean {
    return this.model.touchPointID === touchID;
  }

  onMouseDown(_x: number, _y: number, touchID: number): void {
    this.model.touchPointID = touchID;
  }

  onMouseMove(_x: number, _y: number, _touchID: number): void {}

  onMouseUp(_x: number, _y: number, _touchID: number): void {
    this.model.touchPointID = NO_TOUCH;
  }

  /** Takes off whatever finger is on it. */
  letGo(): void {
    const { touchPointID } = this.model;
    if (touchPointID !== NO_TOUCH) this.onMouseUp(0, 0, touchPointID);
  }

  /** A key of the keyboard moves the picture of the control that stands for it; nothing is sent. */
  onKeyDown(_keyCode: number): void {}
  onKeyUp(_keyCode: number): void {}

  protected sendKey(type: string, keyCode: number): void {
    GamepadEventsDispatcher.sendEvent(new GamepadKeyboardEvent(type, keyCode, this));
  }
}
