/*
 * Decides whether a placement may be shown now, and in which order its networks are tried. Past
 * shows lie in the storage as one record keyed by placement name: countShow writes it, and isDue
 * reads it through the same helper. drawOrder stands apart and works on weights alone.
 */
import type { Storage } from "../core/saves/Storage";
import type { Members } from "../core/saves/storedDocument";
import type { Channel, Placement } from "./configuration";

const SHOWS = "ads.shows";

/** When a placement was shown last, and how often on that day. */
interface Shows {
  readonly last: number;
  readonly count: number;
}

function showsOf(storage: Storage, { name }: Placement): Shows {
  const all = storage.getValue<Members>(SHOWS, {});
  // Only an own member counts, so a placement named like a built-in one finds nothing.
  const { last, count } = Object(Object.hasOwn(all, name) ? all[name] : {}) as Partial<Shows>;
  const known = Number(last) || 0;
  const today = new Date(known).toDateString() === new Date().toDateString();
  // A placement without a record gets last 0, so its interval has long passed.
  return { last: known, count: today ? Number(count) || 0 : 0 };
}

export function countShow(storage: Storage, placement: Placement): void {
  const { count } = showsOf(storage, placement);
  const shows = { last: Date.now(), count: count + 1 };
  storage.setValue(SHOWS, {
    ...storage.getValue<Members>(SHOWS, {}),
    [placement.name]: shows,
  });
}

/** Whether the rules of a placement let it be shown now. */
export function isDue(storage: Storage, placement: Placement): boolean {
  const { last, count } = showsOf(storage, placement);
  const { startTime, endTime, showNumsPerDay } = placement;
  const now = Date.now();
  const seconds = (time: number) => time * 1000;
  return (
    storage.getNumLaunches() >= placement.startSession &&
    storage.getPlayTime() >= seconds(placement.startGameplayTime) &&
    storage.getSessionTime() >= seconds(placement.startGameplayTimeInSession) &&
    now - last >= seconds(placement.showInterval) &&
    !(startTime && now < Date.parse(startTime)) &&
    !(endTime && now > Date.parse(endTime)) &&
    (showNumsPerDay < 0 || count < showNumsPerDay)
  );
}

/** One network by chance, the heavier the likelier, and then the others, the heaviest first. */
export function drawOrder(channels: readonly Channel[], random = Math.random()): Channel[] {
  const others = channels
    .filter(({ weight }) => weight > 0)
    .sort((first, second) => second.weight - first.weight);
  // With weights 3 and 1 and a draw of 0.8, left starts at 3.2; the first leaves 0.2, the second
  // -0.8, so the second is chosen.
  let left = random * others.reduce((sum, { weight }) => sum + weight, 0);
  const chosen = others.findIndex(({ weight }) => {
    left -= weight;
    return left < 0;
  });
  // The splice runs before the second spread, which therefore holds just the rest.
  return [...others.splice(chosen, 1), ...others];
}
