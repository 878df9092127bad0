/*
 * Holds one laid-out line of a text block: its clusters (the atoms), their measurements, the
 * pictures among them and the regions that pass events to mirrors. A line is built empty, told its
 * block and width by __set and filled by __prepare, which can be repeated when the line is used
 * again. Atoms are stored along an unturned line with its baseline at y 0; the line rotation is
 * applied when boxes, pictures and letters are placed, and undone when a point is looked up. Most
 * getters merely read what __prepare has computed.
 */
import { DisplayObjectContainer } from "../../../display/DisplayObjectContainer";
import { Matrix } from "../../../display/geometry/Matrix";
import { Rectangle } from "../../../display/geometry/Rectangle";
import { Sprite } from "../../../display/Sprite";
import type { Event } from "../../../events/Event";
import type { MouseEvent } from "../../../events/input/MouseEvent";
import { Error } from "../../../kernel/errors/Error";
import { ArgumentError } from "../../../kernel/errors/topLevel";
import type { int } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import { Vector$zovir_DOT_text_DOT_engine_DOT_TextLineMirrorRegion as Regions } from "../../../language/vector/typedVectors";
import { TextLineValidity } from "../constants";
import type { LineMirrorRange } from "./LineCreationData";
import type { LineCluster } from "./LineElement";
import type { TextBlock } from "./TextBlock";
import { TextLineInternal } from "./TextLineInternal";
import { TextLineMirrorRegion } from "./TextLineMirrorRegion";

export const MAX_LINE_WIDTH = 1000000;

/**
 * A block's rotation that is not named here counts as 0 degrees.
 */
const DEGREES: Readonly<Record<string, number>> = { rotate90: 90, rotate180: 180, rotate270: -90 };

/** How large some atoms of a line are, without the blanks behind the last word. */
interface LineMetrics {
  x: number;
  width: number;
  unjustifiedWidth: number;
  /** Of the letters. */
  ascent: number;
  descent: number;
  /** Also of pictures. */
  totalAscent: number;
  totalDescent: number;
}

/**
 * The width runs from the first atom to the right edge of the last one that is text, so justified
 * gaps are part of it. The unjustified width adds up the original widths and kernings instead,
 * leaving out the kerning behind the last text atom. With no atoms, or none that is text, both are
 * 0. If letters rise 15 and a picture 40, ascent is 15 and totalAscent 40.
 */
function measure(atoms: readonly LineCluster[]): LineMetrics {
  const x = atoms[0]?._x ?? 0;
  const letters = atoms.filter(({ _graphic }) => _graphic === null);
  const most = (values: readonly number[]): number => Math.max(0, ...values);
  const last = atoms.findLastIndex(({ _isText }) => _isText);
  const word = atoms[last];
  const before = atoms.slice(0, Math.max(last, 0));
  return {
    x,
    width: word ? word._x - x + word._width : 0,
    unjustifiedWidth: before.reduce(
      (sum, { _unjustWidth, _kernAdvance }) => sum + _unjustWidth + _kernAdvance,
      word?._unjustWidth ?? 0,
    ),
    ascent: most(letters.map(({ _ascent }) => _ascent)),
    descent: most(letters.map(({ _descent }) => _descent)),
    totalAscent: most(atoms.map(({ _ascent }) => _ascent)),
    totalDescent: most(atoms.map(({ _descent }) => _descent)),
  };
}

/** A line that a text block has made. Letters stand on y 0; the whole may be turned. */
export class TextLine extends DisplayObjectContainer {
  /**
   * Only narrows the type: declare emits no field, so nothing here can reset a value that was set
   * while super() ran.
   */
  declare __internal: TextLineInternal;
  userData: unknown;
  validity!: string;
  __nextLine!: TextLine | null;
  __previousLine!: TextLine | null;
  _clusters!: readonly LineCluster[];
  _bounds!: Rectangle;
  _lineRotationTransform!: Matrix;
  /**
   * Counts atoms from the start of the block, whereas _beginIndex counts characters. The two drift
   * apart as soon as an atom holds more than one character.
   */
  __textBlockAtomBeginIndex!: int;
  __fitSomething!: boolean;
  private _textBlock!: TextBlock | null;
  private _beginIndex!: int;
  private _rawTextLength!: int;
  private _specifiedWidth!: number;
  private _lineOffset!: number;
  private _metrics!: LineMetrics;
  private _regions!: TextLineMirrorRegion[];

  static {
    register(TextLine, "zovir.text.engine::TextLine");
  }

  static get MAX_LINE_WIDTH(): number {
    return MAX_LINE_WIDTH;
  }

  constructor(
    textBlock: TextBlock,
    textBlockBeginIndex: int,
    width: number,
    lineOffset: number,
    fitSomething: boolean,
  ) {
    super();
    if (!textBlock) throw new ArgumentError("TextLine$ class cannot be instantiated", 2012);
    this.userData = null;
    this.validity = TextLineValidity.VALID;
    this.__set(textBlock, width, lineOffset, fitSomething);
    // Gives every getter something to read before the first __prepare: no atoms, no regions and
    // zero sizes.
    this._empty();
    this._beginIndex = textBlockBeginIndex;
  }

  get textBlock(): TextBlock | null {
    return this._textBlock;
  }

  get textBlockBeginIndex(): int {
    return this._beginIndex;
  }

  get rawTextLength(): int {
    return this._rawTextLength;
  }

  get atomCount(): int {
    return this._clusters.length;
  }

  get nextLine(): TextLine | null {
    return this.__nextLine;
  }

  get previousLine(): TextLine | null {
    return this.__previousLine;
  }

  get specifiedWidth(): number {
    return this._specifiedWidth;
  }

  get textWidth(): number {
    return this._metrics.width;
  }

  get unjustifiedTextWidth(): number {
    return this._metrics.unjustifiedWidth;
  }

  get ascent(): number {
    return this._metrics.ascent;
  }

  get descent(): number {
    return this._metrics.descent;
  }

  get textHeight(): number {
    return this._metrics.ascent + this._metrics.descent;
  }

  get totalAscent(): number {
    return this._metrics.totalAscent;
  }

  get totalDescent(): number {
    return this._metrics.totalDescent;
  }

  get totalHeight(): number {
    return this._metrics.totalAscent + this._metrics.totalDescent;
  }

  get hasGraphicElement(): boolean {
    return this._clusters.some(({ _graphic }) => _graphic !== null);
  }

  get mirrorRegions(): InstanceType<typeof Regions> {
    // Each call builds a new vector from a copy, so a caller that changes it leaves the line's own
    // list alone.
    return Regions.from([...this._regions]);
  }

  getMirrorRegion(mirror: unknown): TextLineMirrorRegion | null {
    return this._regions.find((region) => region.mirror === mirror) ?? null;
  }

  /** From the letters' line, downwards. */
  getBaselinePosition(baseline: string): number {
    // Negative positions lie above the letters' line. With an ascent of 16 and a descent of 4, the
    // ideographic center is (4 - 16) / 2 = -6. A name missing from the map throws, while a
    // position of 0 passes, since ?? reacts to null and undefined only.
    const { ascent, descent } = this._metrics;
    const positions = new Map([
      ["roman", 0],
      ["useDominantBaseline", 0],
      ["ascent", -ascent],
      ["ideographicTop", -ascent],
      ["descent", descent],
      ["ideographicBottom", descent],
      ["ideographicCenter", (descent - ascent) / 2],
    ]);
    return positions.get(baseline) ?? Error.throwError(ArgumentError, 2008, "dominantBaseline");
  }

  /**
   * Finds the first atom that ends behind the character. If the line begins at 10 and its atoms
   * hold 1, 2 and 1 characters, they end at 11, 13 and 14: character 12 gives atom 1, and 14 gives
   * -1. Each step adds up the lengths from the line's start again, so long lines cost more than
   * their length suggests.
   */
  getAtomIndexAtCharIndex(charIndex: int): int {
    if (charIndex < this._beginIndex) return -1;
    return this._clusters.findIndex((_, atom) => charIndex < this.getAtomTextBlockEndIndex(atom));
  }

  getAtomIndexAtPoint(stageX: number, stageY: number): int {
    // Two turns are undone in two places: the world transform here, the line's own rotation in
    // __getAtomIndexAtLocalPoint.
    const transform = this.__internal.__getWorldTransform();
    const [x, y] = [
      transform.__transformInverseX(stageX, stageY),
      transform.__transformInverseY(stageX, stageY),
    ];
    return this.__getAtomIndexAtLocalPoint(x, y);
  }

  getAtomTextBlockBeginIndex(atomIndex: int): int {
    return this._beginIndex + lengthOf(this._clusters.slice(0, atomIndex));
  }

  getAtomTextBlockEndIndex(atomIndex: int): int {
    return this._beginIndex + lengthOf(this._clusters.slice(0, atomIndex + 1));
  }

  getAtomBounds(atomIndex: int): Rectangle {
    const { _x, _width, _ascent, _descent } = this._atom(atomIndex);
    // The box is made for an unturned line and turned afterwards, so on a line rotated by 90
    // degrees an atom's width becomes its height.
    return this._turned(new Rectangle(_x, -_ascent, _width, _ascent + _descent));
  }

  /**
   * Measured along the line and, unlike the bounds, not turned.
   */
  getAtomCenter(atomIndex: int): number {
    const { _x, _width } = this._atom(atomIndex);
    return _x + _width / 2;
  }

  getAtomGraphic(atomIndex: int): object | null {
    return this._atom(atomIndex)._graphic?.graphic ?? null;
  }

  getAtomWordBoundaryOnLeft(atomIndex: int): boolean {
    return this._atom(atomIndex)._wBOnLeft;
  }

  private _atom(index: int): LineCluster {
    return this._clusters[index] ?? Error.throwError(ArgumentError, 2006);
  }

  override toString(): string {
    return "[object TextLine]";
  }

  // For the text block.

  __set(textBlock: TextBlock, width: number, lineOffset: number, fitSomething: boolean): void {
    // Has to come before __prepare, which reads the block's rotation and, for the mirror regions,
    // the line offset.
    this._textBlock = textBlock;
    this._specifiedWidth = width;
    this._lineOffset = lineOffset;
    this.__fitSomething = fitSomething;
  }

  /**
   * The order of the steps matters. Begin index and text length must be known before ranges are
   * clipped to the line, the rotation and the metrics before any box is turned, and the pictures
   * must have their holders before the regions listen to them. The internal is told last, when all
   * it will draw is in place. A released line has no block, so it needs __set first.
   */
  __prepare(
    clusters: readonly LineCluster[],
    firstAtom: int,
    beginIndex: int,
    ranges: readonly LineMirrorRange[],
  ): void {
    this._clusters = clusters;
    this.__textBlockAtomBeginIndex = firstAtom;
    this._beginIndex = beginIndex;
    this._rawTextLength = lengthOf(clusters);
    const degrees = DEGREES[this._textBlock!.lineRotation] ?? 0;
    this._lineRotationTransform = new Matrix().__rotate((degrees * Math.PI) / 180);
    this._metrics = measure(clusters);
    const { width, totalAscent } = this._metrics;
    this._bounds = this._turned(new Rectangle(0, -totalAscent, width, this.totalHeight));
    this._placeGraphics();
    this._regions = ranges.flatMap((range) => this._mirror(range));
    this.__internal.__contentChanged();
  }

  private _turned(box: Rectangle): Rectangle {
    // The box itself is worked on in place, so callers hand over a rectangle nobody else holds.
    return this._lineRotationTransform.__transformRectangleInPlace(box);
  }

  private _placeGraphics(): void {
    // A line that is used again would otherwise keep the holders of its former pictures.
    this.removeChildren();
    for (const { _graphic: element, _x: x } of this._clusters) {
      if (element === null) continue;
      // The holder carries the place in the line, which leaves the picture's own transform
      // untouched. It is also the parent that _mirror listens to.
      const holder = new Sprite();
      // Pictures that take no input leave it to the line.
      holder.mouseEnabled = false;
      // Lifting the picture by its height puts its lower edge on the letters' line when it is
      // drawn downwards from 0. The rotation is joined afterwards, so it turns this offset as
      // well.
      const matrix = new Matrix(1, 0, 0, 1, x, -element.elementHeight);
      matrix.concat(this._lineRotationTransform);
      holder.transform.matrix = matrix;
      // An element without a picture still gets its empty holder, and its cluster still takes up
      // room.
      if (element.graphic !== null) holder.__addChildAt(element.graphic, 0);
      this.__addChildAt(holder, this.numChildren);
    }
  }

  private _mirror({ content, mirror, begin, end }: LineMirrorRange): TextLineMirrorRegion[] {
    // A range may span several lines, and each takes its own part. Characters 5 to 20 on a line
    // that holds 12 to 24 become 12 to 20; a range that misses the line yields no region.
    const stop = Math.min(end, this._beginIndex + this._rawTextLength);
    const start = Math.max(begin, this._beginIndex);
    if (start >= stop) return [];
    const first = this.getAtomIndexAtCharIndex(start);
    // The end is exclusive, so the last atom is the one that holds the character before it.
    const last = this.getAtomIndexAtCharIndex(stop - 1);
    // Measuring just these atoms makes the box as high as the tallest of them, and leaves blanks
    // behind the region's last word outside it.
    const metrics = measure(this._clusters.slice(first, last + 1));
    const { x, width, totalAscent, totalDescent } = metrics;
    const top = this._lineOffset - totalAscent;
    const box = this._turned(new Rectangle(x, top, width, totalAscent + totalDescent));
    const region = new TextLineMirrorRegion(this, null, null, mirror, content, box);
    for (const { _graphic } of this._clusters.slice(first, last + 1)) {
      // __prepare makes new holders each time, so listeners don't pile up when a line is used
      // again.
      if (_graphic?.graphic) region.__listenTo(_graphic.graphic.parent!);
    }
    return [region];
  }

  /** The block no longer knows the line, which goes on showing its text. */
  __release(): void {
    // Clusters, metrics and regions stay, which is why the line can still be drawn and measured.
    // Only the links to the block and the neighbours are cut.
    this.validity = TextLineValidity.INVALID;
    this._textBlock = null;
    this.__nextLine = null;
    this.__previousLine = null;
  }

  private _empty(): void {
    this._clusters = [];
    this._regions = [];
    this._metrics = measure([]);
    this._bounds = new Rectangle();
    this._lineRotationTransform = new Matrix();
    this._rawTextLength = 0;
    this.__textBlockAtomBeginIndex = 0;
    this.__nextLine = null;
    this.__previousLine = null;
  }

  __getAtomIndexAtLocalPoint(x: number, y: number): int {
    const lineX = this._lineRotationTransform.__transformInverseX(x, y);
    const lineY = this._lineRotationTransform.__transformInverseY(x, y);
    const index = this._clusters.findIndex(({ _x, _width }, atom) => {
      // An atom reaches to the start of the next one, so kerning leaves no holes: with an atom at
      // 0 of width 11 and the next at 13, x 12 still belongs to the first. The last atom ends at
      // its own right edge.
      return _x <= lineX && lineX < (this._clusters[atom + 1]?._x ?? _x + _width);
    });
    if (index < 0) return -1;
    const { _ascent, _descent } = this._clusters[index];
    // The height is checked against the found atom alone. Above a small letter that stands beside
    // a tall picture the answer is -1.
    return lineY >= -_ascent && lineY <= _descent ? index : -1;
  }

  get __mirrorRegions(): readonly TextLineMirrorRegion[] {
    return this._regions;
  }

  override __createInternal(): TextLineInternal {
    return new TextLineInternal(this);
  }

  /** Mirrors hear of the pointer before the line's own listeners. */
  override __dispatchMouse(event: Event): boolean {
    for (const region of this._regions) region.__dispatchMouse(event as MouseEvent);
    return super.__dispatchMouse(event);
  }

  __dump(): string | null {
    // A line that is out of date has no dump, though it may still be showing.
    if (this.validity !== TextLineValidity.VALID) return null;
    const row = (text: string): string => `\t\t\t${text}\n`;
    const elements = this._clusters.flatMap(({ _elements, _x }) =>
      _elements.map((element) => row(element.dump(_x, 0))),
    );
    const clusters = this._clusters.map((cluster) => row(cluster.dump()));
    return (
      `\t<line ascent='${this.ascent}' descent='${this.descent}' rotation='0'>\n` +
      `\t\t<elements>\n${elements.join("")}\t\t</elements>\n` +
      `\t\t<clusters>\n${clusters.join("")}\t\t</clusters>\n\t</line>\n`
    );
  }
}

/**
 * Counts characters, not atoms: a letter and its combining accents share one cluster but are
 * separate elements. All text indices of a line rest on this.
 */
function lengthOf(clusters: readonly LineCluster[]): int {
  return clusters.reduce((sum, { _elements }) => sum + _elements.length, 0);
}
