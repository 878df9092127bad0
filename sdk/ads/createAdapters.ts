import type { Services } from "../core/Services";
import type { Members } from "../core/storedDocument";
import { report } from "../core/trouble";
import type { AdConfiguration } from "./configuration";
import { NetworkAdapter } from "./NetworkAdapter";
import { VastNetwork } from "./networks/VastNetwork";
import { VAST_ROWS } from "./networks/vastRows";
import type { AdAdapter } from "./Waterfall";

/** An adapter for each network that is switched on; one that fails leaves the others alone. */
export function createAdapters(
  { providers }: AdConfiguration,
  services: Services,
): Map<string, AdAdapter> {
  const adapters = new Map<string, AdAdapter>();
  for (const [name, provider] of providers) {
    try {
      const adapter = createAdapter(name, provider, services);
      if (adapter) adapters.set(name, adapter);
    } catch (reason) {
      report(reason);
    }
  }
  return adapters;
}

function createAdapter(name: string, provider: Members, services: Services): AdAdapter | undefined {
  if (Object.hasOwn(VAST_ROWS, name)) {
    return new NetworkAdapter(new VastNetwork(name, VAST_ROWS[name], provider, services));
  }
  return undefined;
}
