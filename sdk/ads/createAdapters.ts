/*
 * Turns a configuration into the adapters that can be asked for ads, keyed by network name. For
 * each active provider it gathers the channels and picks the kind of network from the tables.
 * VAST, script and plug-in networks are wrapped in the same NetworkAdapter, while the publisher
 * has an adapter of its own.
 */
import type { Services } from "../core/Services";
import type { Members } from "../core/saves/storedDocument";
import { report } from "../core/trouble";
import type { AdConfiguration, Channel } from "./configuration";
import { NetworkAdapter } from "./NetworkAdapter";
import { PluginNetwork } from "./networks/PluginNetwork";
import { PLUGIN_ROWS } from "./networks/pluginRows";
import { ScriptNetwork } from "./networks/ScriptNetwork";
import { SCRIPT_ROWS } from "./networks/scriptRows";
import { VastNetwork } from "./networks/VastNetwork";
import { VAST_ROWS } from "./networks/vastRows";
import { PublisherAdapter } from "./publisher/PublisherAdapter";
import type { AdAdapter } from "./Waterfall";

/** The publisher's own offers, which ad blockers leave alone. */
export const PUBLISHER = "Quenmar";

/** An adapter for each network that is switched on; one that fails leaves the others alone. */
export function createAdapters(
  { providers, placements }: AdConfiguration,
  services: Services,
): Map<string, AdAdapter> {
  const adapters = new Map<string, AdAdapter>();
  for (const [name, provider] of providers) {
    // The try stands inside the loop, so a constructor that throws costs only its own network.
    try {
      const channels = placements
        .flatMap((placement) => placement.channels)
        .filter((channel) => channel.provider === name);
      const adapter = createAdapter(name, provider, channels, services);
      // A name that no table knows gets no entry and no report.
      if (adapter) adapters.set(name, adapter);
    } catch (reason) {
      report(reason);
    }
  }
  return adapters;
}

/**
 * The order decides when a name stands in several tables. Object.hasOwn keeps a configured name
 * such as "constructor" from finding an inherited member.
 */
function createAdapter(
  name: string,
  provider: Members,
  channels: readonly Channel[],
  services: Services,
): AdAdapter | undefined {
  if (name === PUBLISHER) return new PublisherAdapter(provider, channels, services);
  if (Object.hasOwn(VAST_ROWS, name)) {
    return new NetworkAdapter(new VastNetwork(name, VAST_ROWS[name], provider, services));
  }
  if (Object.hasOwn(SCRIPT_ROWS, name)) {
    return new NetworkAdapter(new ScriptNetwork(name, SCRIPT_ROWS[name], provider, services));
  }
  if (Object.hasOwn(PLUGIN_ROWS, name)) {
    return new NetworkAdapter(new PluginNetwork(PLUGIN_ROWS[name], provider, channels));
  }
  return undefined;
}
