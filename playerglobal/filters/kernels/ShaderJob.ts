/*
 * Keeps a shader, a target and a size as they were given, and does no work with them. Starting or
 * cancelling changes nothing, so the target is not drawn to and the progress stays 0.
 */
import { EventDispatcher } from "../../events/EventDispatcher";
import { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { Shader } from "./Shader";

/**
 * Programs may prepare jobs; none is ever run.
 *
 * [Event(name="complete", type="zovir.events.ShaderEvent")]
 */
export class ShaderJob extends EventDispatcher {
  shader!: Shader | null;
  target!: object | null;
  width!: int;
  height!: int;

  static {
    // The defaults lie on the prototype; the constructor then sets the values of each object.
    const fields = ShaderJob.prototype;
    fields.shader = null;
    fields.target = null;
    fields.width = 0;
    fields.height = 0;
    register(ShaderJob, "zovir.display::ShaderJob");
  }

  constructor(
    shader: Shader | null = null,
    target: object | null = null,
    width: int = 0,
    height: int = 0,
  ) {
    super();
    this.shader = strict(shader, Shader);
    this.target = target;
    // Sizes are brought to whole numbers, as the fields' type asks.
    this.width = int(width);
    this.height = int(height);
  }

  get progress(): number {
    return 0;
  }
  start(_waitForCompletion = false): void {}
  cancel(): void {}
}
