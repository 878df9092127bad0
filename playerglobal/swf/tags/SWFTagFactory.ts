/*
 * Turns the list of tag classes into a table indexed by their TYPE and puts a factory over it into
 * tagFactory.current, in place of the one that makes only unknown tags.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { ITag } from "../ITag";
import { TagUnknown } from "../TagUnknown";
import { ISWFTagFactory, tagFactory } from "../tagFactory";
import { type TagClass, tagClasses } from "./tagClasses";

/** Makes a tag from the code of its record. Importing this module makes all tags readable. */
export class SWFTagFactory implements ISWFTagFactory {
  /** By code. */
  static readonly sTypeToClass: readonly (TagClass | undefined)[] = byType(tagClasses);

  static {
    register(SWFTagFactory, "zovir.__native.format.swf.factories::SWFTagFactory", {
      plain: true,
      implements: [ISWFTagFactory],
    });
    // Static parts run in the order they are written, so the table is filled before this instance
    // can be asked for a tag.
    tagFactory.current = new SWFTagFactory();
  }

  create(type: uint, length: uint): ITag {
    const Class = SWFTagFactory.sTypeToClass[type];
    return Class === undefined ? new TagUnknown(type) : new Class(length);
  }
}

function byType(classes: readonly TagClass[]): readonly (TagClass | undefined)[] {
  // Codes without a class stay undefined, which create answers with TagUnknown.
  const table: (TagClass | undefined)[] = [];
  for (const Class of classes) table[Class.TYPE] = Class;
  return table;
}
