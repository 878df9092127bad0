import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";

interface FontParams {
  readonly _ascent: int;
  readonly _descent: int;
  readonly _style: string;
}

const params = new Map<string, FontParams>();

/** What is known of a font before it is loaded, under its hash key. */
export class FontDeferredParams {
  static {
    register(FontDeferredParams, "zovir.__native.text::FontDefferedParams", { plain: true });
  }

  static push(key: string, ascent: int, descent: int, style: string): void {
    params.set(key, { _ascent: ascent, _descent: descent, _style: style });
  }

  static pop(key: string): FontParams | null {
    return params.get(key) ?? null;
  }
}
