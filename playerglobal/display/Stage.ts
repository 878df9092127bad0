import type { WebGLContext2D } from "../render/WebGLContext2D";
import { DisplayObjectContainer } from "./DisplayObjectContainer";

/** Root of the display list and clock of the runtime. */
export class Stage extends DisplayObjectContainer {
  static sCurrent: Stage | null = null;
  static sFrameNumber = 0;

  mId!: number;
  _frameRate!: number;
  __ctx!: WebGLContext2D | null;
}
