import { type DisplayObject, type MovieClip, Sprite } from "zovir/display";
import { ColorTransform } from "zovir/geom";
import { register } from "zovir/model";
import { EventsInternal } from "../events/EventsInternal";
import type { ButtonState } from "../models/buttonNames";
import { type ControlModel, NO_TOUCH } from "../models/ControlModel";
import type { GUIModel } from "../models/GUIModel";

/** Frames of a part of a skin. */
const UP = 1;
const DOWN = 2;
const DISABLED = 3;

const plain = new ColorTransform();
const dimmed = new ColorTransform(0.5, 0.5, 0.5, 0.5);

/** Of one button of a control. */
export interface ButtonLook {
  readonly state: ButtonState;
  readonly enabled: boolean;
  readonly visible: boolean;
}

/** Shows a control by its skin, whose parts have a frame for each state. */
export class BaseComponent<M extends ControlModel = ControlModel> extends Sprite {
  protected readonly skin: MovieClip;
  /** The icons that lie on the buttons now, by key. */
  private readonly _icons = new Map<number, DisplayObject>();

  static {
    register(BaseComponent, "com.varnokware.ui.base::BaseComponent");
  }

  constructor(
    protected readonly model: M,
    protected readonly gui: GUIModel,
  ) {
    super();
    this.skin = new gui.graphicClass();
    this.addChild(this.skin);
    // Touches reach the control by the place alone.
    this.mouseEnabled = false;
    this.mouseChildren = false;
    model.addEventListener(EventsInternal.CONTROL_UPDATE, this.refresh);
    model.addEventListener(EventsInternal.CONTROL_STATE_CHANGE, this.refresh);
  }

  /** After the layout has changed. */
  update(): void {
    const { skin, model, gui } = this;
    skin.scaleX = model.controlScale;
    skin.scaleY = model.controlScale;
    skin.rotation = gui.angle;
    if (gui.angle !== 0) {
      const { x, y } = skin.getBounds(this);
      skin.x -= x;
      skin.y -= y;
    }
    this.refresh();
  }

  /** After the control has changed. */
  refresh(): void {
    this.x = this.model.controlBounds.x;
    this.y = this.model.controlBounds.y;
    this.visible = this.model.visible;
    this.paint();
    this._placeIcons();
  }

  private _placeIcons(): void {
    for (const [keyCode, { picture, x, y }] of this.model.icons) {
      const former = this._icons.get(keyCode);
      if (former !== picture) {
        if (former) this.removeChild(former);
        this.addChild(picture);
        this._icons.set(keyCode, picture);
      }
      const button = this.partFor(keyCode).getBounds(this);
      const now = picture.getBounds(this);
      picture.x += button.x + button.width / 2 + x - now.x - now.width / 2;
      picture.y += button.y + button.height / 2 + y - now.y - now.height / 2;
    }
  }

  /** The button of that key. */
  protected partFor(_keyCode: number): DisplayObject {
    return this.skin;
  }

  protected paint(): void {
    this.show(this.skin, { state: this.model.buttonState, enabled: true, visible: true });
  }

  /** A solid part that is disabled is dimmed; a clear one without a picture for that disappears. */
  protected show(part: MovieClip, { state, enabled, visible }: ButtonLook): void {
    const isOn = enabled && this.model.enabled;
    const frame = isOn ? (state === "down" ? DOWN : UP) : DISABLED;
    const hasFrame = frame <= part.totalFrames;
    part.gotoAndStop(hasFrame ? frame : UP);
    part.visible = visible && (isOn || hasFrame || !this.gui.isClear);
    part.transform.colorTransform = isOn || this.gui.isClear ? plain : dimmed;
  }

  /** Of sticks and wheels, which are down as long as a finger holds them. */
  protected get heldLook(): ButtonLook {
    const state = this.model.touchPointID === NO_TOUCH ? "up" : "down";
    return { state, enabled: true, visible: true };
  }
}

/** A part of a skin, which the symbol's row promises. */
export function partOf(clip: object, name: string): MovieClip {
  return (clip as Readonly<Record<string, MovieClip>>)[name];
}
