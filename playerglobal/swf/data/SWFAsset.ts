/*
 * Pairs a character's number with its export name and carries both to and from file data.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { SWFData } from "../SWFData";

/** A character that a file exports under a name. */
export class SWFAsset {
  characterId: uint = 0;
  name = "";

  static {
    register(this, "zovir.__native.format.swf.data::SWFAsset", { plain: true });
  }

  /**
   * Without data the fields keep their defaults, which `create` relies on.
   */
  constructor(data: SWFData | null = null) {
    if (data !== null) this.parse(data);
  }

  static create(characterId: uint, name: string): SWFAsset {
    const entry = new SWFAsset();
    entry.characterId = characterId;
    entry.name = name;
    return entry;
  }

  /**
   * The number comes before the name, with no count or marker between them; `publish` must keep
   * the same order.
   */
  parse(data: SWFData): void {
    this.characterId = data.readUI16();
    this.name = data.readString();
  }

  publish(data: SWFData): void {
    data.writeUI16(this.characterId);
    data.writeString(this.name);
  }

  toString(): string {
    return `CharacterID: ${this.characterId}, Name: ${this.name}`;
  }
}
