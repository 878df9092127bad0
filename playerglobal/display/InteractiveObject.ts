import { DisplayObject } from "./DisplayObject";

/** Takes pointer and keyboard input. */
export class InteractiveObject extends DisplayObject {}
