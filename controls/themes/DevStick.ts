/*
 * Draws a round-moving knob on a pad, with marks for the ways that the model allows.
 */
import { register } from "zovir/model";
import type { StickModel } from "../models/StickModel";
import { BaseComponent, partOf } from "./BaseComponent";

/** The marks of the ways that a stick can go. */
const MARKS = [
  ["up", "verticalMove"],
  ["down", "verticalMove"],
  ["left", "horizontalMove"],
  ["right", "horizontalMove"],
] as const;

/** A joystick or a camera pad. */
export class DevStick extends BaseComponent<StickModel> {
  static {
    register(DevStick, "com.varnokware.themes.developer::DevStick");
  }

  protected override paint(): void {
    const { model, heldLook } = this;
    const pad = partOf(this.skin, "bg");
    const knob = partOf(this.skin, "btnJoystic");
    this.show(pad, heldLook);
    this.show(knob, heldLook);
    for (const [name, way] of MARKS) {
      const mark = partOf(pad, name);
      // A skin may lack some marks; those are passed over.
      if (mark) mark.visible = model[way];
    }
    const angle = (model.viewAngle * Math.PI) / 180;
    const { viewDistance } = model;
    // The knob's middle lies viewDistance half-widths from the pad's middle. With a pad of 100, a
    // knob of 40, angle 0 and distance 1, x is pad.x + 80, which puts the knob's middle on the
    // pad's edge.
    knob.x = pad.x + (pad.width * (1 + Math.cos(angle) * viewDistance) - knob.width) / 2;
    knob.y = pad.y + (pad.height * (1 + Math.sin(angle) * viewDistance) - knob.height) / 2;
  }
}
