/*
 * Ties a 16-bit id to a name; `parse` and `publish` both take the id first, then the string. An
 * entry comes either from data, through the constructor, or from values at hand, through `create`.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";

/** Names the class of a character, or a character to import. */
export class SWFSymbol {
  tagId: uint = 0;
  name = "";

  static {
    register(this, "zovir.__native.format.swf.data::SWFSymbol", { plain: true });
  }

  constructor(data: SWFData | null = null) {
    if (data !== null) this.parse(data);
  }

  static create(tagId: uint, name: string): SWFSymbol {
    // Without data the constructor parses nothing, so both fields start from their defaults.
    const entry = new SWFSymbol();
    entry.tagId = tagId;
    entry.name = name;
    return entry;
  }

  parse(data: SWFData): void {
    this.tagId = data.readUI16();
    this.name = data.readString();
  }

  publish(data: SWFData): void {
    data.writeUI16(this.tagId);
    data.writeString(this.name);
  }

  toString(): string {
    return `TagID: ${this.tagId}, Name: ${this.name}`;
  }
}
