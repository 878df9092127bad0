/**
 * Keeps the build's version, arguments and constants in one shared object, `compiler`. Assigning
 * `arguments` sets the rest going: a text `title` names the home screen icon, and a text `define`
 * is parsed into `CONFIG`.
 */
type Constant = string | number | boolean | undefined;
type Arguments = Readonly<Record<string, unknown>>;

const PREFIX = "CONFIG::";

/** How the program was built: its version, its arguments and its compile-time constants. */
class Compiler {
  readonly version = { "kestrune-sdk": "4.16.0", player: "33.0.10.56" } as const;
  readonly CONFIG: Record<string, Constant> = {};
  private _arguments: Arguments | null = null;

  get arguments(): Arguments {
    return this._arguments ?? {};
  }

  /** Only the first assignment counts. */
  set arguments(value: unknown) {
    if (this._arguments !== null) return;
    // A value that is no object is stored as an empty record, so it too uses up the one
    // assignment.
    this._arguments = typeof value === "object" && value !== null ? (value as Arguments) : {};
    const { title, define } = this._arguments;
    if (typeof title === "string") nameHomeScreenIcon(title);
    if (typeof define === "string") this._define(define);
  }

  /** Reads "CONFIG::name,value CONFIG::name,value …". */
  private _define(text: string): void {
    for (const piece of text.split(" ").map((each) => each.trim())) {
      if (!piece.startsWith(PREFIX) || piece.endsWith(",")) continue;
      const [name, ...rest] = piece.slice(PREFIX.length).split(",");
      // Only the first comma separates the name; the join puts back those inside the value.
      this.CONFIG[name.trim()] = this._valueOf(rest.join(",").trim());
    }
  }

  private _valueOf(text: string): Constant {
    if (text === "") return undefined;
    if (text.startsWith("!")) return !this._valueOf(text.slice(1));
    // Finds only constants defined further left: "CONFIG::a,true CONFIG::b,!CONFIG::a" makes `b`
    // false, while a name not yet defined gives undefined.
    if (text.startsWith(PREFIX)) return this.CONFIG[text.slice(PREFIX.length)];
    if (/^[\d.]|^(NaN|Infinity)$/.test(text)) return Number(text);
    if (/^["'].*["']$/.test(text)) return text.slice(1, -1);
    return text === "true";
  }
}

function nameHomeScreenIcon(title: string): void {
  const meta = globalThis.document?.createElement("meta");
  if (!meta) return;
  meta.name = "apple-mobile-web-app-title";
  meta.content = title;
  document.head?.append(meta);
}

export const compiler = new Compiler();
