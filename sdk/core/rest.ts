import { bus } from "./emitter";
import { PublicEvent } from "./events";

type Reason = "question" | "leaderboard" | "ad" | "portal" | "background";

const reasons = new Set<Reason>();

/** The game rests while anybody has a reason for it, and goes on with the end of the last one. */
export function setRest(reason: Reason, on: boolean): void {
  const rested = reasons.size > 0;
  if (on) reasons.add(reason);
  else reasons.delete(reason);
  const rests = reasons.size > 0;
  if (rests !== rested) bus.emit(rests ? PublicEvent.PAUSE : PublicEvent.RESUME);
}
