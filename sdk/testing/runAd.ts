/*
 * Runs a single ad from configuration text to adapter, in the way a test can watch. The request
 * becomes a JSON text with one provider and one placement, which is read back by
 * `readConfiguration` and turned into an adapter. Statuses of the run land in `told` and provider
 * events in `records`, both of which keep filling after the return.
 */
import { vi } from "vitest";
import { AdRun } from "../ads/AdRun";
import { readConfiguration } from "../ads/configuration";
import { createAdapters } from "../ads/createAdapters";
import { statistics } from "../core/requests/statistics";
import { Services } from "../core/Services";
import { PlainPortal } from "../portals/PlainPortal";

export interface AdRequest {
  readonly name: string;
  readonly settings?: object;
  readonly placement?: string;
  readonly type?: string;
  readonly params?: object;
}

/** Shows one ad of one network, and tells what the game and the statistics hear of it. */
export function startAd({ name, settings, placement = "preroll", type, params }: AdRequest) {
  const services = new Services((made) => new PlainPortal("other", made));
  services.storage.appId = "part.puzzle";
  // `params` comes last, so it can replace even the name or `prob`.
  const channel = { name, prob: 1, ...params };
  const text = JSON.stringify({
    providers: [{ name, active: 1, ...settings }],
    placements: [{ name: placement, type, channels: [channel] }],
  });
  const configuration = readConfiguration(text)!;
  const told: string[] = [];
  const records: string[] = [];
  // Replaces the sending, and leaves out an absent message, so that no stray colon is recorded.
  vi.spyOn(statistics, "sendProviderEvent").mockImplementation((type, message) => {
    records.push([type, message].filter(Boolean).join(": "));
  });
  const adapter = createAdapters(configuration, services).get(name)!;
  // Each call makes a new run on the same adapter, so state kept in the adapter carries over.
  const show = () => {
    const run = new AdRun(configuration.placements[0].channels[0], (status) => told.push(status));
    adapter.show(run);
    return run;
  };
  return {
    services,
    run: show(),
    showAgain: show,
    told,
    records,
  };
}
