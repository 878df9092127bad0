/*
 * Loads a SWF file from bytes, readies it for use and writes it out again. The constructor parses
 * header and tags at once, unpacking the body in place; `prepareInstance` then has the classes
 * loaded, the file registered and its contents decoded, and events tell the outcome. The bits of
 * `__status` tie these steps together: they stop a second parse or preparation, answer late
 * callers at once and end the preparation of a file unloaded while its classes load. `publish`
 * goes the other way, through header, tags and a last step that packs the body and fills in the
 * length.
 */
import { Error } from "../kernel/errors/Error";
import { logError } from "../kernel/log";
import type { int, uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { scripts } from "../kernel/ScriptLoader";
import type { ByteArray } from "../language/ByteArray";
import { CompressionAlgorithm } from "../language/CompressionAlgorithm";
import { TagType } from "./consts/TagType";
import { SWFRectangle } from "./data/SWFRectangle";
import { SWFErrorEvent, SWFProgressEvent } from "./events/swfEvents";
import { DecodeQueue, MOST_IN_FLIGHT } from "./prepare";
import { swfRegistry } from "./registry";
import { SWFData } from "./SWFData";
import { SWFTimelineContainer } from "./SWFTimelineContainer";
import { forgetClasses } from "./symbolClasses";
import { symbolFactory } from "./symbolFactory";
import { LISTS_BYTECODE, LISTS_TIMELINE } from "./Tag";

/** The first letter of a file tells how the rest is packed. */
const METHODS: ReadonlyMap<number, string | null> = new Map([
  [0x46, null],
  [0x43, CompressionAlgorithm.ZLIB],
  [0x5a, CompressionAlgorithm.LZMA],
]);
const PLAIN = 0x46;
const ZLIB = 0x43;
const LARGEST_INT = 0x7fffffff;

/** Tags whose classes come translated, as a script of the site. */
const BYTECODE: ReadonlySet<number> = new Set([TagType.DoABC, TagType.DoABCDeprecated]);

/** What files state that are made from nothing. */
const NEW_FILE = { version: 40, frameRate: 60 } as const;

/**
 * One SWF file, which is also its own main timeline. From its bytes it is parsed at once; before its
 * symbols are used, `prepareInstance` must have decoded its images.
 */
export class SWF extends SWFTimelineContainer {
  static readonly COMPRESSION_METHOD_ZLIB = CompressionAlgorithm.ZLIB;
  static readonly COMPRESSION_METHOD_LZMA = CompressionAlgorithm.LZMA;
  static readonly TOSTRING_FLAG_TIMELINE_STRUCTURE = LISTS_TIMELINE;
  static readonly TOSTRING_FLAG_AVM1_BYTECODE = LISTS_BYTECODE;
  static readonly FILE_LENGTH_POS = 4;
  static readonly COMPRESSION_START_POS = 8;
  static readonly DECODE_DATA_QUEUE_LENGTH = MOST_IN_FLIGHT;
  /**
   * Apart from idle, each status is one bit, so several hold together: a parsed file that is ready
   * has 1 + 2 + 4 = 7. Test them with `&`, not with `===`.
   */
  static readonly STATUS_IDLE = 0;
  static readonly STATUS_PARSE = 1;
  static readonly STATUS_PREPARE = 2;
  static readonly STATUS_PREPARE_COMPLETE = 4;
  static readonly STATUS_PREPARE_ERROR = 8;
  static readonly STATUS_UNREGISTERED = 16;

  /** Length of the bytes that the file was made from. */
  sourceLength: uint = 0;
  signature: string | null = null;
  version: int = 0;
  /** Length without compression. */
  fileLength: uint = 0;
  /** Length as stored. */
  fileLengthCompressed: uint = 0;
  frameSize: SWFRectangle | null = null;
  frameRate = Number.NaN;
  frameCount: uint = 0;
  compressed = false;
  compressionMethod: string | null = null;
  /** The `STATUS_` bits. */
  __status: int = SWF.STATUS_IDLE;
  /** The whole file, unpacked. */
  override bytes: SWFData = new SWFData();
  /** The name or address under which the file was loaded. */
  bytesURL: string | null;

  static {
    register(SWF, "zovir.__native.format.swf::SWF", { plain: true });
  }

  /** Without bytes, an empty file to be written. */
  constructor(bytes: ByteArray | null = null, name: string | null = null) {
    // The field initialisers above run when `super()` returns, so loading has to start here: done
    // inside the base constructor, its results would be overwritten by the defaults.
    super();
    this.root = this;
    this.bytesURL = name;
    if (bytes !== null) this.loadBytes(bytes);
    else this._becomeNew();
  }

  /** Takes the same file back into use where it was unloaded but is still there. */
  static createInstance(bytes: ByteArray, name: string | null = null): SWF {
    return symbolFactory.revive?.(SWF.generateHash(bytes, name)) ?? new SWF(bytes, name);
  }

  /** The callbacks come at once, without an event, when the outcome is known already. */
  static prepareInstance(
    swf: SWF,
    onComplete: (event?: SWFProgressEvent) => void,
    onError: (event?: SWFErrorEvent) => void,
  ): void {
    if (swf.__status & SWF.STATUS_PREPARE_COMPLETE) onComplete();
    else if (swf.__status & SWF.STATUS_PREPARE_ERROR) onError();
    else {
      swf.addEventListener<SWFProgressEvent>(SWFProgressEvent.COMPLETE, onComplete);
      swf.addEventListener<SWFErrorEvent>(SWFErrorEvent.ERROR, onError);
      // Returns at once if a preparation is already running, so callers that come in the meantime
      // share its events.
      swf.prepareExecutionAsync();
    }
  }

  static generateHash(bytes: ByteArray, name: string | null = null): string {
    return swfRegistry.hash(bytes, name);
  }

  static clearMemory(hash: string): void {
    forgetClasses(hash);
  }

  /** Takes over a `SWFData` as it is, and copies other bytes. */
  loadBytes(source: ByteArray): void {
    // Clears all bits, also those of an earlier unloading or failure; otherwise `parse` would
    // return without reading the new bytes.
    this.__status = SWF.STATUS_IDLE;
    const data = source instanceof SWFData ? source : this.bytes;
    this.bytes = data;
    data.root = this;
    // Hash and `sourceLength` describe the file as stored, so both are taken before `parse`, which
    // unpacks the body in place. A `SWFData` handed in therefore holds the unpacked file
    // afterwards.
    let hash = SWF.generateHash(source, this.bytesURL);
    if (!this.bytesURL) {
      this.bytesURL = swfRegistry.url(hash);
      // The derived address counts as the name from now on, so the hash is taken again with it.
      hash = SWF.generateHash(source, this.bytesURL);
    }
    this.setHash(hash);
    this.sourceLength = source.length;
    if (source !== data) {
      data.clear();
      if (source.length > 0) data.writeBytes(source);
    }
    this.parse(data);
  }

  parse(data: SWFData): void {
    // A second run would try to unpack a body that is unpacked already, since the first letter
    // still names the method. A parse that throws leaves the bit unset.
    if (this.__status & SWF.STATUS_PARSE) return;
    this.bytes = data;
    this.__parseHeader();
    this.parseTags(data, this.version);
    this.__status |= SWF.STATUS_PARSE;
  }

  /** Loads the file's classes, then decodes its images and imports; events tell the outcome. */
  prepareExecutionAsync(): void {
    if (this.__status & SWF.STATUS_PREPARE) return;
    this.__status |= SWF.STATUS_PREPARE;
    const hasClasses = this._tags.some(({ type }) => BYTECODE.has(type));
    const hasVideos = this._tags.some(({ type }) => type === TagType.DefineVideoStream);
    // Even without classes the work starts from a promise, so no event is sent before this method
    // has returned. If the script fails to load, the steps between are skipped and the last
    // `catch` reports it; a failure in `prepareVideo` is only logged, and the work goes on.
    (hasClasses ? scripts.loadFragment(this.getHash()) : Promise.resolve())
      // A file can do without its videos.
      .then(() => (hasVideos ? symbolFactory.prepareVideo?.().catch(logError) : undefined))
      .then(() => this._registerAndDecode())
      .catch(() => this._endWithError("Action bytecode loading error"));
  }

  /** False for a file that was unloaded. */
  register(): boolean {
    if (this.__status & SWF.STATUS_UNREGISTERED) return false;
    this.uid = swfRegistry.register(this);
    return true;
  }

  unregister(): void {
    // If the classes are still loading, `register` finds this bit afterwards, and the preparation
    // ends with an error instead of registering an unloaded file.
    this.__status |= SWF.STATUS_UNREGISTERED;
    const hash = this.getHash();
    if (hash) SWF.clearMemory(hash);
    swfRegistry.unregister(this);
    this.__gc(LARGEST_INT, 0);
  }

  /** Appends the whole file to the target, packed with zlib where the file is `compressed`. */
  publish(target: ByteArray): void {
    const data = new SWFData();
    // The three steps must keep this order: the header leaves a gap for the length, which is known
    // only when all tags are written.
    this.__publishHeader(data);
    this.publishTags(data, this.version);
    this.__publishFinalize(data);
    target.writeBytes(data);
  }

  override toString(indent: uint = 0, flags: uint = 0): string {
    const lines = [
      `Version: ${this.version}`,
      `Compression: ${this._compressionText()}`,
      `FileLength: ${this.fileLength}`,
      `FileLengthCompressed: ${this.fileLengthCompressed}`,
      `FrameSize: ${this.frameSize}`,
      `FrameRate: ${this.frameRate}`,
      `FrameCount: ${this.frameCount}`,
    ];
    const start = " ".repeat(indent);
    const header = lines.map((line) => `\n${start}    ${line}`).join("");
    return `${start}[SWF]\n${start}  Header:${header}${super.toString(indent, flags)}`;
  }

  __parseHeader(): void {
    const data = this.bytes;
    data.position = 0;
    const first = data.readUI8();
    // `null` means known and not packed, `undefined` an unknown letter, so only the latter is an
    // error.
    const method = METHODS.get(first);
    if (method === undefined) throw notASWF("First", first, "0x43 or 0x5A or 0x46");
    this.compressed = method !== null;
    // An unpacked file also names zlib here; ask `compressed` first, as `_compressionText` does.
    this.compressionMethod = method ?? SWF.COMPRESSION_METHOD_ZLIB;
    // Must be a string before `_parseSignature` appends to it: the field starts as `null`, which
    // would be joined as the word "null".
    this.signature = String.fromCharCode(first);
    this._parseSignature("Second", 0x57);
    this._parseSignature("Third", 0x53);
    this.version = data.readUI8();
    this.fileLength = data.readUI32();
    this.fileLengthCompressed = data.length;
    // By now 3 + 1 + 4 = 8 bytes are read, and all behind them is packed. `swfUncompress` comes
    // back to this position, so the rectangle is read from the unpacked bytes.
    if (method !== null) data.swfUncompress(method, this.fileLength);
    this.frameSize = data.readRECT();
    // Counts in 256ths: the bytes 00 18 are 0x1800, or 24 frames a second.
    this.frameRate = data.readFIXED8();
    this.frameCount = data.readUI16();
  }

  __decodeDataAsync(
    onProgress: (event: SWFProgressEvent) => void,
    onComplete: (event: SWFProgressEvent) => void,
    onError: (event: SWFErrorEvent) => void,
  ): void {
    new DecodeQueue(this, onProgress, onComplete, onError).start();
  }

  /** The file's length is not known yet. */
  __publishHeader(data: SWFData): void {
    // LZMA is only read: a file that came with it is written under zlib's letter.
    for (const byte of [this.compressed ? ZLIB : PLAIN, 0x57, 0x53, this.version]) {
      data.writeUI8(byte);
    }
    data.writeUI32(0);
    data.writeRECT(this.frameSize ?? new SWFRectangle());
    data.writeFIXED8(this.frameRate);
    data.writeUI16(this.frameCount);
  }

  __publishFinalize(data: SWFData): void {
    // With 100 bytes of which the last 92 pack to 40, `fileLength` is 100 and
    // `fileLengthCompressed` 48. The field at 4 gets the 100, and can be filled in after packing
    // because it lies in front of position 8, where the packed part begins.
    this.fileLength = data.length;
    if (this.compressed) {
      this.compressionMethod = SWF.COMPRESSION_METHOD_ZLIB;
      data.position = SWF.COMPRESSION_START_POS;
      data.swfCompress(SWF.COMPRESSION_METHOD_ZLIB);
    }
    this.fileLengthCompressed = data.length;
    data.position = SWF.FILE_LENGTH_POS;
    data.writeUI32(this.fileLength);
    data.position = 0;
  }

  private _becomeNew(): void {
    this.bytes.root = this;
    this.version = NEW_FILE.version;
    this.frameRate = NEW_FILE.frameRate;
    this.frameSize = new SWFRectangle();
    this.frameCount = 1;
    this.compressed = true;
    this.compressionMethod = SWF.COMPRESSION_METHOD_ZLIB;
  }

  private _parseSignature(place: string, expected: number): void {
    const byte = this.bytes.readUI8();
    if (byte !== expected) throw notASWF(place, byte, `0x${expected.toString(16)}`);
    this.signature += String.fromCharCode(byte);
  }

  private _compressionText(): string {
    if (!this.compressed) return "None";
    if (this.compressionMethod === SWF.COMPRESSION_METHOD_ZLIB) return "ZLIB";
    return this.compressionMethod === SWF.COMPRESSION_METHOD_LZMA ? "LZMA" : "Unknown";
  }

  private _registerAndDecode(): void {
    if (!this.register()) {
      this._endWithError("SWF was unregister while loading action bytecode");
      return;
    }
    this.__decodeDataAsync(
      (event) => this.dispatchEvent(event),
      (event) => {
        // Set before the event goes out, so that a listener which calls `prepareInstance` again is
        // answered at once.
        this.__status |= SWF.STATUS_PREPARE_COMPLETE;
        this.dispatchEvent(event);
      },
      (event) => this._endWithError(event.reason),
    );
  }

  private _endWithError(reason: string | null): void {
    this.__status |= SWF.STATUS_PREPARE_ERROR;
    this.dispatchEvent(new SWFErrorEvent(SWFErrorEvent.ERROR, reason));
  }
}

function notASWF(place: string, byte: number, expected: string): Error {
  const found = byte.toString(16);
  return new Error(`Not a SWF. ${place} signature byte is 0x${found} (expected: ${expected})`);
}
