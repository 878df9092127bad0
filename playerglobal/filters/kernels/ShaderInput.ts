import { AS3Object } from "../../kernel/AS3Object";
import { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";

/** A picture that a kernel reads. The first one is that which is filtered or filled. */
export class ShaderInput extends AS3Object {
  /** A `BitmapData`. */
  input: object | null = null;
  /** Of the program's textures. */
  __registerIndex = 0;
  private _width: int = 0;
  private _height: int = 0;

  static {
    register(this, "zovir.display::ShaderInput", { dynamic: true });
  }

  constructor(
    readonly __name: string,
    readonly channels: int,
    readonly index: int,
  ) {
    super();
  }

  get width(): int {
    return this._width;
  }
  set width(value: int) {
    this._width = int(value);
  }
  get height(): int {
    return this._height;
  }
  set height(value: int) {
    this._height = int(value);
  }
}
