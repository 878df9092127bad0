import type { MovieClip } from "zovir/display";

/** How a theme shows one kind of control. */
export interface GUIModel {
  /** The least size of its area, in the theme's own pixels. */
  readonly minAreaWidth: number;
  readonly minAreaHeight: number;
  /** The whole picture is turned by so many degrees. */
  readonly angle: number;
  /** Of the names of keys, taken in turn by one button after the other. Null: as drawn. */
  readonly textColors: readonly number[] | null;
  readonly textGlowColors: readonly number[] | null;
  /** The symbol that holds the picture. */
  readonly graphicClass: new () => MovieClip;
  /** The game is seen through it. */
  readonly isClear: boolean;
}
