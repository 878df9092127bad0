/*
 * Turns the content of a text block into measured characters, groups these into clusters with word
 * boundaries, and answers questions about both. The constructor walks the content tree first and
 * builds the clusters from the result, so an instance is a snapshot that has to be made anew when
 * the content changes. A line is made by counting the clusters that fit, placing them, letting a
 * justifier adjust them and copying them out. Two kinds of index occur: lines are cut by cluster,
 * while carets, mirrors and element positions count characters of the raw text.
 */
import type { EventDispatcher } from "../../../events/EventDispatcher";
import { Keyboard } from "../../../events/input/Keyboard";
import { IllegalOperationError } from "../../../kernel/errors/IllegalOperationError";
import type { int } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import { FontManager } from "../../font/FontManager";
import type { ElementFormat } from "../ElementFormat";
import type { ContentElement } from "./ContentElement";
import { GroupElement } from "./GroupElement";
import { CharType, LineCluster, LineElement } from "./LineElement";
import type { TextJustifier } from "./TextJustifier";

const SLASH = 47;
const FIRST_MARK = 0x300;
const LAST_MARK = 0x36f;

/**
 * Codes that are not listed here count as WORD, the placeholder of a picture included.
 */
const charTypes: ReadonlyMap<int, int> = new Map<int, int>([
  [Keyboard.CR, CharType.CR],
  [Keyboard.LF, CharType.LF],
  [Keyboard.SPACE, CharType.SPACE],
  [Keyboard.TAB, CharType.SPACE],
  [SLASH, CharType.SLASH],
]);

/** Characters whose events somebody wants. */
export interface LineMirrorRange {
  readonly content: ContentElement;
  readonly mirror: EventDispatcher;
  readonly begin: int;
  readonly end: int;
}

type Test = (cluster: LineCluster) => boolean;
const beginsWord: Test = ({ _wBOnLeft }) => _wBOnLeft;
const endsWord: Test = ({ _wBOnRight }) => _wBOnRight;

/** The content of a text block, measured and cut into clusters. */
export class LineCreationData {
  readonly clusters: LineCluster[] = [];
  readonly mirrorRanges: LineMirrorRange[] = [];
  /** Where each element stands in the raw text. */
  readonly begins = new Map<ContentElement, int>();
  private readonly _elements: LineElement[] = [];

  static {
    const name = "zovir.__native.text.engine::LineCreationData";
    register(LineCreationData, name, { plain: true });
  }

  constructor(content: ContentElement) {
    this._formatContent(content, []);
    this._createClusters();
  }

  get length(): int {
    return this._elements.length;
  }

  private _formatContent(content: ContentElement, outer: readonly ContentElement[]): void {
    const begin = this._elements.length;
    // Recorded on the way down, so a group begins at the same place as its first element.
    this.begins.set(content, begin);
    const path = [...outer, content];
    if (content instanceof GroupElement) {
      for (const element of content.__elements) this._formatContent(element, path);
      return;
    }
    const format = content.elementFormat;
    // Only texts and pictures need a format; a group without one has already returned above.
    if (format === null) {
      const message =
        "One or more elements of the content of the TextBlock has a null ElementFormat..";
      throw new IllegalOperationError(message, 2175);
    }
    this._formatText(content, format);
    const end = this._elements.length;
    // Each text or picture adds a range for itself and for each group around it that has a mirror.
    // A mirrored group of texts with 3 and 2 characters thus gets the ranges 0 to 3 and 3 to 5,
    // ends excluded.
    for (const element of path) {
      const { eventMirror: mirror } = element;
      if (mirror !== null) this.mirrorRanges.push({ content: element, mirror, begin, end });
    }
  }

  private _formatText(content: ContentElement, format: ElementFormat): void {
    const begin = this._elements.length;
    const text = content.rawText ?? "";
    for (let i = 0; i < text.length; i++) {
      this._elements.push(new LineElement(content, text.charCodeAt(i)));
    }
    // Pictures took their measures when their element was made. For an empty text there is no
    // element at begin, and the test fails as well.
    if (this._elements[begin]?._graphic === null) {
      FontManager.formatElements(format, this._elements, begin, this._elements.length);
    }
  }

  private _createClusters(): void {
    const { clusters } = this;
    let cluster = new LineCluster();
    // True while no word is open. In "ab c", a begins a word, the blank closes it at b, and c
    // begins the next.
    let isOutside = true;
    for (const element of this._elements) {
      const { _charCode: code, _graphic: graphic } = element;
      // A combining mark joins the cluster before it. At the very start there is none, so the mark
      // gets a cluster of its own.
      const isMark = code >= FIRST_MARK && code <= LAST_MARK && clusters.length > 0;
      if (!isMark) {
        cluster = new LineCluster();
        clusters.push(cluster);
      }
      cluster.add(element);
      if (isMark) continue;
      const type = charTypes.get(code) ?? CharType.WORD;
      cluster._charType = type;
      const isBlank = type !== CharType.WORD && type !== CharType.SLASH;
      // Used only while a word is open, and then there is a cluster before this one.
      const before = clusters[clusters.length - 2];
      if ((graphic !== null || isBlank) && !isOutside) before._wBOnRight = true;
      cluster._wBOnLeft = graphic !== null || (isOutside && type === CharType.WORD);
      // A slash ends the word it stands in, so "a/b" can be cut after the slash. A picture is a
      // word by itself.
      cluster._wBOnRight = graphic !== null || type === CharType.SLASH;
      isOutside = isBlank || cluster._wBOnRight;
    }
    // The end of the content closes a word that is still open.
    if (!isOutside) cluster._wBOnRight = true;
  }

  // Searches answer -1 when they find nothing.

  private _next(test: Test, start: int): int {
    for (let i = start; i < this.clusters.length; i++) if (test(this.clusters[i])) return i;
    return -1;
  }

  /**
   * The end belongs to the search, unlike in a usual half-open range.
   */
  private _previous(test: Test, start: int, end = 0): int {
    for (let i = start; i >= end; i--) if (test(this.clusters[i])) return i;
    return -1;
  }

  /** At or before a cluster, but not before the end of the search. */
  endOfWordBefore(start: int, end: int): int {
    return this._previous(endsWord, start, end);
  }

  /** Lays clusters out side by side. */
  private _place(from: int, end: int): void {
    let x = 0;
    for (let i = from; i < end; i++) {
      const cluster = this.clusters[i];
      cluster._x = x;
      // Overwrites any width left from an earlier line, so each line starts from the natural
      // widths.
      cluster._width = cluster._unjustWidth;
      x += cluster._width + cluster._kernAdvance;
    }
  }

  /** Answers copies of the clusters that go on a line; a line that must not be empty gets one at least. */
  createLine(
    first: int,
    width: number,
    fitSomething: boolean,
    justifier: TextJustifier | null,
  ): LineCluster[] {
    let count = this._countFitting(first, width);
    if (count === 0 && fitSomething && first < this.clusters.length) count = 1;
    this._place(first, first + count);
    if (justifier !== null && count > 0) {
      // The justifier may change how many clusters the line takes, so its answer replaces the
      // count.
      count = justifier.__lineJustify(this, first, count, width);
    }
    // The originals are placed again for other lines; the copies keep the positions and widths of
    // this one.
    return this.clusters.slice(first, first + count).map((cluster) => cluster.clone());
  }

  private _countFitting(first: int, width: number): int {
    const { clusters } = this;
    let last = -1;
    let x = 0;
    let end = first;
    for (; end < clusters.length; end++) {
      const { _unjustWidth, _kernAdvance, _charType } = clusters[end];
      // Kerning counts between clusters but not behind the last. With three clusters of width 10
      // and room for 25, two fit.
      if (x + _unjustWidth > width) break;
      last = end;
      x += _unjustWidth + _kernAdvance;
      // A CR directly before an LF does not end the line by itself; the LF does.
      const isPair = _charType === CharType.CR && clusters[end + 1]?._charType === CharType.LF;
      if (_charType === CharType.LF || (_charType === CharType.CR && !isPair)) break;
    }
    if (last < 0) return 0;
    const { _charType, _wBOnRight } = clusters[last];
    if (_charType === CharType.WORD && !_wBOnRight) {
      // A word that began before the line, or with it, is broken.
      const isBroken = this.endOfWordBefore(last - 1, first) < 0;
      // Take "ab cde" with room for five clusters of equal width. The last one that fits is d, an
      // earlier word ends at b, and so the line goes back to c and takes three clusters.
      return (isBroken ? last + 1 : this._previous(beginsWord, last)) - first;
    }
    // The blanks before the next word stay on the line, also those without room.
    let next = last + 1;
    if (_charType === CharType.LF || _charType === CharType.CR) return next - first;
    while (clusters[next]?._charType === CharType.SPACE) next++;
    // Blanks without room are taken only if a word or picture follows them. Before the end of the
    // text or a line break, the line stops at the last cluster that fitted.
    return (clusters[next]?._wBOnLeft ? next : last + 1) - first;
  }

  // For carets: places in the raw text. Beyond its ends they answer these.

  private _clusterAt(charIndex: int): { cluster: int; begin: int; end: int } {
    let begin = 0;
    for (const [cluster, { _elements }] of this.clusters.entries()) {
      const end = begin + _elements.length;
      if (charIndex < end) return { cluster, begin, end };
      begin = end;
    }
    return { cluster: this.clusters.length, begin, end: begin };
  }

  private _beginOf(cluster: int): int {
    let begin = 0;
    for (let i = 0; i < cluster; i++) begin += this.clusters[i]._elements.length;
    return begin;
  }

  findNextAtomBoundary(charIndex: int): int {
    return this._clusterAt(charIndex).end;
  }

  findPreviousAtomBoundary(charIndex: int): int {
    // Looks at the character before the index, so a caret behind a letter and its mark jumps over
    // both.
    return this._clusterAt(charIndex - 1).begin;
  }

  findNextWordBoundary(charIndex: int): int {
    const { cluster } = this._clusterAt(charIndex);
    const begin = this._next(beginsWord, cluster);
    const end = this._next(endsWord, cluster);
    if (end < 0) return this.length;
    // In "ab cd", index 0 or 1 answers 2, the end of the word, and index 2 answers 3, where the
    // next word begins.
    return begin < 0 || end < begin || begin === cluster
      ? this._beginOf(end + 1)
      : this._beginOf(begin);
  }

  findPreviousWordBoundary(charIndex: int): int {
    // An index past the end yields the cluster count, which is brought back to the last cluster.
    // With no clusters this is -1, and both searches find nothing.
    const cluster = Math.min(this._clusterAt(charIndex - 1).cluster, this.clusters.length - 1);
    const begin = this._previous(beginsWord, cluster);
    const end = this._previous(endsWord, cluster);
    if (begin < 0) return 0;
    // In "ab cd", index 5 or 4 answers 3, the begin of the word, and index 3 answers 2, the end of
    // the word before.
    return begin > end || end === cluster ? this._beginOf(begin) : this._beginOf(end + 1);
  }
}
