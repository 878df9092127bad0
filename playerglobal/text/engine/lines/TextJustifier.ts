/*
 * Picks a way to fill lines for a locale and stretches a line's clusters to the wanted width.
 * __lineJustify gets a cluster list plus the range of one line in it; the base class changes
 * nothing, while SpaceJustifier writes new widths and positions straight into the shared clusters.
 * The answer is the number of clusters that stay on the line, which is always the count that came
 * in.
 */
import { AS3Object } from "../../../kernel/AS3Object";
import { ArgumentError } from "../../../kernel/errors/topLevel";
import type { int } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import { JustificationStyle, LineJustification } from "../constants";
import type { LineCreationData } from "./LineCreationData";
import { CharType } from "./LineElement";

/** Decides how a line fills its width. By itself it leaves lines as they are. */
export class TextJustifier extends AS3Object {
  static {
    register(TextJustifier, "zovir.text.engine::TextJustifier");
  }

  constructor(
    readonly locale: string,
    public lineJustification: string,
  ) {
    super();
    // Inside a subclass constructor new.target is that subclass, so only a direct new
    // TextJustifier fails here.
    if (new.target === TextJustifier) throw new ArgumentError("TextJustifier", 2012);
  }

  static getJustifierForLocale(locale: string): TextJustifier {
    // A null locale ends here too: its missing length compared with 2 gives false.
    if (!(locale?.length >= 2)) throw new ArgumentError(`There is no locale "${locale}".`, 2004);
    // Only the first two letters count, and their case matters: "ja-JP" is East Asian, "JA" is
    // not.
    const isEastAsian = ["zh", "ja", "ko"].includes(locale.slice(0, 2));
    return isEastAsian ? new EastAsianJustifier(locale) : new SpaceJustifier(locale);
  }

  clone(): TextJustifier | null {
    return null;
  }

  override toString(): string {
    return "[object TextJustifier]";
  }

  /** Moves the clusters of a line, and answers how many of them stay on it. */
  __lineJustify(_data: LineCreationData, _first: int, count: int, _width: number): int {
    return count;
  }
}

export class EastAsianJustifier extends TextJustifier {
  static {
    register(EastAsianJustifier, "zovir.text.engine::EastAsianJustifier");
  }

  constructor(
    locale = "ja",
    lineJustification: string = LineJustification.ALL_BUT_LAST,
    _justificationStyle: string = JustificationStyle.PUSH_IN_KINSOKU,
  ) {
    super(locale, lineJustification);
  }

  get justificationStyle(): string | null {
    return null;
  }
  set justificationStyle(_value: string | null) {}

  get composeTrailingIdeographicSpaces(): boolean {
    return false;
  }
  set composeTrailingIdeographicSpaces(_value: boolean) {}

  override clone(): EastAsianJustifier {
    return new EastAsianJustifier(this.locale, this.lineJustification);
  }
}

/** Widens the blanks of a line. */
export class SpaceJustifier extends TextJustifier {
  minimumSpacing = 0.5;
  optimumSpacing = 1;
  maximumSpacing = 1.5;

  static {
    register(SpaceJustifier, "zovir.text.engine::SpaceJustifier");
  }

  constructor(
    locale = "en",
    lineJustification: string = LineJustification.UNJUSTIFIED,
    public letterSpacing = false,
  ) {
    super(locale, lineJustification);
  }

  override clone(): SpaceJustifier {
    const copy = new SpaceJustifier(this.locale, this.lineJustification, this.letterSpacing);
    const { minimumSpacing, optimumSpacing, maximumSpacing } = this;
    // The constructor takes no spacings, so a copy would fall back to the defaults without this
    // step.
    return Object.assign(copy, { minimumSpacing, optimumSpacing, maximumSpacing });
  }

  override toString(): string {
    return "[object SpaceJustifier]";
  }

  override __lineJustify(data: LineCreationData, first: int, count: int, width: number): int {
    const { clusters } = data;
    const end = first + count;
    const { lineJustification: mode } = this;
    const isLast = end === clusters.length;
    if (mode === LineJustification.UNJUSTIFIED) return count;
    if (mode === LineJustification.ALL_BUT_LAST && isLast) return count;
    // Blanks behind the last word are left out of the gaps, so that the word itself ends at the
    // full width. If no word end is found, the last cluster of the line takes its place.
    const found = data.endOfWordBefore(end - 1, first);
    const lastWord = found < 0 ? end - 1 : found;
    const edge = clusters[lastWord]._x + clusters[lastWord]._width;
    const line = clusters.slice(first, lastWord + 1);
    let gaps = line.filter(({ _charType }) => _charType === CharType.SPACE);
    // A single line of one word is spread by its letters.
    if (gaps.length === 0 && first === 0 && isLast) gaps = line.slice(0, -1);
    if (gaps.length === 0) return count;
    // With a width of 100, a last word ending at 80 and four gaps, each gap grows by 5. The share
    // is negative if the word ends beyond the width.
    const share = (width - edge) / gaps.length;
    for (const cluster of gaps) cluster._width += share;
    let { _x: x } = clusters[first];
    // Wider gaps push everything behind them, so positions are laid anew up to the end of the
    // line, trailing blanks included.
    for (let i = first; i < end; i++) {
      clusters[i]._x = x;
      x += clusters[i]._width + clusters[i]._kernAdvance;
    }
    return count;
  }
}
