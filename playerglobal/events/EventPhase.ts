/*
 * Numbers the phases in the order an event passes them.
 */
import { abstractConstants } from "../kernel/constants";

export const EventPhase = abstractConstants("zovir.events::EventPhase", {
  CAPTURING_PHASE: 1,
  AT_TARGET: 2,
  BUBBLING_PHASE: 3,
});
