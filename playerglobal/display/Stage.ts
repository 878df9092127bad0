import type { WebGLContext2D } from "../render/WebGLContext2D";
import { currentStage } from "./currentStage";
import { DisplayObjectContainer } from "./DisplayObjectContainer";

/** Root of the display list and clock of the runtime. */
export class Stage extends DisplayObjectContainer {
  static sFrameNumber = 0;

  mId!: number;
  _frameRate!: number;
  __ctx!: WebGLContext2D | null;

  static get sCurrent(): Stage | null {
    return currentStage.current;
  }
  static set sCurrent(stage: Stage | null) {
    currentStage.current = stage;
  }
}
