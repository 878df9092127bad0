import type { DisplayObject } from "../../display/DisplayObject";
import { declareInterface } from "../../kernel/register";
import type { BitmapData } from "./BitmapData";

/** What can be drawn into a bitmap. Both classes carry the mark. */
export type IBitmapDrawable = BitmapData | DisplayObject;
export const IBitmapDrawable = declareInterface<IBitmapDrawable>("zovir.display::IBitmapDrawable");
