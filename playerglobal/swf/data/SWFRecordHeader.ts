/*
 * Describes a tag by its type and by the lengths of its header and content, kept apart so that
 * either can be skipped.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";

export class SWFRecordHeader {
  type: uint;
  contentLength: uint;
  /** 2 for the short form, 6 for the long one. */
  headerLength: uint;

  static {
    register(this, "zovir.__native.format.swf.data::SWFRecordHeader", { plain: true });
  }

  constructor(type: uint, contentLength: uint, headerLength: uint) {
    this.type = type;
    this.contentLength = contentLength;
    this.headerLength = headerLength;
  }

  get tagLength(): uint {
    // Counted from the first header byte: a long header with 100 bytes of content gives 106.
    return this.headerLength + this.contentLength;
  }

  toString(): string {
    return (
      `[SWFRecordHeader] type: ${this.type}, headerLength: ${this.headerLength}` +
      `, contentlength: ${this.contentLength}`
    );
  }
}
