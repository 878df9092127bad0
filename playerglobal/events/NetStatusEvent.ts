/*
 * Builds an event class around one status object, null by default.
 */
import type { Conversion } from "./conversions";
import { valueEvent } from "./valueEvent";

/** What the senders put into `info`. */
export interface NetStatus {
  readonly code?: string;
  readonly level?: string;
  readonly [detail: string]: unknown;
}
/**
 * Turns undefined into null and passes anything else through as the same object; the cast checks
 * nothing.
 */
const info: Conversion<NetStatus | null> = (value) => (value ?? null) as NetStatus | null;

export const NetStatusEvent = valueEvent(
  "zovir.events::NetStatusEvent",
  { NET_STATUS: "netStatus" },
  [["info", info, null, "variable"]],
  { showsPhase: false },
);
export type NetStatusEvent = InstanceType<typeof NetStatusEvent>;
