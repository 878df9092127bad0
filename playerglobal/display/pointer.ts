import { Point } from "./geometry/Point";

/** Where the pointer is, in stage coordinates; the stage's input writes it. */
export const pointer = new Point();
