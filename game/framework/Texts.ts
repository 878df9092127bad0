import { Error } from "zovir/errors";
import { register } from "zovir/model";
import { usesFinger } from "./finger";

export type Language = "en" | "fr";

/** The language of the whole game; the menu sets it. */
export const language: { current: Language } = { current: "en" };

/** What several levels say lies in one file; each level has one of its own for the rest. */
const files = import.meta.glob<Record<string, string[]>>("../../assets/levels/texts/*.json", {
  eager: true,
  import: "default",
});

const LangIndexes: Readonly<Record<string, number>> = { en: 0, fr: 1 };

/**
 * Fingers tap, a mouse clicks. English texts say "Tap"; where another language needs more than a word, a
 * text has both as "{Touche|Clique sur}".
 */
export function forPointer(text: string, isFinger = usesFinger()): string {
  const chosen = text.replace(/\{([^|}]*)\|([^}]*)\}/g, isFinger ? "$1" : "$2");
  return isFinger
    ? chosen.replace(/\bClick\b/g, "Tap")
    : chosen.replace(/\bTap\b/g, "Click").replace(/\btap\b/g, "click");
}

/** What hints say. "_" stands for a blank in them and "__" for a new line. */
export class Texts {
  static readonly Text: Readonly<Record<string, readonly string[]>> = Object.assign(
    {},
    ...Object.values(files),
  );

  static {
    register(Texts, "Texts");
  }

  /** Texts in "#" name an entry, all others stand for themselves. Null in a language without texts. */
  static T(text: string): string | null {
    if (!text.startsWith("#")) return text;
    const key = text.slice(1);
    if (!Object.hasOwn(Texts.Text, key)) throw new Error(`There is no text "${key}".`);
    return Texts.Text[key][LangIndexes[language.current]] ?? null;
  }
}
