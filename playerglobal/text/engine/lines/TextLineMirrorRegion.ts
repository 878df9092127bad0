/*
 * Passes the events of a stretch of a line on to the mirror, a dispatcher outside the display
 * list. Pointer events arrive on two paths: the line hands over its own through __dispatchMouse,
 * and pictures that take input are heard through their holders by way of __listenTo. Stage changes
 * come separately, through __broadcastSetStage.
 */
import { Point } from "../../../display/geometry/Point";
import type { Rectangle } from "../../../display/geometry/Rectangle";
import type { Stage } from "../../../display/Stage";
import { Event } from "../../../events/Event";
import type { EventDispatcher } from "../../../events/EventDispatcher";
import { MouseEvent } from "../../../events/input/MouseEvent";
import { AS3Object } from "../../../kernel/AS3Object";
import { register } from "../../../kernel/register";
import type { ContentElement } from "./ContentElement";
import type { TextLine } from "./TextLine";

/**
 * A holder hears of its picture's events only as they bubble up, so these are the types worth
 * listening for.
 */
const BUBBLING = [
  MouseEvent.CLICK,
  MouseEvent.DOUBLE_CLICK,
  MouseEvent.MOUSE_DOWN,
  MouseEvent.MOUSE_MOVE,
  MouseEvent.MOUSE_OUT,
  MouseEvent.MOUSE_OVER,
  MouseEvent.MOUSE_UP,
  MouseEvent.MOUSE_WHEEL,
  MouseEvent.RIGHT_CLICK,
  MouseEvent.RIGHT_MOUSE_DOWN,
  MouseEvent.RIGHT_MOUSE_UP,
];

/** The part of a line whose events somebody wants. */
export class TextLineMirrorRegion extends AS3Object {
  private _hasStage = false;

  static {
    register(TextLineMirrorRegion, "zovir.text.engine::TextLineMirrorRegion");
  }

  constructor(
    readonly textLine: TextLine,
    readonly nextRegion: TextLineMirrorRegion | null,
    readonly previousRegion: TextLineMirrorRegion | null,
    readonly mirror: EventDispatcher,
    readonly element: ContentElement,
    readonly bounds: Rectangle,
  ) {
    super();
  }

  /** Of a picture, only what it shows counts. */
  __dispatchMouse(event: MouseEvent): boolean {
    const { localX, localY } = event;
    // The box is already turned like the line, so the event's local point can be compared as it
    // is.
    if (!this.bounds.__contains(localX, localY)) return false;
    const atom = this.textLine.__getAtomIndexAtLocalPoint(localX, localY);
    // Between atoms the index is -1, which finds no cluster and hence no picture; the box alone
    // then decides.
    const graphic = this.textLine._clusters[atom]?._graphic?.graphic ?? null;
    // The event itself knows no place on the stage before it is on its way.
    const { x, y } = this.textLine.localToGlobal(new Point(localX, localY));
    if (graphic !== null && !graphic.hitTestPoint(x, y, true)) return false;
    this.mirror.dispatchEvent(event);
    // The answer is false whether or not the mirror heard the event, and the line goes on to its
    // own listeners either way.
    return false;
  }

  /** Pictures that take input themselves get the events first. */
  __listenTo(holder: EventDispatcher): void {
    for (const type of BUBBLING) {
      holder.addEventListener(type, (event) => this.mirror.dispatchEvent(event));
    }
  }

  __broadcastSetStage(stage: Stage | null, silent: boolean): void {
    const hasStage = stage !== null;
    // Only a change between having a stage and having none counts; going straight from one stage
    // to another tells the mirror nothing.
    if (hasStage === this._hasStage) return;
    // Noted even when silent, so that a later removal is still recognized as a change.
    this._hasStage = hasStage;
    const type = hasStage ? Event.ADDED_TO_STAGE : Event.REMOVED_FROM_STAGE;
    if (!silent) this.mirror.dispatchEvent(new Event(type));
  }
}
