import { int } from "../numbers";

interface Match {
  readonly groups: readonly (string | undefined)[];
  readonly index: number;
  readonly input: string;
}

/** A regular expression that remembers its last match. */
export class EReg {
  private readonly _expression: RegExp;
  private _last: Match | null = null;

  constructor(pattern: unknown, flags: unknown) {
    this._expression = new RegExp(String(pattern), String(flags));
  }

  /** The text with a backslash before every character that means something in a pattern. */
  static escape(text: unknown): string {
    return String(text).replace(/[.*+?^${}()|[\]\\]/g, "\\$&");
  }

  match(text: unknown): boolean {
    return this._run(String(text), 0, String(text), 0);
  }

  matched(group: number): string | undefined {
    const groups = this._last?.groups ?? [];
    const index = int(group);
    if (index < 0 || index >= groups.length) throw "EReg::matched";
    return groups[index];
  }

  matchedLeft(): string {
    const { input, index } = this._lastMatch();
    return input.slice(0, index);
  }

  matchedRight(): string {
    const { pos, len } = this.matchedPos();
    return this._lastMatch().input.slice(pos + len);
  }

  matchedPos(): { pos: number; len: number } {
    const { index, groups } = this._lastMatch();
    return { pos: index, len: groups[0]?.length ?? 0 };
  }

  /** Looks for a match from a position on, within a number of characters when one is given. */
  matchSub(text: unknown, position: number, length = -1): boolean {
    const input = String(text);
    const end = length < 0 ? input.length : position + length;
    // A global expression sees what stands before the position, for "^" and look-behind.
    if (this._expression.global) return this._run(input.slice(0, end), position, input, 0);
    return this._run(input.slice(position, end), 0, input, position);
  }

  /** The parts between the matches; without the flag g, those around the first one. */
  split(text: unknown): string[] {
    const input = String(text);
    const parts: string[] = [];
    let from = 0;
    for (const found of this._matches(input)) {
      parts.push(input.slice(from, found.index));
      from = found.index + found[0].length;
    }
    parts.push(input.slice(from));
    return parts;
  }

  replace(text: unknown, by: unknown): string {
    return String(text).replace(this._expression, String(by));
  }

  /** Replaces each match by what the function makes of it. */
  map(text: unknown, transform: (match: EReg) => string): string {
    const input = String(text);
    let result = "";
    let position = 0;
    do {
      if (!this.matchSub(input, position)) break;
      const { pos, len } = this.matchedPos();
      result += input.slice(position, pos) + transform(this);
      position = pos + len;
      if (len === 0) result += input.slice(position, ++position);
    } while (this._expression.global && position <= input.length);
    return result + input.slice(position);
  }

  private _run(searched: string, from: number, input: string, shift: number): boolean {
    this._expression.lastIndex = from;
    const found = this._expression.exec(searched);
    this._last = found && { groups: [...found], index: found.index + shift, input };
    return found !== null;
  }

  private _lastMatch(): Match {
    if (this._last === null) throw "No string matched";
    return this._last;
  }

  private _matches(input: string): RegExpExecArray[] {
    this._expression.lastIndex = 0;
    if (this._expression.global) return [...input.matchAll(this._expression)];
    const found = this._expression.exec(input);
    return found ? [found] : [];
  }
}
