/*
 * Keeps the password bytes of four tags and writes them back unchanged. The base class treats
 * everything in the given length as password; subclasses with two bytes in front of it consume
 * those first and pass on a shortened length. Writing goes the same way: the two bytes, then the
 * base class.
 */
import type { uint } from "../../../kernel/numbers";
import { ByteArray } from "../../../language/ByteArray";
import { TagType } from "../../consts/TagType";
import type { SWFData } from "../../SWFData";
import { registerTag, TagBase } from "../../TagBase";
import { takeBytes } from "../byteViews";

/*
 * Tags by which a file asks tools for a password before they open or debug it. The hash is kept and
 * written again; it is neither compared nor listed.
 */

abstract class PasswordTag extends TagBase {
  protected _password = new ByteArray();

  get password(): ByteArray {
    return this._password;
  }

  override parse(data: SWFData, length: uint): void {
    // takeBytes wants the position where the bytes end, not their number.
    this._password = takeBytes(data, data.position + length);
  }

  protected override writeContent(content: SWFData): void {
    content.writeBytes(this._password);
  }
}

export class TagProtect extends PasswordTag {
  static readonly TYPE: uint = TagType.Protect;

  static {
    registerTag(TagProtect, "Protect", 2);
  }
}

export class TagEnableDebugger extends PasswordTag {
  static readonly TYPE: uint = TagType.EnableDebugger;

  static {
    registerTag(TagEnableDebugger, "EnableDebugger", 5);
  }
}

export class TagEnableDebugger2 extends TagEnableDebugger {
  static override readonly TYPE: uint = TagType.EnableDebugger2;

  private _reserved: uint = 0;

  static {
    registerTag(TagEnableDebugger2, "EnableDebugger2", 6, { level: 2 });
  }

  get reserved(): uint {
    return this._reserved;
  }

  override parse(data: SWFData, length: uint): void {
    this._reserved = data.readUI16();
    // Two bytes are already consumed. With the full length, the password would run two bytes into
    // the next tag.
    super.parse(data, length - 2);
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this._reserved);
    super.writeContent(content);
  }

  protected override describe(): string {
    // The text says null whatever password is stored, so a listing does not reveal the hash.
    return `Password: null, Reserved: 0x${this._reserved.toString(16)}`;
  }
}

export class TagEnableTelemetry extends PasswordTag {
  static readonly TYPE: uint = TagType.EnableTelemetry;

  static {
    registerTag(TagEnableTelemetry, "EnableTelemetry", 19);
  }

  override parse(data: SWFData, length: uint): void {
    // Without room for a password the array stays empty and nothing is read.
    if (length <= 2) return;
    data.skipBytes(2);
    super.parse(data, length - 2);
  }

  protected override writeContent(content: SWFData): void {
    // The two bytes skipped by parse are not kept, so they are written as 0.
    content.writeUI16(0);
    super.writeContent(content);
  }
}
