/*
 * Decodes AMF3 bytes into runtime values. A marker byte selects the form: simple values are
 * answered at once, while the rest go through a table of handlers that call back into read() for
 * what they contain. Inline texts, objects and traits are appended to three lists, and a later
 * reference is an index into one of them. The lists therefore have to grow in the same order in
 * which Amf3Writer numbers its items, and they last as long as the reader instance.
 */
import { Error } from "../../kernel/errors/Error";
import type { ClassObject } from "../../kernel/types";
import { ByteArray } from "../ByteArray";
import { Dictionary } from "../Dictionary";
import type { AmfInput } from "./AmfInput";
import { getClassByAlias } from "./aliases";
import { Amf3, DYNAMIC, INLINE, INLINE_TRAITS, NAME_COUNT_SHIFT } from "./markers";
import { storeMember } from "./members";
import { newXML } from "./xmlValues";

interface ReadTraits {
  readonly cls: ClassObject | null;
  readonly names: readonly string[];
  readonly dynamic: boolean;
}

/** Reads one value with all that it holds. */
export class Amf3Reader {
  private readonly _texts: string[] = [];
  private readonly _objects: unknown[] = [];
  private readonly _traits: ReadTraits[] = [];

  constructor(private readonly _input: AmfInput) {}

  read(): unknown {
    const marker = this._input.byte();
    switch (marker) {
      case Amf3.UNDEFINED:
        return undefined;
      case Amf3.NULL:
        return null;
      case Amf3.FALSE:
        return false;
      case Amf3.TRUE:
        return true;
      case Amf3.INTEGER:
        // The two shifts extend the sign of a 29-bit number: 0x1fffffff becomes -8 and then -1,
        // while 5 becomes 40 and then 5 again.
        return (this._input.u29() << 3) >> 3;
      case Amf3.DOUBLE:
        return this._input.double();
      case Amf3.STRING:
        return this._text();
      default:
        return this._object(marker);
    }
  }

  private _text(): string {
    const header = this._input.u29();
    // The empty text takes no place in the list, and the writer does not number it either; adding
    // it would shift the later indices.
    if (header === INLINE) return "";
    if (!(header & INLINE)) return this._texts[header >> 1];
    const text = this._input.text(header >> 1);
    this._texts.push(text);
    return text;
  }

  private _object(marker: number): unknown {
    const read = readers[marker];
    if (!read) throw new Error(unreadable(marker));
    const header = this._input.u29();
    // With the lowest bit clear, the rest is an index: header 4 means the object at index 2.
    return header & INLINE ? read.call(this, header) : this._objects[header >> 1];
  }

  /** An object can be referred to from inside itself, so it is kept before its members are read. */
  private _keep<T>(value: T): T {
    this._objects.push(value);
    return value;
  }

  _date(): Date {
    return this._keep(new Date(this._input.double()));
  }

  _array(header: number): unknown[] {
    const array: unknown[] = this._keep([]);
    // Named members come before the dense elements. Without any, the empty name alone stands here
    // and still has to be consumed.
    this._named(array);
    const count = header >> 1;
    for (let i = 0; i < count; i++) array[i] = this.read();
    return array;
  }

  _xml(header: number): unknown {
    // Without an XML class this keeps null, which still fills the place, so later references stay
    // right.
    return this._keep(newXML(this._input.text(header >> 1)));
  }

  _byteArray(header: number): ByteArray {
    if (header === INLINE) return new ByteArray();
    // The input hands out a view, whose buffer would be that of the whole input. The copy has a
    // buffer with just these bytes.
    const bytes = this._input.raw(header >> 1).slice();
    return this._keep(new ByteArray().__fromArrayBuffer(bytes.buffer));
  }

  _dictionary(header: number): Dictionary {
    const dictionary = this._keep(new Dictionary(this._input.byte() === 1));
    const count = header >> 1;
    for (let i = 0; i < count; i++) {
      const key = this.read();
      dictionary.__set(key, this.read());
    }
    return dictionary;
  }

  _members(header: number): object {
    const { cls, names, dynamic } = this._readTraits(header);
    // An alias that is empty or not registered gives a plain object. A registered class is
    // constructed without arguments.
    const target: object = this._keep(cls ? new (cls as unknown as new () => object)() : {});
    const fields: [string, unknown][] = [];
    for (const name of names) {
      const value = this.read();
      storeMember(target, name, value);
      // A name served by an accessor on the prototype leaves no own property, so only fields are
      // stored a second time.
      if (Object.hasOwn(target, name)) fields.push([name, value]);
    }
    // Accessors follow the fields, and some change them, as the colour of a colour transform does.
    for (const [name, value] of fields) storeMember(target, name, value);
    if (dynamic) this._named(target);
    return target;
  }

  private _readTraits(header: number): ReadTraits {
    // Two flag bits lie below the index: header 5 is binary 101 and refers to the traits at index
    // 1.
    if (!(header & INLINE_TRAITS)) return this._traits[header >> 2];
    const alias = this._text();
    const names: string[] = [];
    const traits: ReadTraits = {
      cls: alias === "" ? null : (getClassByAlias(alias) ?? null),
      names,
      dynamic: (header & DYNAMIC) !== 0,
    };
    // Header 43 is 32 + 8 + 2 + 1: two names, dynamic, inline traits, inline object.
    for (let count = header >> NAME_COUNT_SHIFT; count > 0; count--) names.push(this._text());
    this._traits.push(traits);
    return traits;
  }

  private _named(target: object): void {
    for (let name = this._text(); name !== ""; name = this._text()) {
      storeMember(target, name, this.read());
    }
  }
}

type ObjectReader = (this: Amf3Reader, header: number) => unknown;

/**
 * The handlers are taken unbound from the prototype, so _object passes the reader with call().
 * They cannot be private, because this table stands outside the class.
 */
const readers: Readonly<Record<number, ObjectReader | undefined>> = {
  [Amf3.DATE]: Amf3Reader.prototype._date,
  [Amf3.ARRAY]: Amf3Reader.prototype._array,
  [Amf3.OBJECT]: Amf3Reader.prototype._members,
  [Amf3.XML]: Amf3Reader.prototype._xml,
  [Amf3.BYTEARRAY]: Amf3Reader.prototype._byteArray,
  [Amf3.DICTIONARY]: Amf3Reader.prototype._dictionary,
};

function unreadable(marker: number): string {
  const isVector = marker >= Amf3.VECTOR_INT && marker <= Amf3.VECTOR_OBJECT;
  return `${isVector ? "Not implemented AMF3 marker" : "AMF3 Unknown marker"} ${marker}`;
}
