/*
 * Reads, writes and describes the tags that hold facts about a whole file, such as its attributes,
 * metadata, producer and limits. Each class registers itself when the module is evaluated, and its
 * writeContent mirrors the field order of its parse. The describe methods only produce text for
 * display and leave the tag as it is.
 */
import { definition } from "../../../kernel/definitions";
import type { uint } from "../../../kernel/numbers";
import { ByteArray } from "../../../language/ByteArray";
import { TagType } from "../../consts/TagType";
import type { SWFData } from "../../SWFData";
import { registerTag, TagBase } from "../../TagBase";
import { takeBytes } from "../byteViews";

/* Tags that describe a file as a whole. Nothing acts on them. */

const WORD = 2 ** 32;

/** Bits of the first byte. */
const FileFlag = {
  USE_NETWORK: 1,
  ACTION_SCRIPT_3: 8,
  HAS_METADATA: 16,
  USE_GPU: 32,
  USE_DIRECT_BLIT: 64,
} as const;

export class TagFileAttributes extends TagBase {
  static readonly TYPE: uint = TagType.FileAttributes;

  useDirectBlit = false;
  useGPU = false;
  hasMetadata = false;
  actionscript3 = true;
  useNetwork = false;

  static {
    registerTag(TagFileAttributes, "FileAttributes", 8);
  }

  override parse(data: SWFData): void {
    const flags = data.readUI8();
    this.useDirectBlit = (flags & FileFlag.USE_DIRECT_BLIT) !== 0;
    this.useGPU = (flags & FileFlag.USE_GPU) !== 0;
    this.hasMetadata = (flags & FileFlag.HAS_METADATA) !== 0;
    this.actionscript3 = (flags & FileFlag.ACTION_SCRIPT_3) !== 0;
    this.useNetwork = (flags & FileFlag.USE_NETWORK) !== 0;
    // The flags fill the first of four bytes; the other three are passed over.
    data.skipBytes(3);
  }

  protected override writeContent(content: SWFData): void {
    // One 32-bit number covers all four bytes. As SWF stores the lowest byte first, the flags land
    // where parse reads them: ActionScript 3 with metadata gives 8 | 16 = 24, followed by three
    // zero bytes. Bits outside FileFlag are not kept by parse and are written as 0.
    content.writeUI32(
      (this.useNetwork ? FileFlag.USE_NETWORK : 0) |
        (this.actionscript3 ? FileFlag.ACTION_SCRIPT_3 : 0) |
        (this.hasMetadata ? FileFlag.HAS_METADATA : 0) |
        (this.useGPU ? FileFlag.USE_GPU : 0) |
        (this.useDirectBlit ? FileFlag.USE_DIRECT_BLIT : 0),
    );
  }

  protected override describe(): string {
    return [
      `AS3: ${this.actionscript3}`,
      `HasMetadata: ${this.hasMetadata}`,
      `UseDirectBlit: ${this.useDirectBlit}`,
      `UseGPU: ${this.useGPU}`,
      `UseNetwork: ${this.useNetwork}`,
    ].join(", ");
  }
}

/** A description of the file in XML. */
export class TagMetadata extends TagBase {
  static readonly TYPE: uint = TagType.Metadata;

  xmlString: string | null = null;

  static {
    registerTag(TagMetadata, "Metadata", 1);
  }

  override parse(data: SWFData): void {
    this.xmlString = data.readString();
  }

  protected override writeContent(content: SWFData): void {
    // A missing text is written as an empty one, so null does not survive writing and reading.
    content.writeString(this.xmlString ?? "");
  }

  protected override describe(): string {
    return ` ${formatXML(this.xmlString)}`;
  }
}

interface XMLValue {
  toXMLString(): string;
}

/** Text that is no XML stays as it is, as does all where the program has no XML classes. */
function formatXML(text: string | null): string | null {
  // Looked up at run time instead of imported, so that this module also works in a program without
  // the class.
  const XML = definition("XML") as (new (text: string | null) => XMLValue) | null;
  if (XML === null) return text;
  try {
    return new XML(text).toXMLString();
  } catch {
    return text;
  }
}

/** The tool that made the file. */
export class TagProductInfo extends TagBase {
  static readonly TYPE: uint = TagType.ProductInfo;
  static readonly UINT_MAX_CARRY = WORD;

  productId: uint = 0;
  edition: uint = 0;
  majorVersion: uint = 0;
  minorVersion: uint = 0;
  /**
   * NaN marks a build that is not known yet; writeContent turns it into 0.
   */
  build = Number.NaN;
  compileDate: Date | null = null;

  static {
    registerTag(TagProductInfo, "ProductInfo", 3);
  }

  override parse(data: SWFData): void {
    this.productId = data.readUI32();
    this.edition = data.readUI32();
    this.majorVersion = data.readUI8();
    this.minorVersion = data.readUI8();
    // The low word comes first, and the operands are read from left to right, so they must not be
    // swapped. Low 5 and high 1 give 4294967301. Multiplying is needed because bit shifts in
    // JavaScript are limited to 32 bits. Above 2 ** 53 the sum is no longer exact.
    this.build = data.readUI32() + data.readUI32() * WORD;
    // Milliseconds since 1970, split into two words like the build.
    this.compileDate = new Date(data.readUI32() + data.readUI32() * WORD);
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI32(this.productId);
    content.writeUI32(this.edition);
    content.writeUI8(this.majorVersion);
    content.writeUI8(this.minorVersion);
    // `|| 0` covers a NaN build, a missing date and an invalid date, whose getTime is NaN. A tag
    // without a date therefore comes back from a file with the start of 1970.
    for (const value of [this.build || 0, this.compileDate?.getTime() || 0]) {
      // Receives the whole value and relies on writeUI32 to keep its low 32 bits; the next call
      // writes what lies above them.
      content.writeUI32(value);
      content.writeUI32(Math.floor(value / WORD));
    }
  }

  protected override describe(): string {
    return [
      `ProductID: ${this.productId}`,
      `Edition: ${this.edition}`,
      `Version: ${this.majorVersion}.${this.minorVersion} r${this.build}`,
      `CompileDate: ${this.compileDate}`,
    ].join(", ");
  }
}

/** How deep scripts may call, and how long they may run. */
export class TagScriptLimits extends TagBase {
  static readonly TYPE: uint = TagType.ScriptLimits;

  maxRecursionDepth: uint = 0;
  scriptTimeoutSeconds: uint = 0;

  static {
    registerTag(TagScriptLimits, "ScriptLimits", 7);
  }

  override parse(data: SWFData): void {
    // Both limits take 16 bits without a sign, so they range from 0 to 65535.
    this.maxRecursionDepth = data.readUI16();
    this.scriptTimeoutSeconds = data.readUI16();
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.maxRecursionDepth);
    content.writeUI16(this.scriptTimeoutSeconds);
  }

  protected override describe(): string {
    const { maxRecursionDepth, scriptTimeoutSeconds } = this;
    return `MaxRecursionDepth: ${maxRecursionDepth}, ScriptTimeoutSeconds: ${scriptTimeoutSeconds}`;
  }
}

/** Bytes in each group of an identifier's text. */
const ID_GROUPS = [4, 2, 2, 2, 6];
/**
 * Equals the sum of ID_GROUPS, 4 + 2 + 2 + 2 + 6.
 */
const ID_LENGTH = 16;

/** Ties the file to its debugging information. */
export class TagDebugID extends TagBase {
  static readonly TYPE: uint = TagType.DebugID;

  private _uuid = new ByteArray();

  static {
    registerTag(TagDebugID, "DebugID", 6);
  }

  /**
   * Hands out the tag's own array, so changes to it are written with the tag. A later parse puts
   * another array in its place.
   */
  get uuid(): ByteArray {
    return this._uuid;
  }

  override parse(data: SWFData, length: uint): void {
    // The second argument is the position where the bytes end, not their number.
    this._uuid = takeBytes(data, data.position + length);
  }

  protected override writeContent(content: SWFData): void {
    content.writeBytes(this._uuid);
  }

  protected override describe(): string {
    const { length } = this._uuid;
    if (length !== ID_LENGTH) return `UUID: (invalid length: ${length})`;
    // Padding keeps two digits per byte, so 10 becomes "0a" and the groups keep their widths.
    const digits = Array.from(this._uuid.__bytes(), (byte) => byte.toString(16).padStart(2, "0"));
    // Each splice removes its digits from the front, so the next group continues where the last
    // one stopped. The result has 8, 4, 4, 4 and 12 digits.
    return `UUID: ${ID_GROUPS.map((size) => digits.splice(0, size).join("")).join("-")}`;
  }
}
