import { AS3Object } from "../../kernel/AS3Object";
import { register } from "../../kernel/register";

/** What the declaration of a parameter says about its values; each list has one entry. */
export interface ParameterRange {
  minValue?: number[];
  maxValue?: number[];
  defValue?: number[];
}

/** A value that a kernel is given for the whole picture. */
export class ShaderParameter extends AS3Object {
  /** One number for each component. */
  value: number[];
  declare readonly minValue?: number[];
  declare readonly maxValue?: number[];
  declare readonly defValue?: number[];
  /** Of the program's constants. */
  __registerIndex = 0;

  static {
    register(this, "zovir.display::ShaderParameter", { dynamic: true });
  }

  constructor(
    readonly __name: string,
    /** As the kernel's text has it. */
    readonly type: string,
    range: ParameterRange,
    readonly index: number,
  ) {
    super();
    Object.assign(this, range);
    this.value = [...(range.defValue ?? [])];
  }
}
