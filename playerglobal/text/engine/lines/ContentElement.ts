/*
 * Models the pieces of content that a text block sets: a common base, runs of text and pictures.
 * Each piece knows the group and the block it belongs to, and these links are set from outside by
 * the group or block that takes it in. A change of text or format is reported to the block, which
 * then drops its measured data and marks its lines invalid. The raw text is what character indices
 * count in, and a picture takes up one place there. Groups and blocks are imported as types only,
 * which keeps this module free of a circular import at run time.
 */
import type { DisplayObject } from "../../../display/DisplayObject";
import type { EventDispatcher } from "../../../events/EventDispatcher";
import { AS3Object } from "../../../kernel/AS3Object";
import { ArgumentError } from "../../../kernel/errors/topLevel";
import type { int } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import { TextRotation } from "../constants";
import type { ElementFormat } from "../ElementFormat";
import type { GroupElement } from "./GroupElement";
import type { TextBlock } from "./TextBlock";

/** A part of what a text block sets in lines. */
export class ContentElement extends AS3Object {
  /** Stands in raw text for a picture. */
  static readonly GRAPHIC_ELEMENT = 0xfdef;

  userData: unknown;
  protected _rawText: string | null = "";
  protected _text: string | null = "";
  protected _textBlock: TextBlock | null = null;
  private _groupElement: GroupElement | null = null;
  private _elementFormat: ElementFormat | null;

  static {
    register(ContentElement, "zovir.text.engine::ContentElement");
  }

  constructor(
    elementFormat: ElementFormat | null = null,
    /** Gets the events of the element's places in lines. */
    public eventMirror: EventDispatcher | null = null,
    public textRotation: string = TextRotation.ROTATE_0,
  ) {
    super();
    // Subclasses get through, because new.target is then their own constructor.
    if (new.target === ContentElement) {
      throw new ArgumentError("ContentElement class cannot be instantiated", 2012);
    }
    this._elementFormat = elementFormat;
  }

  get textBlock(): TextBlock | null {
    return this._textBlock;
  }

  /**
   * Asking for the index may make the block measure its whole content first, which throws when an
   * element has no format. Without a block the answer is 0.
   */
  get textBlockBeginIndex(): int {
    return this._textBlock?.__beginIndexOf(this) ?? 0;
  }

  get groupElement(): GroupElement | null {
    return this._groupElement;
  }

  get rawText(): string | null {
    return this._rawText;
  }

  get text(): string | null {
    return this._text;
  }

  get elementFormat(): ElementFormat | null {
    return this._elementFormat;
  }
  set elementFormat(value: ElementFormat | null) {
    // Setting the same format object again keeps the block's lines valid, since objects are
    // compared by identity.
    if (value !== this._elementFormat) this._textBlock?.__contentUpdatedFromCharIndex(0);
    this._elementFormat = value;
  }

  __setGroupElement(group: GroupElement | null): void {
    this._groupElement = group;
  }

  __setTextBlock(block: TextBlock | null): void {
    this._textBlock = block;
  }
}

export class TextElement extends ContentElement {
  static {
    register(TextElement, "zovir.text.engine::TextElement");
  }

  constructor(
    text: string | null = null,
    elementFormat: ElementFormat | null = null,
    eventMirror: EventDispatcher | null = null,
    textRotation: string = TextRotation.ROTATE_0,
  ) {
    super(elementFormat, eventMirror, textRotation);
    // Goes through the setter; no block is known yet, so nobody is told.
    this.text = text;
  }

  override get text(): string | null {
    return this._text;
  }
  /**
   * Getter and setter are both overridden, because an accessor defined with a setter alone would
   * hide the inherited getter.
   */
  override set text(value: string | null) {
    if (value !== this._rawText) this._textBlock?.__contentUpdatedFromCharIndex(0);
    this._rawText = value;
    this._text = value;
  }

  /** Places beyond the text are taken for its ends. */
  replaceText(beginIndex: int, endIndex: int, newText: string | null): void {
    const text = this._text ?? "";
    const begin = Math.max(beginIndex, 0);
    // In "abcdef", replacing 2 to 4 with "X" gives "abXef". An end before the begin is raised to
    // it, so the new text is inserted and nothing is removed.
    this.text = text.slice(0, begin) + (newText ?? "") + text.slice(Math.max(endIndex, begin));
  }

  override toString(): string {
    return "[object TextElement]";
  }

  /**
   * Writes the fields directly and tells no block. The group that merges does so when it takes the
   * other elements out.
   */
  __merge(other: TextElement): void {
    this._text = (this._text ?? "") + (other._text ?? "");
    this._rawText = this._text;
  }

  /** Answers what stands behind the index, as an element of its own. */
  __split(index: int): TextElement {
    const text = this._text ?? "";
    const at = Math.max(index, 0);
    // "hello" split at 2 keeps "he" here and answers "llo". The new element has no group or block
    // until a group inserts it.
    this.text = text.slice(0, at);
    const { elementFormat, eventMirror, textRotation } = this;
    return new TextElement(text.slice(at), elementFormat, eventMirror, textRotation);
  }
}

/** A picture among the letters, standing on their line. */
export class GraphicElement extends ContentElement {
  static {
    register(GraphicElement, "zovir.text.engine::GraphicElement");
  }

  constructor(
    public graphic: DisplayObject | null = null,
    public elementWidth = 15,
    public elementHeight = 15,
    elementFormat: ElementFormat | null = null,
    eventMirror: EventDispatcher | null = null,
    textRotation: string = TextRotation.ROTATE_0,
  ) {
    super(elementFormat, eventMirror, textRotation);
    // Only the raw text holds the placeholder; the text of a picture stays empty.
    this._rawText = String.fromCharCode(ContentElement.GRAPHIC_ELEMENT);
  }

  override toString(): string {
    return "[object GraphicElement]";
  }
}
