import { hasConsent } from "../core/requests/consent";

/** What a player has agreed to, as far as the page and the app know. */
export interface AdConsent {
  /** Values of the page's address, as they stand there. */
  readonly gdpr: string | undefined;
  readonly gdpr_consent: string | undefined;
  /** "1" asks for ads that are not chosen for the player. */
  readonly npa: string;
  /** The law protects the player, and no agreement is known. */
  readonly isRefused: boolean;
}

let personalized: boolean | undefined;

export function setPersonalized(on: boolean): void {
  personalized = on;
}

/** Players may answer at any time, so each request asks anew. */
export function currentConsent(): AdConsent {
  const page = queryOf(location.search);
  const gdpr = page.get("gdpr");
  const text = page.get("gdpr_consent");
  return {
    gdpr,
    gdpr_consent: text,
    npa: page.get("npa") ?? ((personalized ?? hasConsent()) ? "0" : "1"),
    isRefused: gdpr === "1" && !text,
  };
}

/** The values stay encoded, for they go into other addresses. */
function queryOf(search: string): Map<string, string> {
  const pieces = search.slice(1).split("&");
  return new Map(
    pieces
      .filter((piece) => piece.includes("="))
      .map((piece) => {
        const at = piece.indexOf("=");
        return [piece.slice(0, at), piece.slice(at + 1)];
      }),
  );
}
