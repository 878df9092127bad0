import { environment } from "./environment";

/** The SDK's own words. No-break spaces stand before French question marks. */
const french: Record<string, string> = {
  "Would you like to quit the game?": "Quitter le jeu\u00a0?",
  Yes: "Oui",
  No: "Non",
  "Enable Internet connection": "Active la connexion Internet",
  Ok: "Ok",
  "Play now": "Jouer",
  Close: "Fermer",
  Points: "points",
  Invite: "Inviter",
};

const inFrench = (): boolean => environment.language.startsWith("fr");

export function say(text: string): string {
  return (inFrench() && french[text]) || text;
}

/** Panels carry their French beside the English: `data-fr` for the text, `data-fr-NAME` for NAME. */
export function translate(panel: Element): void {
  if (!inFrench()) return;
  for (const element of panel.querySelectorAll("*")) {
    for (const { name, value } of [...element.attributes]) {
      if (name === "data-fr") element.textContent = value;
      else if (name.startsWith("data-fr-")) element.setAttribute(name.slice(8), value);
    }
  }
}
