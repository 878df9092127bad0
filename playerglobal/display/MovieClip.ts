import { Error } from "../kernel/errors/Error";
import { ArgumentError } from "../kernel/errors/topLevel";
import { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import type { FrameLabel } from "../swf/FrameLabel";
import { Scene } from "./Scene";
import { Sprite } from "./Sprite";

const defaultScene = new Scene([], null, 1);

/** A sprite with a timeline; one that the program creates has a single frame. */
export class MovieClip extends Sprite {
  enabled!: boolean;
  trackAsMenu!: boolean;

  static {
    MovieClip.prototype.enabled = false;
    MovieClip.prototype.trackAsMenu = false;
    register(MovieClip, "zovir.display::MovieClip", { dynamic: true });
  }

  get currentFrame(): int {
    return 1;
  }
  get currentFrameLabel(): string | null {
    return null;
  }
  get currentLabel(): string | null {
    return null;
  }
  get currentLabels(): FrameLabel[] {
    return [];
  }
  get currentScene(): Scene {
    return defaultScene;
  }
  get scenes(): Scene[] {
    return [defaultScene];
  }
  get framesLoaded(): int {
    return 1;
  }
  get totalFrames(): int {
    return 1;
  }
  get isPlaying(): boolean {
    return false;
  }

  /** Takes pairs of a frame index, from 0, and the function that runs there, or null for none. */
  addFrameScript(..._scripts: unknown[]): void {}

  gotoAndPlay(frame: number | string, _scene: string | null = null): void {
    requireFrameNumber(frame);
  }
  gotoAndStop(frame: number | string, _scene: string | null = null): void {
    requireFrameNumber(frame);
  }
  nextFrame(): void {}
  nextScene(): void {}
  play(): void {}
  prevFrame(): void {}
  prevScene(): void {}
  stop(): void {}

  override toString(): string {
    return "[object MovieClip]";
  }
}

/** There are no labels; any whole number leads to the one frame. */
function requireFrameNumber(frame: unknown): void {
  const isWhole = frame !== null && frame !== undefined && Number(frame) === int(frame);
  if (!isWhole) Error.throwError(ArgumentError, 2109, String(frame));
}
