import { Event } from "../../events/Event";

/** All objects share these events, so that children can come and go without new objects. */
export const treeEvents = {
  added: new Event(Event.ADDED, true),
  removed: new Event(Event.REMOVED, true),
  addedToStage: new Event(Event.ADDED_TO_STAGE),
  removedFromStage: new Event(Event.REMOVED_FROM_STAGE),
} as const;
