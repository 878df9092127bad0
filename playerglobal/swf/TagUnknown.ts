/*
 * Stands in for a record by its type number alone: parsing moves past the content without keeping
 * it, and so publishing has nothing to write and throws.
 */
import { Error } from "../kernel/errors/Error";
import type { uint } from "../kernel/numbers";
import type { SWFData } from "./SWFData";
import { registerTag, TagBase } from "./TagBase";

/** A record without a class of its own; its content is passed over. */
export class TagUnknown extends TagBase {
  static readonly TYPE: uint = 0;

  private readonly _type: uint;

  static {
    registerTag(TagUnknown, "Unknown", 0);
  }

  constructor(type: uint = 0) {
    super();
    this._type = type;
  }

  override get type(): uint {
    return this._type;
  }

  override get name(): string {
    return "????";
  }

  /**
   * Consumes exactly `length` bytes, so that reading goes on at the record that follows.
   */
  override parse(data: SWFData, length: uint): void {
    data.skipBytes(length);
  }

  override publish(_data: SWFData, _version: uint): void {
    throw new Error("No raw tag data available.");
  }
}
