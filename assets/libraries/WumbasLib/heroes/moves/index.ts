import { LEVEL_SCALE } from "../../../../compiler/clips";
import { animations } from "../../../../compiler/scenes";
import { hang, hang_out } from "./chain";
import { throw_mini, throw_mini_out } from "./throw";
import { pyramid, pyramid_out } from "./tower";

/** By the action, with "_out" for the way back. */
export const jointMovements = animations(
  { throw_mini, throw_mini_out, pyramid, pyramid_out, hang, hang_out },
  { scale: LEVEL_SCALE },
);
