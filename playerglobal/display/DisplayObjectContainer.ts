import { InteractiveObject } from "./InteractiveObject";

/** Keeps an ordered list of children, the lowest first. */
export class DisplayObjectContainer extends InteractiveObject {}
