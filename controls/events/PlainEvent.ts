import { Event } from "zovir/events";

/** `Event` without its names of types, so that a class of events may use them for its own. */
export const PlainEvent: new (type: string, bubbles?: boolean, cancelable?: boolean) => Event =
  Event;
