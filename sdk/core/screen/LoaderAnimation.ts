import type { AnimationStep, SDKRectangle } from "../../contract";
import { bus } from "../emitter";
import { SdkEvent } from "../events";
import { rootLayer } from "./rootLayer";

/** In milliseconds. */
const STEP = 10;
const DURATION = 400;

/** Slow, fast, slow; from 0 to 1. */
function easeInOut(elapsed: number): number {
  const u = elapsed / (DURATION / 2);
  return u < 1 ? (u * u) / 2 : -((u - 1) * (u - 3) - 1) / 2;
}

/**
 * The splash shrinks to the game's place while the game grows into it. Both follow this one, which
 * takes the same time on slow devices: the game is ready behind it.
 */
export class LoaderAnimation {
  /** Whether the game has asked for it. */
  requested = false;
  /** In device pixels. */
  target: SDKRectangle | undefined;
  callback: AnimationStep | undefined;
  private startedAt = 0;
  private elapsed = 0;
  private timer = 0;
  private ended = () => {};

  animateTo(target: SDKRectangle, callback?: AnimationStep): void {
    this.target = { ...target };
    this.callback = callback;
    this.requested = true;
  }

  updateRect(target: SDKRectangle): void {
    this.target = { ...target };
    if (this.timer) this.emit();
  }

  /** Resolves at the end of the move. */
  play(): Promise<void> {
    clearInterval(this.timer);
    this.startedAt = performance.now();
    this.timer = window.setInterval(() => this.step(), STEP);
    return new Promise((resolve) => {
      this.ended = resolve;
    });
  }

  private step(): void {
    this.elapsed = Math.min(performance.now() - this.startedAt, DURATION);
    this.tell();
    if (this.elapsed < DURATION) return;
    clearInterval(this.timer);
    this.timer = 0;
    this.tell(true);
    bus.emit(SdkEvent.UI_ANIMATE_ENDED);
    this.ended();
  }

  private tell(...ended: [true?]): void {
    this.emit();
    if (typeof this.callback === "function") this.callback(easeInOut(this.elapsed), ...ended);
  }

  private emit(): void {
    const target = this.target && inPagePixels(this.target);
    bus.emit(SdkEvent.UI_UPDATE_LOADER, easeInOut(this.elapsed), target);
  }
}

function inPagePixels({ x, y, width, height }: SDKRectangle): SDKRectangle {
  const ratio = rootLayer.getPixelRatio();
  return { x: x / ratio, y: y / ratio, width: width / ratio, height: height / ratio };
}
