/*
 * Keeps an ordered list of content elements and lets callers add, replace, group, ungroup, merge
 * and split them. Changes to the list go through one private method, which tells the text block
 * and keeps the group and block links of the elements in step with the list. Elements handed in
 * from outside are checked before that, so a refused list leaves the group as it was. Groups can
 * be nested, and the raw text of a group is that of its parts joined in order.
 */
import type { EventDispatcher } from "../../../events/EventDispatcher";
import { Error } from "../../../kernel/errors/Error";
import { ArgumentError, RangeError } from "../../../kernel/errors/topLevel";
import type { int } from "../../../kernel/numbers";
import { register } from "../../../kernel/register";
import { Vector$zovir_DOT_text_DOT_engine_DOT_ContentElement as Elements } from "../../../language/vector/typedVectors";
import type { Vector$any } from "../../../language/vector/Vector";
import { TextRotation } from "../constants";
import type { ElementFormat } from "../ElementFormat";
import { ContentElement, TextElement } from "./ContentElement";
import type { TextBlock } from "./TextBlock";

/**
 * The vector is loosely typed, so what it holds is checked at run time before it is taken in.
 */
type ElementList = Vector$any<object | null>;

/** Elements that follow each other. Each belongs to one group at most. */
export class GroupElement extends ContentElement {
  private _elements: ContentElement[] = [];

  static {
    register(GroupElement, "zovir.text.engine::GroupElement");
  }

  constructor(
    elements: ElementList | null = null,
    elementFormat: ElementFormat | null = null,
    eventMirror: EventDispatcher | null = null,
    textRotation: string = TextRotation.ROTATE_0,
  ) {
    super(elementFormat, eventMirror, textRotation);
    this._insert(0, 0, this._checked(elements, ArgumentError));
  }

  get elementCount(): int {
    return this._elements.length;
  }

  override get rawText(): string {
    return this._elements.map((element) => element.rawText ?? "").join("");
  }

  override get text(): string {
    return this._elements.map((element) => element.text ?? "").join("");
  }

  getElementAt(index: int): ContentElement {
    // Checks the one-element range from index to index + 1, so an index equal to the count is
    // refused.
    this._checkRange(index, index + 1);
    return this._elements[index];
  }

  getElementIndex(element: ContentElement): int {
    return this._elements.indexOf(element);
  }

  /** Groups are answered as a whole. */
  getElementAtCharIndex(charIndex: int): ContentElement {
    let end = 0;
    // Adds up raw lengths until the index lies before the running end. With lengths 3, 0 and 2,
    // index 3 finds the third element; empty elements are passed over.
    const found = this._elements.find((element) => {
      end += element.rawText?.length ?? 0;
      return charIndex < end;
    });
    // A negative index would match the first element that has text, hence the separate test.
    return charIndex >= 0 && found ? found : Error.throwError(RangeError, 2006);
  }

  /** Adds to the elements that are there. */
  setElements(value: ElementList | null): void {
    const { length } = this._elements;
    this._insert(length, length, this._checked(value, RangeError));
  }

  groupElements(beginIndex: int, endIndex: int): GroupElement {
    this._checkRange(beginIndex, endIndex);
    const group = new GroupElement();
    // The elements must leave this group before the new one takes them, since leaving clears their
    // links. With a, b and c, grouping 1 to 3 leaves a and a group of b and c.
    const grouped = this._insert(beginIndex, endIndex, [group]);
    group._insert(0, 0, grouped);
    return group;
  }

  ungroupElements(groupIndex: int): void {
    this._checkRange(groupIndex, groupIndex + 1);
    const group = this._elements[groupIndex];
    if (!(group instanceof GroupElement)) Error.throwError(RangeError, 2004);
    this._insert(groupIndex, groupIndex + 1, group._elements);
  }

  mergeTextElements(beginIndex: int, endIndex: int): TextElement {
    this._checkRange(beginIndex, endIndex);
    // All elements in the range are tested before the first merge, so one that is no text element
    // throws while nothing has changed. The range is never empty, so there is always a first.
    const [first, ...others] = this._elements.slice(beginIndex, endIndex).map(asText);
    for (const other of others) first.__merge(other);
    // For a range of one element this removes nothing.
    this._insert(beginIndex + 1, endIndex, []);
    return first;
  }

  splitTextElement(elementIndex: int, splitIndex: int): TextElement {
    this._checkRange(elementIndex, elementIndex + 1);
    const rest = asText(this._elements[elementIndex]).__split(splitIndex);
    // The rest comes fresh from the split and is free, so it needs no check.
    this._insert(elementIndex + 1, elementIndex + 1, [rest]);
    return rest;
  }

  /** Answers the elements that were there; null when the group was empty. */
  replaceElements(
    beginIndex: int,
    endIndex: int,
    newElements: ElementList | null,
  ): ElementList | null {
    const { length } = this._elements;
    // Unlike the common range check, this lets begin equal end, which inserts without removing.
    if (beginIndex < 0 || endIndex < beginIndex || endIndex > length) {
      Error.throwError(RangeError, 2006);
    }
    // Checked while the old elements are still in the group: an element about to be replaced still
    // has its group and cannot be given again as its own replacement.
    const added = this._checked(newElements, ArgumentError);
    const removed = this._insert(beginIndex, endIndex, added);
    return length === 0 ? null : Elements.from(removed);
  }

  override toString(): string {
    return "[object GroupElement]";
  }

  /**
   * Passes the block down through nested groups, so that each element below can report its changes
   * to it.
   */
  override __setTextBlock(block: TextBlock | null): void {
    super.__setTextBlock(block);
    for (const element of this._elements) element.__setTextBlock(block);
  }

  get __elements(): readonly ContentElement[] {
    return this._elements;
  }

  private _checkRange(begin: int, end: int): void {
    if (begin < 0 || end <= begin || end > this._elements.length) {
      Error.throwError(RangeError, 2006);
    }
  }

  /** An element may be added when nobody has it yet. */
  private _checked(given: ElementList | null, Refusal: typeof RangeError): ContentElement[] {
    const elements = given === null ? [] : Array.from(given);
    for (const [index, element] of elements.entries()) {
      const isFree =
        element instanceof ContentElement &&
        element !== this &&
        element.groupElement === null &&
        element.textBlock === null &&
        elements.indexOf(element) === index;
      if (!isFree) Error.throwError(Refusal, 2004);
    }
    return elements as ContentElement[];
  }

  /** Puts elements in the place of others, which are set free and answered. */
  private _insert(
    begin: int,
    end: int,
    elements: readonly ContentElement[],
  ): readonly ContentElement[] {
    // Nothing would change, so the lines of the block stay valid.
    if (begin === end && elements.length === 0) return elements;
    this._textBlock?.__contentUpdatedFromCharIndex(0);
    const removed = this._elements.splice(begin, end - begin, ...elements);
    // Removed elements are freed before the new ones are claimed. When a group is dissolved,
    // clearing its block also clears that of the elements it lists, which are the very ones being
    // added.
    for (const element of removed) {
      element.__setGroupElement(null);
      element.__setTextBlock(null);
    }
    for (const element of elements) {
      element.__setGroupElement(this);
      element.__setTextBlock(this._textBlock);
    }
    return removed;
  }
}

function asText(element: ContentElement): TextElement {
  return element instanceof TextElement ? element : Error.throwError(ArgumentError, 2004);
}
