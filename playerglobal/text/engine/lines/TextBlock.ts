/*
 * Turns one content into a doubly linked list of text lines, each made on request behind a given
 * valid line. The content is measured when first needed, and the result is kept until the content
 * reports a change, which also marks the lines invalid. Making or reusing a line ends in the same
 * private step, which fills the line, records the result and joins it to the list. Lines behind a
 * new one count as invalid, since they were cut from another starting point. Queries about
 * character positions use the same measured data.
 */
import { AS3Object } from "../../../kernel/AS3Object";
import { Error } from "../../../kernel/errors/Error";
import { ArgumentError, TypeError } from "../../../kernel/errors/topLevel";
import type { int } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import type { Vector$any } from "../../../language/vector/Vector";
import { TextBaseline, TextLineCreationResult, TextLineValidity, TextRotation } from "../constants";
import type { FontDescription } from "../FontDescription";
import type { ContentElement } from "./ContentElement";
import { LineCreationData } from "./LineCreationData";
import { CharType } from "./LineElement";
import { TextJustifier } from "./TextJustifier";
import { MAX_LINE_WIDTH, TextLine } from "./TextLine";

/** Sets a content in lines, which it makes one after the other. */
export class TextBlock extends AS3Object {
  userData: unknown;
  textJustifier: TextJustifier;
  private _content: ContentElement | null = null;
  private _firstLine: TextLine | null = null;
  private _lastLine: TextLine | null = null;
  private _result: string | null = null;
  /** Null when the content has changed since. */
  private _data: LineCreationData | null = null;

  static {
    register(TextBlock, "zovir.text.engine::TextBlock");
  }

  constructor(
    content: ContentElement | null = null,
    public tabStops: Vector$any<object | null> | null = null,
    textJustifier: TextJustifier | null = null,
    public lineRotation: string = TextRotation.ROTATE_0,
    public baselineZero: string = TextBaseline.ROMAN,
    public bidiLevel: int = 0,
    public applyNonLinearFontScaling = true,
    public baselineFontDescription: FontDescription | null = null,
    public baselineFontSize = 12,
  ) {
    super();
    // Goes through the setter, so the content learns its block; null changes nothing there.
    this.content = content;
    this.textJustifier = textJustifier ?? TextJustifier.getJustifierForLocale("en");
  }

  get content(): ContentElement | null {
    return this._content;
  }
  set content(value: ContentElement | null) {
    if (value === this._content) return;
    // The old content lets go first and the new one is bound next, then the old lines are marked
    // invalid. They stay in the list until they are replaced or released.
    this._content?.__setTextBlock(null);
    this._content = value;
    value?.__setTextBlock(this);
    this.__contentUpdatedFromCharIndex(0);
  }

  get firstLine(): TextLine | null {
    return this._firstLine;
  }

  get lastLine(): TextLine | null {
    return this._lastLine;
  }

  get firstInvalidLine(): TextLine | null {
    // Any validity other than VALID counts, not just INVALID.
    return this._findLine(({ validity }) => validity !== TextLineValidity.VALID);
  }

  /** How the last line came about. */
  get textLineCreationResult(): string | null {
    return this._result;
  }

  createTextLine(
    previousLine: TextLine | null = null,
    width = 1000000,
    lineOffset = 0,
    fitSomething = false,
  ): TextLine | null {
    // Without content the arguments are not even looked at.
    if (this._content === null) return null;
    this._checkArguments(previousLine, width, fitSomething);
    // No line is tried here, so the last creation result stays as it was.
    if (width === 0 && !fitSomething) return null;
    return this._link(previousLine, new TextLine(this, 0, width, lineOffset, fitSomething));
  }

  /** Uses a line again that is no longer needed as it is. */
  recreateTextLine(
    textLine: TextLine,
    previousLine: TextLine | null = null,
    width = 1000000,
    lineOffset = 0,
    fitSomething = false,
  ): TextLine | null {
    if (!textLine) throw new ArgumentError("textLine", 2004);
    if (textLine === previousLine) throw new ArgumentError("previousLine", 2004);
    this._checkArguments(previousLine, width, fitSomething, "previousLine", "width");
    // The line that already stands in the wanted place is refilled there and keeps its link to the
    // next one.
    const follower = previousLine === null ? this._firstLine : previousLine.nextLine;
    if (textLine !== follower) {
      // What followed it elsewhere stays there: otherwise the list could run in a circle.
      if (this._findLine((line) => line === textLine)) this._takeOut(textLine, textLine);
      textLine.__nextLine = null;
    }
    textLine.userData = null;
    textLine.__set(this, width, lineOffset, fitSomething);
    return this._content === null ? null : this._link(previousLine, textLine);
  }

  private _checkArguments(
    previous: TextLine | null,
    width: number,
    fitSomething: boolean,
    ...names: readonly string[]
  ): void {
    const message = Error.getErrorMessage(2004);
    const isUsable =
      previous === null ||
      (previous.validity === TextLineValidity.VALID && previous.textBlock === this);
    if (!isUsable) throw new ArgumentError(names[0] ?? message, 2004);
    // A negative width passes only if something must be fitted. NaN fails either way, because it
    // is never at or below the maximum.
    if ((width >= 0 || fitSomething) && width <= MAX_LINE_WIDTH) return;
    throw new ArgumentError(names[1] ?? message, 2004);
  }

  private _link(previous: TextLine | null, line: TextLine): TextLine | null {
    // Callers have made sure that there is content. Measuring throws if one of its texts or
    // pictures has no format.
    this._data ??= new LineCreationData(this._content!);
    const { clusters, mirrorRanges } = this._data;
    // Counts clusters, whereas begin below counts characters. Behind a line that holds one letter
    // with one mark, first is 1 and begin is 2.
    const first = previous === null ? 0 : previous.__textBlockAtomBeginIndex + previous.atomCount;
    // Must come before the links change: the old followers are reached through the previous line,
    // which may soon point elsewhere. The line itself may be among them, and is set to VALID
    // afterwards.
    this.__invalidateFrom(previous === null ? this._firstLine : previous.nextLine);
    const { specifiedWidth, __fitSomething } = line;
    const atoms = this._data.createLine(first, specifiedWidth, __fitSomething, this.textJustifier);
    line.validity = TextLineValidity.VALID;
    const begin = previous === null ? 0 : previous.textBlockBeginIndex + previous.rawTextLength;
    line.__prepare(atoms, first, begin, mirrorRanges);
    const last = atoms.at(-1);
    const { COMPLETE, INSUFFICIENT_WIDTH, EMERGENCY, SUCCESS } = TextLineCreationResult;
    // An empty line is never joined to the list. Either the content is used up or nothing fitted.
    if (last === undefined) {
      this._result = first >= clusters.length ? COMPLETE : INSUFFICIENT_WIDTH;
      return null;
    }
    // The last cluster is in a word but does not end it, so the line was cut there for want of
    // room.
    const isBroken = last._charType === CharType.WORD && !last._wBOnRight;
    this._result = isBroken ? EMERGENCY : SUCCESS;
    line.__previousLine = previous;
    if (previous === null) this._firstLine = line;
    else previous.__nextLine = line;
    // A new line has no follower, so it becomes the last and the old lines behind the previous one
    // drop out of the list. A line refilled in its place keeps its followers.
    if (line.nextLine === null) this._lastLine = line;
    return line;
  }

  /** The lines behind these must be made anew. */
  releaseLines(firstLine: TextLine, lastLine: TextLine): void {
    if (!firstLine) Error.throwError(TypeError, 2007, "firstLine");
    if (!lastLine) Error.throwError(TypeError, 2007, "lastLine");
    const isInOrder = firstLine.textBlockBeginIndex < lastLine.textBlockBeginIndex;
    // The two lines may be given in either order; the text index decides which comes first.
    const [start, end] = isInOrder ? [firstLine, lastLine] : [lastLine, firstLine];
    const released: TextLine[] = [];
    let line = this._findLine((each) => each === start);
    for (; line !== null; line = line === end ? null : line.nextLine) released.push(line);
    // Fails when the first line is not in this list or the other is not reached from it. Up to
    // here nothing has been changed.
    if (released.at(-1) !== end) Error.throwError(ArgumentError, 2004);
    const after = this._takeOut(start, end);
    for (const each of released) each.__release();
    // The lines that follow lost their predecessors, so they count as invalid.
    this.__invalidateFrom(after);
  }

  /** Joins the lines before and after some lines; answers the one after them. */
  private _takeOut(
    { previousLine: before }: TextLine,
    { nextLine: after }: TextLine,
  ): TextLine | null {
    // Only the outer neighbours are joined; links between the lines taken out are left alone. At
    // either end of the list the first or last line moves instead.
    if (before !== null) before.__nextLine = after;
    else this._firstLine = after;
    if (after !== null) after.__previousLine = before;
    else this._lastLine = before;
    return after;
  }

  releaseLineCreationData(): void {
    // Frees the measured data but leaves the lines valid. It is built again at the next need.
    this._data = null;
  }

  getTextLineAtCharIndex(charIndex: int): TextLine | null {
    return this._findLine(({ textBlockBeginIndex: begin, rawTextLength: length }) => {
      // The end is excluded: a line that begins at 10 and has 5 characters answers for 10 to 14.
      return charIndex >= begin && charIndex < begin + length;
    });
  }

  findNextAtomBoundary(afterCharIndex: int): int {
    // Measures the content if necessary; without content the answer is 0.
    return this._formatted()?.findNextAtomBoundary(afterCharIndex) ?? 0;
  }

  findPreviousAtomBoundary(beforeCharIndex: int): int {
    return this._formatted()?.findPreviousAtomBoundary(beforeCharIndex) ?? 0;
  }

  findNextWordBoundary(afterCharIndex: int): int {
    return this._formatted()?.findNextWordBoundary(afterCharIndex) ?? 0;
  }

  findPreviousWordBoundary(beforeCharIndex: int): int {
    return this._formatted()?.findPreviousWordBoundary(beforeCharIndex) ?? 0;
  }

  dump(): string {
    let result = "";
    for (let line = this._firstLine; line !== null; line = line.nextLine) {
      result += line.__dump() ?? "";
    }
    return `<block>\n${result}</block>\n`;
  }

  override toString(): string {
    return "[object TextBlock]";
  }

  __beginIndexOf(element: ContentElement): int {
    // An element that is not part of the content answers 0, the same as one at the very start.
    return this._formatted()?.begins.get(element) ?? 0;
  }

  /** The lines show what is no longer there. */
  __contentUpdatedFromCharIndex(_charIndex: int): void {
    // The index is not used: measured data is dropped as a whole, and the lines are marked from
    // the first on.
    this._data = null;
    this.__invalidateFrom(this._firstLine);
  }

  __invalidateFrom(first: TextLine | null): void {
    for (let line = first; line !== null; line = line.nextLine) {
      line.validity = TextLineValidity.INVALID;
    }
  }

  private _formatted(): LineCreationData | null {
    // Without content the data is null too, because a change of content clears it.
    if (this._content !== null) this._data ??= new LineCreationData(this._content);
    return this._data;
  }

  /**
   * Takes the first match in list order, or null when no line passes.
   */
  private _findLine(test: (line: TextLine) => boolean): TextLine | null {
    let line = this._firstLine;
    while (line !== null && !test(line)) line = line.nextLine;
    return line;
  }
}
