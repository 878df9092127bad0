/*
 * Describes a location reading as a table of name, converter and default, from which valueEvent
 * makes the event class.
 */
import { valueEvent } from "../valueEvent";

export const GeolocationEvent = valueEvent(
  "zovir.events::GeolocationEvent",
  { UPDATE: "update" },
  [
    ["latitude", Number, 0],
    ["longitude", Number, 0],
    ["altitude", Number, 0],
    ["horizontalAccuracy", Number, 0],
    ["verticalAccuracy", Number, 0],
    ["speed", Number, 0],
    ["heading", Number, 0],
    ["timestamp", Number, 0],
  ],
  { showsPhase: false },
);
/**
 * The const is only a value; this lets its name also serve as the type of an instance.
 */
export type GeolocationEvent = InstanceType<typeof GeolocationEvent>;
