import type { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { SoundTransform } from "../media/SoundTransform";
import type { DisplayObject } from "./DisplayObject";
import { DisplayObjectContainer } from "./DisplayObjectContainer";
import { startDrag, stopDrag } from "./drag";
import { exposeContent } from "./engine/dirty";
import { SpriteInternal } from "./engine/SpriteInternal";
import { Rectangle } from "./geometry/Rectangle";
import { Graphics } from "./graphics/Graphics";
import { pointer } from "./pointer";

/** A container with a drawing of its own, which can serve as a button and be dragged. */
export class Sprite extends DisplayObjectContainer {
  declare __internal: SpriteInternal;
  _buttonMode!: boolean;
  _useHandCursor!: boolean;
  _soundTransform!: SoundTransform | null;

  static {
    const fields = Sprite.prototype;
    fields._buttonMode = false;
    fields._useHandCursor = true;
    fields._soundTransform = null;
    register(Sprite, "zovir.display::Sprite");
  }

  get graphics(): Graphics {
    exposeContent(this.__internal);
    this.__internal._graphics ??= new Graphics();
    return this.__internal._graphics;
  }

  get buttonMode(): boolean {
    return this._buttonMode;
  }
  set buttonMode(value: boolean) {
    this._buttonMode = Boolean(value);
  }

  get useHandCursor(): boolean {
    return this._useHandCursor;
  }
  set useHandCursor(value: boolean) {
    this._useHandCursor = Boolean(value);
  }

  /** Sprites that serve as buttons can be reached by key unless the program says otherwise. */
  override get tabEnabled(): boolean {
    return this.__tabEnabled ?? this._buttonMode;
  }

  get soundTransform(): SoundTransform {
    this._soundTransform ??= new SoundTransform();
    return this._soundTransform;
  }
  set soundTransform(value: SoundTransform | null) {
    this._soundTransform = strict(value, SoundTransform);
  }

  /** Takes the pointer on behalf of this sprite. */
  get hitArea(): Sprite | null {
    return this.__internal._hitArea;
  }
  set hitArea(value: Sprite | null) {
    this.__internal.__setHitArea(strict(value, Sprite));
  }

  /** The topmost object under the pointer that is no part of this sprite. */
  get dropTarget(): DisplayObject | null {
    const under = this.stage?.getObjectsUnderPoint(pointer) ?? [];
    return under.findLast((object) => !this.__contains(object)) ?? null;
  }

  /** The sprite follows the pointer; with `lockCenter` its origin does. */
  startDrag(lockCenter = false, bounds: Rectangle | null = null): void {
    startDrag(this, Boolean(lockCenter), strict(bounds, Rectangle));
  }

  stopDrag(): void {
    stopDrag(this);
  }

  startTouchDrag(_touchPointID: int, lockCenter = false, bounds: Rectangle | null = null): void {
    startDrag(this, Boolean(lockCenter), strict(bounds, Rectangle));
  }

  stopTouchDrag(_touchPointID: int): void {
    stopDrag(this);
  }

  override toString(): string {
    return "[object Sprite]";
  }

  override __createInternal(): SpriteInternal {
    return new SpriteInternal(this);
  }
}
