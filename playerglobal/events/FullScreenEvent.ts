/*
 * Builds an event class with two Boolean flags, both readonly and false by default, shared by two
 * event types.
 */
import { valueEvent } from "./valueEvent";

export const FullScreenEvent = valueEvent(
  "zovir.events::FullScreenEvent",
  {
    FULL_SCREEN: "fullScreen",
    FULL_SCREEN_INTERACTIVE_ACCEPTED: "fullScreenInteractiveAccepted",
  },
  [
    ["fullScreen", Boolean, false, "readonly"],
    ["interactive", Boolean, false, "readonly"],
  ],
);
export type FullScreenEvent = InstanceType<typeof FullScreenEvent>;
