/*
 * Holds the smallest units of a line: single characters or pictures with their measures, and the
 * clusters they are gathered in. Elements are made from the content and, for letters, handed to
 * the font manager, which also draws them; clusters then take their width and kerning from their
 * first element. Placing a line changes only the clusters, which is why their copies can share the
 * same elements. Both can write themselves as markup for a dump.
 */
import type { Matrix } from "../../../display/geometry/Matrix";
import type { int } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import type { WebGLContext2D } from "../../../render/WebGLContext2D";
import { FontManager } from "../../font/FontManager";
import { FontLookup, FontPosture, FontWeight, TextRotation } from "../constants";
import type { ElementFormat } from "../ElementFormat";
import { type ContentElement, GraphicElement } from "./ContentElement";

const yesNo = (flag: boolean): string => (flag ? "y" : "n");

/**
 * Values go through a template string, so a missing one is written as undefined.
 */
function writeAttributes(name: string, values: Readonly<Record<string, unknown>>): string {
  const written = Object.entries(values).map(([key, value]) => `${key}='${value}' `);
  return `<${name} ${written.join("")}/>`;
}

/** One character of what a text block sets, or a picture. */
export class LineElement {
  /** Of a picture: its upper edge. */
  _y = 0;
  _width = 0;
  /** Towards the next letter. */
  _kernAdvance = 0;
  _ascent = 0;
  _descent = 0;
  private readonly _format: ElementFormat;

  static {
    register(LineElement, "zovir.__native.text.engine::LineElement", { plain: true });
  }

  constructor(
    readonly contentElement: ContentElement,
    readonly _charCode: int,
  ) {
    // The assertion holds for line creation, which refuses a null format before it makes elements.
    this._format = contentElement.elementFormat!;
    if (!(contentElement instanceof GraphicElement)) return;
    // A picture stands on the baseline with its full height above it: a height of 15 gives an
    // ascent of 15 and an upper edge of -15. The room below comes from its format.
    this._width = contentElement.elementWidth;
    this._ascent = contentElement.elementHeight;
    this._y = -this._ascent;
    this._descent = FontManager.elementFormatDescent(this._format);
  }

  get _graphic(): GraphicElement | null {
    return this.contentElement instanceof GraphicElement ? this.contentElement : null;
  }

  __predraw(matrix: Matrix, x: number, motion: number): void {
    // Only letters have a glyph to prepare.
    if (this._graphic === null) {
      FontManager.predrawElement(this._format, this._charCode, matrix, x, 0, motion);
    }
  }

  /** Pictures are children of their line. */
  __draw(ctx: WebGLContext2D, soft: boolean, x: number, matrix: Matrix): void {
    if (this._graphic === null) {
      FontManager.drawElement(ctx, soft, this._format, this._charCode, x, 0, matrix);
    }
  }

  dump(x: number, y: number): string {
    const rotation = TextRotation.__convertToNumber(this.contentElement.textRotation);
    if (this._graphic !== null) {
      // With y at 100 and a height of 15 this writes 86, that is 100 - 15 + 1.
      return `<graphic child='0' x='${x}' y='${y + this._y + 1}' rotation='${rotation}'/>`;
    }
    const { fontDescription: font, fontSize, color } = this._format;
    return writeAttributes("glyph", {
      isEmbedded: yesNo(font?.fontLookup === FontLookup.EMBEDDED_CFF),
      fontName: font?.fontName,
      isBold: yesNo(font?.fontWeight === FontWeight.BOLD),
      isItalic: yesNo(font?.fontPosture === FontPosture.ITALIC),
      gid: FontManager.glyphIndex(this._format, this._charCode),
      pointSize: fontSize,
      x,
      y,
      rotation,
      color,
    });
  }
}

/**
 * Only SPACE, CR and LF separate words; a slash belongs to the word that it ends.
 */
export const CharType = { SPACE: 0, WORD: 1, CR: 2, LF: 3, SLASH: 4 } as const;

/** What a caret does not enter: a letter with its marks, or a picture. */
export class LineCluster {
  /** The letter first. */
  readonly _elements: LineElement[] = [];
  _x = 0;
  /** Justified lines widen it. */
  _width = 0;
  _ascent = 0;
  _descent = 0;
  /** Whether a word begins or ends here. */
  _wBOnLeft = false;
  _wBOnRight = false;
  /**
   * Set from the first character alone; marks that join later leave it as it is.
   */
  _charType: int = CharType.SPACE;

  static {
    register(LineCluster, "zovir.__native.text.engine::LineCluster", { plain: true });
  }

  add(element: LineElement): void {
    this._elements.push(element);
    // Marks can make a cluster taller, but they add nothing to its width.
    this._ascent = Math.max(this._ascent, element._ascent);
    this._descent = Math.max(this._descent, element._descent);
  }

  /**
   * Needs at least one element, as do the two getters below.
   */
  get _unjustWidth(): number {
    return this._elements[0]._width;
  }

  get _kernAdvance(): number {
    return this._elements[0]._kernAdvance;
  }

  get _graphic(): GraphicElement | null {
    return this._elements[0]._graphic;
  }

  /** Blanks behind the last word do not count to a line's width. */
  get _isText(): boolean {
    // Pictures count as well, since their placeholder has the type WORD.
    return this._charType === CharType.WORD || this._charType === CharType.SLASH;
  }

  /** Shares the elements, which do not change any more. */
  clone(): LineCluster {
    // Copies the instance's own fields, among them the reference to the same element array.
    // Position, width and flags are separate afterwards.
    return Object.assign(new LineCluster(), this);
  }

  dump(): string {
    return writeAttributes("cluster", {
      xLeft: this._x,
      xCenter: this._x + this._width / 2,
      xRight: this._x + this._width,
      wordBoundaryOnLeft: yesNo(this._wBOnLeft),
      wordBoundaryOnRight: yesNo(this._wBOnRight),
    });
  }
}
