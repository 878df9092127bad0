/** The host of an address without "www.", and without its port. */
export function hostOf(address: string): string | undefined {
  if (address.startsWith("file:")) return "localhost";
  return /:\/\/(?:www[0-9]?\.)?(.[^/:]+)/i.exec(address)?.[1];
}

/** The part of a host that its owner has registered. */
export function domainOf(host: string): string {
  const labels = host.split(".");
  return labels.slice(/\.co\.uk/i.test(host) ? -3 : -2).join(".");
}

export const pageHost = (): string => hostOf(location.href) ?? "";

/** Where the player comes from; a framed page names the page around it. */
export const referrerHost = (): string => hostOf(document.referrer) ?? pageHost();

/** The site that a player sees in the address bar, as far as a framed page can tell. */
export function topHost(): string {
  const origins = location.ancestorOrigins;
  const top = origins?.length ? origins[origins.length - 1].replace(/^https?:\/\//, "") : "";
  return top || referrerHost();
}

/** Opens a web page beside the game. Addresses of services may hold anything, so others stay shut. */
export function openPage(address: string): void {
  if (/^https?:\/\//i.test(address)) window.open(address, "_blank", "noopener");
}
