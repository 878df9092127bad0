import { AS3Object } from "../../kernel/AS3Object";
import { Error } from "../../kernel/errors/Error";
import { TypeError } from "../../kernel/errors/topLevel";
import { register } from "../../kernel/register";
import { as } from "../../kernel/typeTests";

const WHITE_SPACE = /\s/g;

/**
 * The browser's expressions with two additions: the flag x, with which white space in the pattern
 * does not count, and groups named by "(?P<name>…)". Texts take it as a pattern, too.
 */
export class RegExp extends AS3Object {
  private readonly _source: string;
  private readonly _flags: string;
  private readonly _native: globalThis.RegExp;

  static {
    register(RegExp, "RegExp");
  }

  constructor(pattern: unknown = null, flags: unknown = null) {
    super();
    const given = as(flags, String) ?? "";
    if (pattern instanceof RegExp) {
      if (given !== "") Error.throwError(TypeError, 1100);
      this._source = pattern._source;
      this._flags = pattern._flags;
    } else {
      this._source = typeof pattern === "string" ? pattern : "";
      this._flags = given.replace(WHITE_SPACE, "");
    }
    const source = this.extended ? this._source.replace(WHITE_SPACE, "") : this._source;
    const native = source.replaceAll("(?P<", "(?<");
    this._native = new globalThis.RegExp(native, this._flags.replace("x", ""));
  }

  get source(): string {
    return this._source;
  }
  get extended(): boolean {
    return this._flags.includes("x");
  }
  get dotall(): boolean {
    return this._native.dotAll;
  }
  get global(): boolean {
    return this._native.global;
  }
  get ignoreCase(): boolean {
    return this._native.ignoreCase;
  }
  get multiline(): boolean {
    return this._native.multiline;
  }

  /** Where a global expression goes on. */
  get lastIndex(): number {
    return this._native.lastIndex;
  }
  set lastIndex(value: number) {
    this._native.lastIndex = Number(value);
  }

  /**
   * Named groups are members of the match as well; those that took no part are empty texts. One that is
   * called "length" is found in `groups` alone.
   */
  exec(text: unknown): (RegExpExecArray & Record<string, unknown>) | null {
    const match = this._native.exec(String(text));
    for (const [name, value] of Object.entries(match?.groups ?? {})) {
      if (name !== "length") Object.assign(match as object, { [name]: value ?? "" });
    }
    return match as (RegExpExecArray & Record<string, unknown>) | null;
  }

  test(text: unknown): boolean {
    return this._native.test(String(text));
  }

  override valueOf(): globalThis.RegExp {
    return this._native;
  }

  override toString(): string {
    return `${this._native}${this.extended ? "x" : ""}`;
  }

  [Symbol.match](text: string): RegExpMatchArray | null {
    return this._native[Symbol.match](text);
  }
  [Symbol.matchAll](text: string): globalThis.Iterable<RegExpMatchArray> {
    return this._native[Symbol.matchAll](text);
  }
  [Symbol.replace](text: string, replacement: never): string {
    return this._native[Symbol.replace](text, replacement);
  }
  [Symbol.search](text: string): number {
    return this._native[Symbol.search](text);
  }
  [Symbol.split](text: string, limit?: number): string[] {
    return this._native[Symbol.split](text, limit);
  }
}
