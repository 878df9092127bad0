/** Null for what is no address; relative ones need a base. */
export function parseURL(url: string, base?: string): URL | null {
  try {
    return new URL(url, base);
  } catch {
    return null;
  }
}

/** Resolves an address as a link of the page would be. */
export function getAbsoluteURL(url: string): string {
  return url === "" ? "" : (parseURL(url, globalThis.document?.baseURI)?.href ?? url);
}

/** The address without the folder of the page. */
export function getRelativeURL(url: string): string {
  const page = location.href.split(/[?#]/)[0];
  return url.replace(page.slice(0, page.lastIndexOf("/") + 1), "");
}

/** The host without a leading "www", port or path. */
export function getHostName(url: unknown): string | null {
  if (typeof url !== "string") return null;
  if (url.startsWith("file:")) return "localhost";
  return /:\/\/(?:www\d?\.)?([^/:?#]+)/.exec(url)?.[1] ?? null;
}

/** The part of the host that one registers: two labels, or three under ".co.uk". */
export function getDomain(url: unknown): string | null {
  const host = getHostName(url);
  if (host === null) return null;
  return host
    .split(".")
    .slice(host.toLowerCase().includes(".co.uk") ? -3 : -2)
    .join(".");
}
