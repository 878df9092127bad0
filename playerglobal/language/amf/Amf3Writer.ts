/*
 * Encodes values as AMF3. write() chooses a form by type, objects are sorted further by prototype
 * and class, and the containers call write() again for their contents. Three maps number texts,
 * objects and class traits by first appearance, so that a repeat shrinks to an index. Each number
 * has to match the place that Amf3Reader gives the same item, which is why changes to what gets
 * numbered must be made on both sides.
 */
import { ByteArray } from "../ByteArray";
import { Dictionary } from "../Dictionary";
import type { AmfOutput } from "./AmfOutput";
import { getAliasByClass } from "./aliases";
import { Amf3, DYNAMIC, INLINE, INLINE_TRAITS, NAME_COUNT_SHIFT } from "./markers";
import { dynamicNames, type Traits, traitsOf } from "./members";
import { asXML } from "./xmlValues";

/** Whole numbers from here on are written as doubles. */
const INTEGER_LIMIT = 0xfffffff;
/**
 * A length of 0 with the inline bit set. The same byte closes a list of named members.
 */
const EMPTY_TEXT = INLINE;

interface TraitsEntry extends Traits {
  readonly index: number;
}

/** Writes one value with all that it holds; what occurs again in it becomes a reference. */
export class Amf3Writer {
  private readonly _texts = new Map<string, number>();
  private readonly _objects = new Map<object, number>();
  private readonly _traits = new Map<object, TraitsEntry>();

  constructor(private readonly _output: AmfOutput) {}

  write(value: unknown): void {
    const output = this._output;
    switch (typeof value) {
      case "number":
        this._number(value);
        break;
      case "string":
        output.byte(Amf3.STRING);
        this._text(value);
        break;
      case "boolean":
        output.byte(value ? Amf3.TRUE : Amf3.FALSE);
        break;
      case "object":
        if (value === null) output.byte(Amf3.NULL);
        else this._object(value);
        break;
      default:
        // Functions have no encoding.
        output.byte(Amf3.UNDEFINED);
    }
  }

  private _number(value: number): void {
    const output = this._output;
    // The first test turns away fractions, NaN and anything beyond 32 bits. Negative numbers also
    // become doubles; 268435454 is the largest value written as an integer.
    if ((value | 0) === value && value >= 0 && value < INTEGER_LIMIT) {
      output.byte(Amf3.INTEGER);
      output.u29(value);
    } else {
      output.byte(Amf3.DOUBLE);
      output.double(value);
    }
  }

  private _text(text: string): void {
    if (text === "") {
      this._output.byte(EMPTY_TEXT);
      return;
    }
    const known = this._texts.get(text);
    if (known !== undefined) {
      // Index 3 is written as 6, whose clear lowest bit marks a reference.
      this._output.u29(known << 1);
      return;
    }
    // The size is taken before the entry goes in, so the first text gets index 0.
    this._texts.set(text, this._texts.size);
    this._output.text3(text);
  }

  private _object(value: object): void {
    if (Object.getPrototypeOf(value) === Object.prototype) this._members(value);
    else if (Array.isArray(value)) this._array(value);
    else if (value instanceof Date) this._date(value);
    else if (value instanceof ByteArray) this._byteArray(value);
    else if (value instanceof Dictionary) this._dictionary(value);
    else if (value instanceof Number || value instanceof String || value instanceof Boolean) {
      // A boxed value is written as its primitive and takes no object index.
      this.write(value.valueOf());
    } else {
      const xml = asXML(value);
      if (xml) this._xml(xml);
      else this._members(value);
    }
  }

  /** Writes the marker; then, for an object that stands earlier in the encoding, where. */
  private _isReference(marker: number, value: object): boolean {
    this._output.byte(marker);
    const known = this._objects.get(value);
    if (known === undefined) {
      // Numbered before the caller writes the contents, so an object that contains itself ends in
      // a reference instead of endless recursion.
      this._objects.set(value, this._objects.size);
      return false;
    }
    this._output.u29(known << 1);
    return true;
  }

  private _array(value: readonly unknown[]): void {
    if (this._isReference(Amf3.ARRAY, value)) return;
    let dense = 0;
    // Counts the elements before the first hole. An element explicitly set to undefined still
    // counts: [1, , 3] has one dense element, and its last goes out under the name "2".
    while (dense < value.length && (value[dense] !== undefined || dense in value)) dense++;
    // Multiplied rather than shifted, so a huge count does not wrap around in 32 bits and u29 can
    // reject it.
    this._output.u29(dense * 2 + INLINE);
    // Indices come first among an array's names, in ascending order.
    this._named(value, dynamicNames(value), dense);
    for (let i = 0; i < dense; i++) this.write(value[i]);
  }

  private _date(value: Date): void {
    if (this._isReference(Amf3.DATE, value)) return;
    this._output.u29(INLINE);
    this._output.double(value.getTime());
  }

  private _xml(value: { toXMLString(): string }): void {
    if (this._isReference(Amf3.XML, value)) return;
    // Goes out directly and not through _text, so XML text never enters the table of texts; the
    // reader does not list it either.
    this._output.text3(value.toXMLString());
  }

  private _byteArray(value: ByteArray): void {
    // An empty array returns before _isReference and gets no index, just as the reader does not
    // keep one.
    if (value.length === 0) {
      this._output.byte(Amf3.BYTEARRAY);
      this._output.byte(INLINE);
      return;
    }
    if (this._isReference(Amf3.BYTEARRAY, value)) return;
    this._output.u29(value.length * 2 + INLINE);
    this._output.raw(value.__bytes());
    // A visible effect on the source: its position moves to the end. An empty or repeated array
    // keeps the position it has.
    value.position = value.length;
  }

  private _dictionary(value: Dictionary): void {
    if (this._isReference(Amf3.DICTIONARY, value)) return;
    // Collected first, because the count is written ahead of the entries.
    const keys = [...value.__iterator(false)];
    this._output.u29(keys.length * 2 + INLINE);
    this._output.byte(value.__weakKeys ? 1 : 0);
    for (const key of keys) {
      this.write(key);
      this.write(value.__get(key));
    }
  }

  private _members(value: object): void {
    if (this._isReference(Amf3.OBJECT, value)) return;
    const { names, dynamic } = this._header(value);
    // Values carry no names here, so they must follow the order of names in the traits.
    for (const name of names) this.write((value as Record<string, unknown>)[name]);
    if (dynamic) this._named(value, dynamicNames(value), 0);
  }

  private _header(value: object): Traits {
    const traits = traitsOf(value);
    const known = this._traits.get(traits.cls);
    // Later objects of a class use the names recorded for its first one, since those are the names
    // the reader holds for that index.
    if (known) {
      this._output.u29((known.index << 2) | INLINE);
      return known;
    }
    this._traits.set(traits.cls, { ...traits, index: this._traits.size });
    const flags = INLINE | INLINE_TRAITS | (traits.dynamic ? DYNAMIC : 0);
    // Three names on a class that is not dynamic give 3 + 48 = 51.
    this._output.u29(flags + (traits.names.length << NAME_COUNT_SHIFT));
    this._text(getAliasByClass(traits.cls) ?? "");
    for (const name of traits.names) this._text(name);
    return traits;
  }

  /** Names with their values, up to the empty name. A member of that very name cannot be kept. */
  private _named(value: object, names: readonly string[], from: number): void {
    // For an array, the names below the start are the dense indices, which are written separately
    // as elements.
    for (let i = from; i < names.length; i++) {
      if (names[i] === "") continue;
      this._text(names[i]);
      this.write((value as Record<string, unknown>)[names[i]]);
    }
    this._output.byte(EMPTY_TEXT);
  }
}
