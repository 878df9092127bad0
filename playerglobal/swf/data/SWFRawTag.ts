import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";
import type { SWFRecordHeader } from "./SWFRecordHeader";

/** A tag as it stands in its file. */
export class SWFRawTag {
  header: SWFRecordHeader | null = null;
  /** The whole tag with its header; null when only the header was asked for. */
  bytes: SWFData | null = null;

  static {
    register(this, "zovir.__native.format.swf.data::SWFRawTag", { plain: true });
  }

  constructor(data: SWFData | null = null, headerOnly = false) {
    if (data !== null) this.parse(data, headerOnly);
  }

  /** Leaves the data at the tag's content. */
  parse(data: SWFData, headerOnly = false): void {
    const start = data.position;
    this.header = data.readTagHeader();
    this.bytes = headerOnly ? null : data.window(start, start + this.header.tagLength);
  }

  publish(data: SWFData): void {
    if (this.bytes !== null) data.writeBytes(this.bytes);
  }
}
