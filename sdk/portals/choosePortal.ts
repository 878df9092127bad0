/*
 * Picks the portal adapter for a host name from the table in settings, and falls back to a plain
 * page.
 */
import { domainOf, pageHost } from "../core/page";
import { type PortalAdapter, type PortalName, ServiceProvider } from "../core/portal";
import type { Services } from "../core/Services";
import { settings } from "../core/settings";
import { FbInstantPortal } from "./FbInstantPortal";
import { GameDistributionPortal } from "./GameDistributionPortal";
import { IWinPortal } from "./IWinPortal";
import { MsnPortal } from "./MsnPortal";
import { PlainPortal } from "./PlainPortal";
import { ShockwavePortal } from "./ShockwavePortal";

type Maker = (services: Services) => PortalAdapter;

/** The portals that ask for more than a plain page does. */
const adapters: Partial<Record<PortalName, Maker>> = {
  // Functions rather than instances, so only the chosen portal is constructed. That matters here,
  // because this constructor already starts the initialization of FBInstant.
  fbinstant: (services) => new FbInstantPortal(services),
  gamedistribution: (services) => new GameDistributionPortal(services),
  iwin: (services) => new IWinPortal(services),
  msn: (services) => new MsnPortal(services),
  shockwave: (services) => new ShockwavePortal(services),
};

/** A page's host decides on which portal it stands. */
export function choosePortal(services: Services, host = pageHost()): PortalAdapter {
  const { hosts } = settings.portals;
  const name = hosts[host] ?? hosts[domainOf(host)] ?? ServiceProvider.OTHER;
  // A listed name without an adapter still gets a plain portal that carries this name.
  return adapters[name]?.(services) ?? new PlainPortal(name, services);
}
