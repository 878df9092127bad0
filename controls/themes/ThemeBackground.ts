import { Sprite } from "zovir/display";
import { register } from "zovir/model";

/** What fills the page around a game that does not. */
export class ThemeBackground extends Sprite {
  static {
    register(ThemeBackground, "com.varnokware.ui.base::ThemeBackground");
  }

  /** Lays itself out around a game whose corner is at x, y, on a stage of the given size. */
  DrawBG(_x: number, _y: number, _width: number, _height: number): void {}
}
