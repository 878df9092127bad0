import { topHost } from "../core/page";
import { inPhoneShell } from "../core/phoneShell";
import { type PortalName, ServiceProvider } from "../core/portal";
import { requestBytes } from "../core/requests/request";
import type { Services } from "../core/Services";
import { type Members, parseMembers } from "../core/saves/storedDocument";
import { settings } from "../core/settings";

const { QUENMAR, DORVALE, OTHER, VARNOK, YANDEX } = ServiceProvider;

/** Portals on which the publisher's services tell phones and desktops apart. */
const BY_DEVICE: readonly PortalName[] = [QUENMAR, DORVALE, OTHER, VARNOK, YANDEX];

const LARGEST_ANSWER = 1_000_000;

export const isMobile = (): boolean =>
  /Mobile|mini|Fennec|Samsung|Android|iP(ad|od|hone)/.test(navigator.appVersion);

/** The game's name at the publisher's services. */
export function gameName({ storage, portal }: Services, byDevice = BY_DEVICE): string {
  if (!byDevice.includes(portal.name)) return storage.appId;
  return `${storage.appId}.${isMobile() ? "mobile" : "desktop"}.dv`;
}

/** The same for services that know apps by names of their own. */
export function bundleOf(services: Services, store = ""): string {
  const { appId, projectBundle } = services.storage;
  if (projectBundle) return projectBundle;
  if (!inPhoneShell()) return gameName(services);
  const parts = appId.split(".");
  if (parts.length > 1 && parts[0] === "part") parts.shift();
  return ["com.quenmar", ...parts, store === "huawei" ? "huawei" : "partners"].join(".");
}

export const domainOfPage = ({ portal }: Services): string =>
  (portal.name === YANDEX && settings.portals.yandexDomain) || topHost();

export function platformName(): "android" | "ios" | "html5" {
  if (/android|samsung/i.test(navigator.userAgent)) return "android";
  return /iP(ad|od|hone)/.test(navigator.userAgent) ? "ios" : "html5";
}

/** The address of one of the publisher's services, or none while it is switched off. */
export function serviceAddress(
  service: string,
  path: string,
  query: Record<string, string>,
): string | undefined {
  if (!service.startsWith("https://")) return undefined;
  const url = new URL(path, service);
  for (const [name, value] of Object.entries(query)) url.searchParams.set(name, value);
  return url.href;
}

/** Asks a service for a document. */
export async function requestDocument(
  url: string | undefined,
  timeLimit?: number,
  data?: unknown,
): Promise<{ text: string; members: Members }> {
  if (!url?.startsWith("https://")) throw new Error("The service is switched off");
  const post = data ? ({ method: "POST", contentType: "application/json" } as const) : {};
  const bytes = await requestBytes({ url, timeLimit, data, ...post });
  if (bytes.length > LARGEST_ANSWER) throw new Error("The answer is too large");
  const text = new TextDecoder().decode(bytes);
  const plain = parseMembers(text);
  if (plain) return { text, members: plain };
  const read = withoutDisguise(bytes);
  const members = parseMembers(read);
  if (!members) throw new Error("The answer is no document");
  return { text: read, members };
}

/** Some services mix the digits of an answer's length into it. */
function withoutDisguise(bytes: Uint8Array): string {
  const key = String(bytes.length);
  const plain = bytes.map((byte, i) => byte ^ key.charCodeAt(i % key.length));
  return new TextDecoder().decode(plain);
}
