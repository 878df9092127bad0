import { Mouse } from "../../events/input/Mouse";
import { MouseCursor } from "../../events/input/MouseCursor";
import { MouseEvent } from "../../events/input/MouseEvent";
import type { DisplayObject } from "../DisplayObject";
import type { InteractiveObject } from "../InteractiveObject";
import { SimpleButton } from "../SimpleButton";
import { Sprite } from "../Sprite";
import type { Stage } from "../Stage";
import { sendMouse } from "./targets";

/** An object under the pointer and those around it, the innermost first. */
class Chain {
  readonly objects: (InteractiveObject | null)[] = [];
  length = 0;

  /** Entries beyond the length are emptied, so that nothing is held. */
  setTo(innermost: InteractiveObject | null): this {
    const before = this.length;
    this.length = 0;
    for (let at: DisplayObject | null = innermost; at !== null; at = at.__internal.__parent) {
      this.objects[this.length++] = at as InteractiveObject;
    }
    for (let i = this.length; i < before; i++) this.objects[i] = null;
    return this;
  }
}

/** Tells objects that the pointer comes over them or leaves them, and shows the cursor they want. */
export class Hover {
  private _target: InteractiveObject | null = null;
  private _chain = new Chain();
  private _formerChain = new Chain();

  constructor(private readonly _stage: Stage) {}

  /** With null, the pointer is nowhere. */
  moveTo(target: InteractiveObject | null, event: MouseEvent): void {
    const former = this._target;
    if (target !== former) this._change(target, former, event);
    const cursor = cursorOf(target);
    if (Mouse.systemCursor !== cursor) Mouse.systemCursor = cursor;
  }

  private _change(
    target: InteractiveObject | null,
    former: InteractiveObject | null,
    event: MouseEvent,
  ): void {
    this._target = target;
    const left = this._chain;
    const entered = this._formerChain.setTo(target);
    this._chain = entered;
    this._formerChain = left;
    if (former !== null) {
      sendMouse(this._stage, former, event, MouseEvent.MOUSE_OUT, target);
      this._roll(left, entered, event, MouseEvent.ROLL_OUT, target);
    }
    if (target !== null) {
      sendMouse(this._stage, target, event, MouseEvent.MOUSE_OVER, former);
      this._roll(entered, left, event, MouseEvent.ROLL_OVER, former);
    }
    left.setTo(null);
  }

  /** Sends the event to the objects of one chain that are not in the other. */
  private _roll(
    { objects, length }: Chain,
    other: Chain,
    event: MouseEvent,
    type: string,
    related: InteractiveObject | null,
  ): void {
    for (let i = 0; i < length; i++) {
      const object = objects[i];
      if (object === null || other.objects.includes(object)) continue;
      sendMouse(this._stage, object, event, type, related, false);
    }
  }
}

/** Text fields, which live in a room above, choose their own cursor. */
interface WithCursor {
  readonly _cursorType?: number;
}
const TEXT_CURSORS = [null, MouseCursor.IBEAM, MouseCursor.BUTTON];

function cursorOf(target: InteractiveObject | null): string | null {
  for (let at: DisplayObject | null = target; at !== null; at = at.__internal.__parent) {
    const ofText = TEXT_CURSORS[(at as WithCursor)._cursorType ?? 0];
    if (ofText) return ofText;
    const isButton = at instanceof Sprite ? at._buttonMode : at instanceof SimpleButton;
    if (isButton && (at as Sprite | SimpleButton).useHandCursor) return MouseCursor.BUTTON;
  }
  return null;
}
