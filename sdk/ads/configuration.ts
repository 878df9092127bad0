import { isMembers, type Members, parseMembers } from "../core/saves/storedDocument";

const PLACEMENT_TYPES = [
  "banner_top",
  "banner_bottom",
  "interstitial",
  "rewarded",
  "video",
  "more_apps",
  "task_install",
  "logo_url",
  "store_buttons",
] as const;

export type PlacementType = (typeof PLACEMENT_TYPES)[number] | "unknown";

/** Links and panels, unlike these, come and go beside the game, also while an ad is sought. */
const COVERS_GAME: readonly PlacementType[] = ["interstitial", "rewarded", "more_apps"];

export const coversGame = ({ type }: { readonly type: PlacementType }): boolean =>
  COVERS_GAME.includes(type);

/** One network's share of a placement. */
export interface Channel {
  readonly provider: string;
  readonly placement: string;
  readonly type: PlacementType;
  /** 0 is never asked. */
  readonly weight: number;
  readonly params: Members;
}

export interface Placement {
  readonly name: string;
  readonly type: PlacementType;
  /** The first of these starts of the game that shows it. */
  readonly startSession: number;
  /** Seconds of play, in all and since this start. */
  readonly startGameplayTime: number;
  readonly startGameplayTimeInSession: number;
  /** Seconds between two shows. */
  readonly showInterval: number;
  readonly startTime: string;
  readonly endTime: string;
  /** -1 for any number. */
  readonly showNumsPerDay: number;
  readonly channels: readonly Channel[];
}

export interface AdConfiguration {
  readonly type: string;
  readonly providers: ReadonlyMap<string, Members>;
  readonly placements: readonly Placement[];
}

/** A setting of a network. Empty ones, 0 among them, count as missing. */
export function param(record: Members, key: string, otherwise = ""): string {
  const value = Object.hasOwn(record, key) ? record[key] : undefined;
  return value && String(value) ? String(value) : otherwise;
}

/** None when the text is no configuration. Entries that make no sense are left out. */
export function readConfiguration(text: string): AdConfiguration | undefined {
  const document = parseMembers(text);
  if (!document || Array.isArray(document)) return undefined;
  const providers = new Map<string, Members>();
  for (const entry of membersOf(document.providers)) {
    const name = param(entry, "name");
    if (name && Number(entry.active) === 1) providers.set(name, entry);
  }
  const placements = membersOf(document.placements)
    .filter((entry) => param(entry, "name") && Array.isArray(entry.channels))
    .map(readPlacement);
  return { type: param(document, "type"), providers, placements };
}

function readPlacement(entry: Members): Placement {
  const number = (key: string, otherwise = 0) => Number(param(entry, key)) || otherwise;
  const name = param(entry, "name");
  const type = typeNamed(param(entry, "type", "interstitial"));
  return {
    name,
    type,
    startSession: number("startSession"),
    startGameplayTime: number("startGameplayTime"),
    startGameplayTimeInSession: number("startGameplayTimeInSession"),
    showInterval: number("showInterval"),
    startTime: param(entry, "startTime"),
    endTime: param(entry, "endTime"),
    showNumsPerDay: number("showNumsPerDay", -1),
    channels: membersOf(entry.channels)
      .filter((channel) => param(channel, "name"))
      .map((channel) => ({
        provider: param(channel, "name"),
        placement: name,
        type,
        weight: Math.max(Number.parseInt(param(channel, "prob", "0"), 10) || 0, 0),
        params: channel,
      })),
  };
}

const typeNamed = (name: string): PlacementType =>
  PLACEMENT_TYPES.find((type) => type === name) ?? "unknown";

const membersOf = (list: unknown): Members[] => (Array.isArray(list) ? list.filter(isMembers) : []);
