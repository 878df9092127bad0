/*
 * Adds the formats of SWF files to a reader and writer of bits, from numbers and colours up to
 * tags, shapes and filters. The simple methods for whole bytes drop pending bits, let `__advance`
 * or `__extend` move the position and use the index that returns. Larger records are left to their
 * own classes, which get this object to read from or write to. Position and `bitsPending` are
 * shared by them all, so calls must come in the order of the file format. The skipping methods
 * pass over the same layouts without building objects, and the last part swaps a file's body for
 * its unpacked or packed form.
 */
import type { Matrix } from "../display/geometry/Matrix";
import { EOFError } from "../kernel/errors/EOFError";
import { Error } from "../kernel/errors/Error";
import { trace } from "../kernel/log";
import type { int, uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { BitArray } from "../language/BitArray";
import type { ByteArray } from "../language/ByteArray";
import { CompressionAlgorithm } from "../language/CompressionAlgorithm";
import { SubByteArray } from "../language/SubByteArray";
import { decodeUtf8 } from "../language/utf8";
import {
  type ActionRecord,
  actionModel,
  type ButtonCondAction,
  type IAction,
  WIDE_FLAGS_VERSION,
} from "./actionModel";
import type { Filter } from "./data/filters/Filter";
import type { IFilter } from "./data/filters/IFilter";
import { SWFFilterFactory } from "./data/filters/SWFFilterFactory";
import { SWFAsset } from "./data/SWFAsset";
import { SWFButtonRecord } from "./data/SWFButtonRecord";
import { SWFColorTransform } from "./data/SWFColorTransform";
import { SWFColorTransformWithAlpha } from "./data/SWFColorTransformWithAlpha";
import { SWFFillStyle } from "./data/SWFFillStyle";
import { SWFFocalGradient } from "./data/SWFFocalGradient";
import { SWFGlyphEntry } from "./data/SWFGlyphEntry";
import { SWFGradient } from "./data/SWFGradient";
import { SWFGradientRecord } from "./data/SWFGradientRecord";
import { SWFLineStyle } from "./data/SWFLineStyle";
import { SWFLineStyle2 } from "./data/SWFLineStyle2";
import { SWFMatrix } from "./data/SWFMatrix";
import { SWFMorphFillStyle } from "./data/SWFMorphFillStyle";
import { SWFMorphFocalGradient } from "./data/SWFMorphFocalGradient";
import { SWFMorphGradient } from "./data/SWFMorphGradient";
import { SWFMorphGradientRecord } from "./data/SWFMorphGradientRecord";
import { SWFMorphLineStyle } from "./data/SWFMorphLineStyle";
import { SWFMorphLineStyle2 } from "./data/SWFMorphLineStyle2";
import { SWFRawTag } from "./data/SWFRawTag";
import { SWFRecordHeader } from "./data/SWFRecordHeader";
import { SWFRectangle } from "./data/SWFRectangle";
import { SWFShape } from "./data/SWFShape";
import { SWFShapeRecordCurvedEdge } from "./data/SWFShapeRecordCurvedEdge";
import { SWFShapeRecordStraightEdge } from "./data/SWFShapeRecordStraightEdge";
import { SWFShapeRecordStyleChange } from "./data/SWFShapeRecordStyleChange";
import { SWFShapeWithStyle } from "./data/SWFShapeWithStyle";
import { SWFSoundEnvelope } from "./data/SWFSoundEnvelope";
import { SWFSoundInfo } from "./data/SWFSoundInfo";
import { SWFSymbol } from "./data/SWFSymbol";
import { SWFTextRecord } from "./data/SWFTextRecord";
import { SWFZoneData } from "./data/SWFZoneData";
import { SWFZoneRecord } from "./data/SWFZoneRecord";
import type { SWF } from "./SWF";
import { skipFillStyle, skipGradient, skipLineStyle2, skipStyles } from "./skipStyles";
import { fromHalfFloat, toHalfFloat } from "./utils/halfFloat";

/** A tag header states this length when the real one follows as 32 bits. */
const LONG_LENGTH = 0x3f;
/** Both fixed-point formats count in these units. */
const FIXED_UNIT = 0x10000;
const FIXED8_UNIT = 0x100;
/** A file may claim any length; the decompressor gets no larger hint than this many times the data. */
const LARGEST_EXPANSION = 32;

/**
 * Reads and writes the structures of SWF files. Whole bytes are little-endian; fields of bits start
 * with the highest. Reading or writing whole bytes drops what is left of a partly used one.
 */
export class SWFData extends BitArray {
  /** The SWF file whose bytes these are. */
  root: SWF | null = null;
  /** Names the library that owns the data. */
  hash = "";

  static {
    register(this, "zovir.__native.format.swf::SWFData", { plain: true });
  }

  /** Without a source it is empty and grows; otherwise it is a window on the source's bytes. */
  constructor(source: ByteArray | null = null, start?: uint, end?: uint) {
    super(source, start, end);
    this._littleEndian = true;
  }

  /** Writes bytes round the position to the log. */
  static dump(data: SWFData, count: uint, offset: int = 0): void {
    const { position } = data;
    let text = `[Dump] total length: ${data.length}, original position: ${position}`;
    // Keeps the `count` bytes inside the data: with length 100, position 90 and count 32 the dump
    // starts at 68. If there are fewer bytes than `count`, it starts at 0 and `subarray` cuts it
    // short.
    const start = Math.max(0, Math.min(position + offset, data.length - count));
    const bytes = data.__bytes().subarray(start, start + count);
    for (const [i, byte] of bytes.entries()) {
      if (i % 16 === 0) text += `\r${(start + i).toString(16).padStart(8, "0")}: `;
      text += `${byte.toString(16).padStart(2, "0")} `;
    }
    trace(text);
  }

  /** Called at the end of a tag loop. Readers share nothing, so there is nothing to free. */
  static release(): void {}

  /** A reader of some of these bytes. */
  window(start: uint, end: uint): SWFData {
    return new SWFData(this, start, end);
  }

  // Whole bytes

  readUI8(): uint {
    this.bitsPending = 0;
    // `__advance` moves the position and returns the index in the storage, which differs from the
    // position when this is a window.
    const at = this.__advance(1);
    return this.__storage.bytes[at];
  }

  writeUI8(value: uint): void {
    this.bitsPending = 0;
    // The storage is looked up only after `__extend`, so the index fits even if growing has put
    // another storage in place.
    const at = this.__extend(1);
    this.__storage.bytes[at] = value;
  }

  readUI16(): uint {
    this.bitsPending = 0;
    const at = this.__advance(2);
    return this.__storage.view.getUint16(at, true);
  }

  writeUI16(value: uint): void {
    this.bitsPending = 0;
    const at = this.__extend(2);
    // `setUint16` keeps the low 16 bits, so `writeSI16` can pass negative numbers: -2 becomes
    // 0xfffe.
    this.__storage.view.setUint16(at, value, true);
  }

  readSI16(): int {
    this.bitsPending = 0;
    const at = this.__advance(2);
    return this.__storage.view.getInt16(at, true);
  }

  writeSI16(value: int): void {
    this.writeUI16(value);
  }

  readUI32(): uint {
    this.bitsPending = 0;
    const at = this.__advance(4);
    return this.__storage.view.getUint32(at, true);
  }

  writeUI32(value: uint): void {
    this.bitsPending = 0;
    const at = this.__extend(4);
    this.__storage.view.setUint32(at, value, true);
  }

  readFIXED(): number {
    this.bitsPending = 0;
    const at = this.__advance(4);
    return this.__storage.view.getInt32(at, true) / FIXED_UNIT;
  }

  writeFIXED(value: number): void {
    // A negative number wraps to 32 bits: -7.5 becomes -491520, stored as 0xfff88000, and
    // `readFIXED` gets it back by reading signed.
    this.writeUI32(Math.round(value * FIXED_UNIT));
  }

  readFIXED8(): number {
    return this.readSI16() / FIXED8_UNIT;
  }

  writeFIXED8(value: number): void {
    this.writeUI16(Math.round(value * FIXED8_UNIT));
  }

  readFLOAT(): number {
    this.bitsPending = 0;
    const at = this.__advance(4);
    return this.__storage.view.getFloat32(at, true);
  }

  writeFLOAT(value: number): void {
    this.bitsPending = 0;
    const at = this.__extend(4);
    this.__storage.view.setFloat32(at, value, true);
  }

  readFLOAT16(): number {
    return fromHalfFloat(this.readUI16());
  }

  writeFLOAT16(value: number): void {
    this.writeUI16(toHalfFloat(value));
  }

  /**
   * Seven bits a byte, lowest first; a set top bit announces another byte. The bytes 0x80 0x01
   * give 0 + (1 << 7) = 128. The loop ends after five bytes at the latest, whatever the fifth one
   * says, and of that only four bits fit into the result.
   */
  readEncodedU32(): uint {
    let value = 0;
    for (let shift = 0; shift < 35; shift += 7) {
      const byte = this.readUI8();
      value |= (byte & 127) << shift;
      if (byte < 128) break;
    }
    // The shifts work on signed numbers; this makes a result with the top bit set positive.
    return value >>> 0;
  }

  /**
   * 300 is written as 0xac 0x02: the low seven bits, 44, with the mark 128, then the remaining 2.
   * Zero takes one byte.
   */
  writeEncodedU32(value: uint): void {
    let rest = value >>> 0;
    while (rest > 127) {
      this.writeUI8((rest & 127) | 128);
      rest >>>= 7;
    }
    this.writeUI8(rest);
  }

  readString(): string {
    this.bitsPending = 0;
    const { bytes } = this.__storage;
    const start = this.__start + this._position;
    // Searches the storage, which may go on behind a window, so a zero found beyond this object's
    // own end counts as none. The position moves only when the string is complete.
    const end = bytes.indexOf(0, start);
    if (end < 0 || end >= this.__start + this._length) {
      throw new EOFError("End of file was encountered.");
    }
    this._position = end + 1 - this.__start;
    return decodeUtf8(bytes, start, end);
  }

  /**
   * A zero character inside the value would end the string early for `readString`.
   */
  writeString(value: string): void {
    this.bitsPending = 0;
    this.writeUTFBytes(value);
    this.writeByte(0);
  }

  /** Opaque: files store no alpha here. */
  readRGB(): uint {
    this.bitsPending = 0;
    const at = this.__advance(3);
    const { bytes } = this.__storage;
    return (0xff000000 | (bytes[at] << 16) | (bytes[at + 1] << 8) | bytes[at + 2]) >>> 0;
  }

  writeRGB(color: uint): void {
    this.bitsPending = 0;
    const at = this.__extend(3);
    const { bytes } = this.__storage;
    // Storing in a byte keeps the low eight bits, so alpha and higher channels need no masking:
    // 0x78123456 >> 16 is 0x7812, stored as 0x12.
    bytes[at] = color >> 16;
    bytes[at + 1] = color >> 8;
    bytes[at + 2] = color;
  }

  readRGBA(): uint {
    this.bitsPending = 0;
    const at = this.__advance(4);
    // Read with the highest byte first, unlike the other numbers. The bytes 12 34 56 78 give
    // 0x12345678; moving the last byte to the front makes 0x78123456, with alpha on top as in
    // `readRGB`.
    const rgba = this.__storage.view.getUint32(at);
    return ((rgba >>> 8) | (rgba << 24)) >>> 0;
  }

  writeRGBA(color: uint): void {
    this.bitsPending = 0;
    const at = this.__extend(4);
    this.__storage.view.setUint32(at, (color << 8) | (color >>> 24));
  }

  /** Colours of shapes have an alpha from level 3 on. */
  readColor(level: uint): uint {
    return level <= 2 ? this.readRGB() : this.readRGBA();
  }

  /**
   * Needs the level that `readColor` will be given: three bytes up to level 2, four from 3 on, and
   * a mismatch shifts all that follows.
   */
  writeColor(color: uint, level: uint): void {
    if (level <= 2) this.writeRGB(color);
    else this.writeRGBA(color);
  }

  /**
   * Checks no bounds; a position past the end shows only at the next read.
   */
  skipBytes(count: uint): void {
    this.bitsPending = 0;
    this._position += count;
  }

  // Fields of bits

  readUB(bits: uint): uint {
    // `_readField` leaves the field at the top of the word, and the unsigned shift brings it down.
    // Width 0 is caught first because a shift by 32 does nothing in JavaScript.
    return bits === 0 ? 0 : this._readField(bits) >>> (32 - bits);
  }

  writeUB(bits: uint, value: uint): void {
    this.writeBits(bits, value);
  }

  /** A count, or the width of later fields: cut off, it would garble all that follows. */
  writeCount(bits: uint, count: uint): void {
    // A power rather than a shift, because `1 << 32` is 1. With 4 bits, 15 passes and 16 throws.
    if (count >= 2 ** bits) throw new Error(`The format has ${bits} bits for a count of ${count}.`);
    this.writeBits(bits, count);
  }

  readSB(bits: uint): int {
    // The signed shift spreads the highest bit: 101 in three bits is -3, where `readUB` gives 5.
    return bits === 0 ? 0 : this._readField(bits) >> (32 - bits);
  }

  writeSB(bits: uint, value: int): void {
    this.writeBits(bits, value);
  }

  readFB(bits: uint): number {
    return this.readSB(bits) / FIXED_UNIT;
  }

  writeFB(bits: uint, value: number): void {
    this.writeBits(bits, Math.round(value * FIXED_UNIT));
  }

  skipBits(bits: uint): void {
    // The position stands behind a partly used byte, and `bitsPending` counts what is left of it.
    // Position 2 with 3 pending means 13 used bits; skipping 5 gives 18, so the position becomes 3
    // with 24 - 18 = 6 pending. No bounds are checked.
    const end = this._position * 8 - this.bitsPending + bits;
    this._position = Math.ceil(end / 8);
    this.bitsPending = this._position * 8 - end;
  }

  // Tags

  readTagHeader(): SWFRecordHeader {
    // The type is in the upper ten bits, the length in the lower six: 0x027e is type 9 with length
    // 62, and 0x027f is type 9 with its length in the next four bytes. The last argument is the
    // size of the header itself.
    const word = this.readUI16();
    const length = word & LONG_LENGTH;
    if (length < LONG_LENGTH) return new SWFRecordHeader(word >> 6, length, 2);
    return new SWFRecordHeader(word >> 6, this.readUI32(), 6);
  }

  writeTagHeader(type: uint, length: uint, forceLong = false): void {
    // Exactly 63 has to take the long form too, since 63 in the short field is the mark for it.
    if (length < LONG_LENGTH && !forceLong) {
      this.writeUI16((type << 6) | length);
    } else {
      this.writeUI16((type << 6) | LONG_LENGTH);
      this.writeUI32(length);
    }
  }

  /** Leaves the position at the tag's content. */
  readRawTag(headerOnly = false): SWFRawTag {
    return new SWFRawTag(this, headerOnly);
  }

  // Records: each reads and writes itself

  readRECT(): SWFRectangle {
    return new SWFRectangle(this);
  }
  writeRECT(rectangle: SWFRectangle): void {
    rectangle.publish(this);
  }

  readMATRIX(): SWFMatrix {
    return new SWFMatrix(this);
  }

  /**
   * Writes the layout that `skipMATRIX` passes over: an optional pair a, d, an optional pair b, c,
   * and the translation, which has no flag. Pairs with default values are left out, so the
   * identity takes 1 + 1 + 5 = 7 zero bits, in one byte.
   */
  writeMATRIX({ a, b, c, d, tx, ty }: Matrix): void {
    this.bitsPending = 0;
    this._writePair(a !== 1 || d !== 1, a, d);
    this._writePair(b !== 0 || c !== 0, b, c);
    // The translation counts in twentieths: 2.5 is written as 50.
    const x = Math.round(tx * 20);
    const y = Math.round(ty * 20);
    const bits = this.calculateMaxBits(true, [x, y]);
    this.writeUB(5, bits);
    this.writeSB(bits, x);
    this.writeSB(bits, y);
  }

  readCXFORM(): SWFColorTransform {
    return new SWFColorTransform(this);
  }
  writeCXFORM(transform: SWFColorTransform): void {
    transform.publish(this);
  }

  readCXFORMWITHALPHA(): SWFColorTransformWithAlpha {
    return new SWFColorTransformWithAlpha(this);
  }
  writeCXFORMWITHALPHA(transform: SWFColorTransformWithAlpha): void {
    transform.publish(this);
  }

  readSHAPE(): SWFShape {
    return new SWFShape(this);
  }
  writeSHAPE(shape: SWFShape): void {
    shape.publish(this);
  }

  readSHAPEWITHSTYLE(level: uint = 1): SWFShapeWithStyle {
    return new SWFShapeWithStyle(this, level);
  }
  writeSHAPEWITHSTYLE(shape: SWFShapeWithStyle, level: uint = 1): void {
    shape.publish(this, level);
  }

  readFILLSTYLE(level: uint = 1): SWFFillStyle {
    return new SWFFillStyle(this, level);
  }
  writeFILLSTYLE(style: SWFFillStyle, level: uint = 1): void {
    style.publish(this, level);
  }

  readLINESTYLE(level: uint = 1): SWFLineStyle {
    return new SWFLineStyle(this, level);
  }
  readLINESTYLE2(level: uint = 1): SWFLineStyle2 {
    return new SWFLineStyle2(this, level);
  }

  readMORPHFILLSTYLE(level: uint = 1): SWFMorphFillStyle {
    return new SWFMorphFillStyle(this, level);
  }
  writeMORPHFILLSTYLE(style: SWFMorphFillStyle, level: uint = 1): void {
    style.publish(this, level);
  }

  readMORPHLINESTYLE(level: uint = 1): SWFMorphLineStyle {
    return new SWFMorphLineStyle(this, level);
  }
  writeMORPHLINESTYLE(style: SWFMorphLineStyle, level: uint = 1): void {
    style.publish(this, level);
  }

  readMORPHLINESTYLE2(level: uint = 1): SWFMorphLineStyle2 {
    return new SWFMorphLineStyle2(this, level);
  }
  writeMORPHLINESTYLE2(style: SWFMorphLineStyle2, level: uint = 1): void {
    style.publish(this, level);
  }

  readGRADIENT(level: uint = 1): SWFGradient {
    return new SWFGradient(this, level);
  }
  writeGRADIENT(gradient: SWFGradient, level: uint = 1): void {
    gradient.publish(this, level);
  }

  readFOCALGRADIENT(level: uint = 1): SWFFocalGradient {
    return new SWFFocalGradient(this, level);
  }
  /** A copy of a focal gradient is a plain one, so the focal point is written here for both. */
  writeFOCALGRADIENT(gradient: SWFGradient, level: uint = 1): void {
    gradient.publish(this, level);
    if (!(gradient instanceof SWFFocalGradient)) this.writeFIXED8(gradient.focalPoint);
  }

  readGRADIENTRECORD(level: uint = 1): SWFGradientRecord {
    return new SWFGradientRecord(this, level);
  }
  writeGRADIENTRECORD(record: SWFGradientRecord, level: uint = 1): void {
    record.publish(this, level);
  }

  readMORPHGRADIENT(level: uint = 1): SWFMorphGradient {
    return new SWFMorphGradient(this, level);
  }
  writeMORPHGRADIENT(gradient: SWFMorphGradient, level: uint = 1): void {
    gradient.publish(this, level);
  }

  readMORPHFOCALGRADIENT(level: uint = 1): SWFMorphFocalGradient {
    return new SWFMorphFocalGradient(this, level);
  }
  writeMORPHFOCALGRADIENT(gradient: SWFMorphGradient, level: uint = 1): void {
    gradient.publish(this, level);
  }

  readMORPHGRADIENTRECORD(): SWFMorphGradientRecord {
    return new SWFMorphGradientRecord(this);
  }
  writeMORPHGRADIENTRECORD(record: SWFMorphGradientRecord): void {
    record.publish(this);
  }

  /** The flags stand in front of the record: the caller has read them. */
  readSTYLECHANGERECORD(
    states: uint,
    fillBits: uint,
    lineBits: uint,
    level: uint = 1,
  ): SWFShapeRecordStyleChange {
    return new SWFShapeRecordStyleChange(this, states, fillBits, lineBits, level);
  }
  writeSTYLECHANGERECORD(
    record: SWFShapeRecordStyleChange,
    fillBits: uint,
    lineBits: uint,
    level: uint = 1,
  ): void {
    // Stores the widths in the record itself before writing, so the caller's object changes.
    record.numFillBits = fillBits;
    record.numLineBits = lineBits;
    record.publish(this, level);
  }

  readSTRAIGHTEDGERECORD(bits: uint): SWFShapeRecordStraightEdge {
    return new SWFShapeRecordStraightEdge(this, bits);
  }
  writeSTRAIGHTEDGERECORD(record: SWFShapeRecordStraightEdge): void {
    record.publish(this);
  }

  readCURVEDEDGERECORD(bits: uint): SWFShapeRecordCurvedEdge {
    return new SWFShapeRecordCurvedEdge(this, bits);
  }
  writeCURVEDEDGERECORD(record: SWFShapeRecordCurvedEdge): void {
    record.publish(this);
  }

  readFILTER(): Filter {
    // The id byte chooses the class, and only then does the filter parse what follows;
    // `writeFILTER` puts the same byte first.
    const filter = SWFFilterFactory.create(this.readUI8());
    filter.parse(this);
    return filter;
  }
  writeFILTER(filter: IFilter): void {
    this.writeUI8(filter.id);
    filter.publish(this);
  }

  /** Null at the end of the list. */
  readTEXTRECORD(
    glyphBits: uint,
    advanceBits: uint,
    previous: SWFTextRecord | null = null,
    level: uint = 1,
  ): SWFTextRecord | null {
    // The end is tested first: its zero is consumed, while a record is left whole for its
    // constructor.
    if (this._endsList()) return null;
    return new SWFTextRecord(this, glyphBits, advanceBits, previous, level);
  }
  writeTEXTRECORD(
    record: SWFTextRecord,
    glyphBits: uint,
    advanceBits: uint,
    previous: SWFTextRecord | null = null,
    level: uint = 1,
  ): void {
    record.publish(this, glyphBits, advanceBits, previous, level);
  }

  readGLYPHENTRY(glyphBits: uint, advanceBits: uint): SWFGlyphEntry {
    return new SWFGlyphEntry(this, glyphBits, advanceBits);
  }
  writeGLYPHENTRY(entry: SWFGlyphEntry, glyphBits: uint, advanceBits: uint): void {
    entry.publish(this, glyphBits, advanceBits);
  }

  readZONERECORD(): SWFZoneRecord {
    return new SWFZoneRecord(this);
  }
  writeZONERECORD(record: SWFZoneRecord): void {
    record.publish(this);
  }

  readZONEDATA(): SWFZoneData {
    return new SWFZoneData(this);
  }
  writeZONEDATA(zone: SWFZoneData): void {
    zone.publish(this);
  }

  readSOUNDINFO(): SWFSoundInfo {
    return new SWFSoundInfo(this);
  }
  writeSOUNDINFO(info: SWFSoundInfo): void {
    info.publish(this);
  }

  readSOUNDENVELOPE(): SWFSoundEnvelope {
    return new SWFSoundEnvelope(this);
  }
  writeSOUNDENVELOPE(envelope: SWFSoundEnvelope): void {
    envelope.publish(this);
  }

  /** Null at the end of the list. */
  readBUTTONRECORD(level: uint = 1): SWFButtonRecord | null {
    return this._endsList() ? null : new SWFButtonRecord(this, level);
  }
  writeBUTTONRECORD(record: SWFButtonRecord, level: uint = 1): void {
    record.publish(this, level);
  }

  readSYMBOL(): SWFSymbol {
    return new SWFSymbol(this);
  }
  writeSYMBOL(symbol: SWFSymbol): void {
    symbol.publish(this);
  }

  readASSET(): SWFAsset {
    return new SWFAsset(this);
  }
  writeASSET(asset: SWFAsset): void {
    asset.publish(this);
  }

  // Records of the action bytecode; null without its package

  readBUTTONCONDACTION(): ButtonCondAction | null {
    return actionModel.current?.buttonCondAction(this) ?? null;
  }
  writeBUTTONCONDACTION(record: ButtonCondAction): void {
    record.publish(this);
  }

  readCLIPACTIONS(version: uint): ActionRecord | null {
    return actionModel.current?.clipActions(this, version) ?? null;
  }
  writeCLIPACTIONS(actions: ActionRecord, version: uint): void {
    actions.publish(this, version);
  }

  /** Null also at the end of the list. */
  readCLIPACTIONRECORD(version: uint): ActionRecord | null {
    const model = actionModel.current;
    if (model === null) return null;
    const { position } = this;
    // Looks ahead at the flags, four bytes wide from `WIDE_FLAGS_VERSION` on and two before. Zero
    // ends the list and stays consumed; otherwise the position goes back, because the record is
    // read from its flags on.
    const flags = version >= WIDE_FLAGS_VERSION ? this.readUI32() : this.readUI16();
    if (flags === 0) return null;
    this.position = position;
    return model.clipActionRecord(this, version);
  }
  writeCLIPACTIONRECORD(record: ActionRecord, version: uint): void {
    record.publish(this, version);
  }

  readCLIPEVENTFLAGS(version: uint): ActionRecord | null {
    return actionModel.current?.clipEventFlags(this, version) ?? null;
  }
  writeCLIPEVENTFLAGS(flags: ActionRecord, version: uint): void {
    flags.publish(this, version);
  }

  /** Null also at the end of the list. */
  readACTIONRECORD(): IAction | null {
    return actionModel.current?.readAction(this) ?? null;
  }
  writeACTIONRECORD(action: IAction): void {
    action.publish(this);
  }

  readACTIONVALUE(): ActionRecord | null {
    return actionModel.current?.actionValue(this) ?? null;
  }
  writeACTIONVALUE(value: ActionRecord): void {
    value.publish(this);
  }

  readREGISTERPARAM(): ActionRecord | null {
    return actionModel.current?.registerParam(this) ?? null;
  }
  writeREGISTERPARAM(param: ActionRecord): void {
    param.publish(this);
  }

  // Skipping, without building anything

  skipRGB(): void {
    this.skipBytes(3);
  }

  skipRGBA(): void {
    this.skipBytes(4);
  }

  /**
   * Must follow `writeMATRIX` step by step. Each flag is one bit, each width five, and each width
   * counts for two fields: width 18 skips 36 bits.
   */
  skipMATRIX(): void {
    this.bitsPending = 0;
    if (this.readUB(1) === 1) this.skipBits(2 * this.readUB(5));
    if (this.readUB(1) === 1) this.skipBits(2 * this.readUB(5));
    this.skipBits(2 * this.readUB(5));
  }

  skipGRADIENT(level: uint): void {
    skipGradient(this, level);
  }

  skipFOCALGRADIENT(level: uint): void {
    skipGradient(this, level);
    // The focal point, a FIXED8 behind the gradient.
    this.skipBytes(2);
  }

  skipFILLSTYLE(level: uint = 1): void {
    skipFillStyle(this, level);
  }

  skipLINESTYLE(level: uint): void {
    // Two bytes of width and a colour, which has an alpha from level 3 on: 2 + 3 or 2 + 4.
    this.skipBytes(level <= 2 ? 5 : 6);
  }

  skipLINESTYLE2(level: uint): void {
    skipLineStyle2(this, level);
  }

  /**
   * The flags, already read by the caller, tell which parts are present, and the parts are stored
   * in this order. Pending bits are kept at the start, because the record may go on in the middle
   * of a byte.
   */
  skipSTYLECHANGERECORD(states: uint, fillBits: uint, lineBits: uint, level: uint = 1): void {
    if (states & 1) this.skipBits(2 * this.readUB(5));
    if (states & 2) this.skipBits(fillBits);
    if (states & 4) this.skipBits(fillBits);
    if (states & 8) this.skipBits(lineBits);
    if (states & 16) skipStyles(this, level);
  }

  // Compression of what follows the header of a file

  /** Replaces everything from the position on by its decompressed form. */
  swfUncompress(method: string, fileLength: uint = 0): void {
    const start = this._position;
    const body = this._compressedBody(method, fileLength);
    // A body of 1000 packed bytes that claims a length of 1,000,000,000 gives a hint of 32,000.
    const hint = Math.min(fileLength, body.length * LARGEST_EXPANSION);
    body.uncompress(method, hint);
    this._replaceFrom(start, body);
  }

  swfCompress(method: string): void {
    if (method === CompressionAlgorithm.LZMA) {
      throw new Error("Can't publish LZMA compressed SWFs");
    }
    if (method !== CompressionAlgorithm.ZLIB) {
      throw new Error(`Unknown compression method: ${method}`);
    }
    const start = this._position;
    const body = new SubByteArray(this, start);
    body.compress(method);
    this._replaceFrom(start, body);
  }

  /** An LZMA file keeps its sizes in places of its own; they are put where the decoder wants them. */
  private _compressedBody(method: string, fileLength: uint): ByteArray {
    if (method === CompressionAlgorithm.ZLIB) return new SubByteArray(this, this._position);
    if (method !== CompressionAlgorithm.LZMA) {
      throw new Error(`Unknown compression method: ${method}`);
    }
    const stream = new SWFData();
    // In the file, bytes 8 to 11 hold the packed length, 12 to 16 the decoder's properties, and
    // the stream starts at 17. The decoder wants the properties, then the unpacked length in eight
    // bytes, then the stream. The offsets are fixed, so this data must begin with the file's first
    // byte.
    stream.writeBytes(this, 12, 5);
    // The 8 bytes of the header are not packed: a file length of 10008 leaves 10000. LZMA
    // therefore needs the real `fileLength`, not the default 0. The next line is the upper half of
    // the length.
    stream.writeUI32(fileLength - 8);
    stream.writeUI32(0);
    stream.writeBytes(this, 17);
    return stream;
  }

  private _replaceFrom(start: uint, body: ByteArray): void {
    // Built apart, because `body` can be a window on the very bytes being replaced. The old ones
    // are swapped only after both copies are made.
    const bytes = new Uint8Array(start + body.length);
    bytes.set(this.__bytes().subarray(0, start));
    bytes.set(body.__bytes(), start);
    this.__replace(bytes);
    this._position = start;
    this.bitsPending = 0;
  }

  /** A field of 1 to 32 bits at the top of a word; what lies below it has no meaning. */
  private _readField(bits: uint): int {
    // The byte with the next unread bit: a partly used one lies just before the position.
    const first = this.bitsPending === 0 ? this._position : this._position - 1;
    const offset = (8 - this.bitsPending) & 7;
    const end = offset + bits;
    // Four bytes are loaded at once, so a field that reaches beyond them, or a place with fewer
    // than four bytes left, goes the slower way through `readBits`, which also reports the end of
    // the data.
    if (end > 32 || first + 4 > this._length) return this.readBits(bits) << (32 - bits);
    // Position 2 with 3 pending and a field of 7: `first` is 1, `offset` 5 and `end` 12, so the
    // position becomes 1 + 2 = 3, with -12 & 7 = 4 bits pending.
    this._position = first + ((end + 7) >> 3);
    this.bitsPending = -end & 7;
    // Without a second argument the highest byte comes first, as fields of bits need; the shift
    // then drops the used bits.
    return this.__storage.view.getInt32(this.__start + first) << offset;
  }

  private _writePair(present: boolean, first: number, second: number): void {
    this.writeUB(1, present ? 1 : 0);
    if (!present) return;
    const values = [Math.round(first * FIXED_UNIT), Math.round(second * FIXED_UNIT)];
    // Both numbers can be zero, as for a scale of 0; the pair is flagged as present and still gets
    // a width of at least 1.
    const bits = Math.max(1, this.calculateMaxBits(true, values));
    this.writeUB(5, bits);
    for (const value of values) this.writeSB(bits, value);
  }

  /** Passes over the zero that ends a list of records. */
  private _endsList(): boolean {
    // A record starts at a whole byte. If that byte is not zero it belongs to the record, so the
    // position steps back to it.
    this.bitsPending = 0;
    const at = this.__advance(1);
    if (this.__storage.bytes[at] === 0) return true;
    this._position--;
    return false;
  }
}
