import { DisplayObject } from "../display/DisplayObject";
import { ArgumentError } from "../kernel/errors/topLevel";
import { register } from "../kernel/register";
import { StaticTextInternal } from "./StaticTextInternal";

/** Text that a file brings along as glyphs at their places. Programs cannot make any. */
export class StaticText extends DisplayObject {
  declare __internal: StaticTextInternal;

  static {
    register(StaticText, "zovir.text::StaticText");
  }

  constructor() {
    super();
    if (!this.__isFromFile()) {
      throw new ArgumentError("StaticText$ class cannot be instantiated.", 2012);
    }
  }

  get text(): string | null {
    return this.__internal.__text;
  }

  override toString(): string {
    return "[object StaticText]";
  }

  override __createInternal(): StaticTextInternal {
    return new StaticTextInternal(this);
  }

  /** True for the class that builds them from their tags. */
  __isFromFile(): boolean {
    return false;
  }
}
