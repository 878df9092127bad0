/*
 * Gives a touch the shape of a mouse event, so that the pointer can handle it as one. Touches
 * refills a single instance through setTo: type and place are copied, the rest is read from the
 * held browser event.
 */
import type { PointerSource } from "./Pointer";

/** Stands for the mouse event that a touch amounts to. */
export class TouchAsMouse implements PointerSource {
  type = "";
  clientX = 0;
  clientY = 0;
  readonly button = 0;
  readonly isTouch = true;
  /**
   * Null until the first setTo; the getters below throw before that.
   */
  private _source: TouchEvent | null = null;

  setTo(type: string, source: TouchEvent, { clientX, clientY }: Touch): this {
    this.type = type;
    this.clientX = clientX;
    this.clientY = clientY;
    this._source = source;
    return this;
  }

  get target(): EventTarget | null {
    return this._source!.target;
  }
  get ctrlKey(): boolean {
    return this._source!.ctrlKey;
  }
  get altKey(): boolean {
    return this._source!.altKey;
  }
  get shiftKey(): boolean {
    return this._source!.shiftKey;
  }
  get isCanceled(): boolean {
    // Both touchend and touchcancel arrive as "mouseup" in type, so only the source can tell them
    // apart.
    return this._source!.type === "touchcancel";
  }
  get cancelable(): boolean {
    return this._source!.cancelable;
  }
  get defaultPrevented(): boolean {
    return this._source!.defaultPrevented;
  }
  preventDefault(): void {
    this._source!.preventDefault();
  }
  stopPropagation(): void {
    this._source!.stopPropagation();
  }
}
