import type { PointerSource } from "./pointerInput";

/** Stands for the mouse event that a touch amounts to. */
export class TouchAsMouse implements PointerSource {
  type = "";
  pageX = 0;
  pageY = 0;
  private _source: TouchEvent | null = null;

  setTo(type: string, source: TouchEvent, { pageX, pageY }: Touch): this {
    this.type = type;
    this.pageX = pageX;
    this.pageY = pageY;
    this._source = source;
    return this;
  }

  get button(): number {
    return 0;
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
