/*
 * Looks up a face by library and name, and writes its measures as a font tag. An unknown face is
 * refused when the font is made, an unreadable file only when it is defined.
 */
import { createFont } from "../../../playerglobal/swf/tags/create/createText";
import { embeddedFaces } from "../../fonts/faces";
import type { LibraryWriter } from "../LibraryWriter";
import { Refusal, refusing } from "../Refusal";
import { readSource } from "../sources";
import { readMeasures } from "../trueType";
import type { Character } from "./Character";

/** A face that the library brings along; texts refer to it. */
export class Font implements Character {
  private readonly _face;

  constructor(library: string, name: string) {
    const face = embeddedFaces.find((one) => one.library === library && one.name === name);
    if (face === undefined) {
      throw new Refusal(library, `It has no font "${name}".`, "Add it to fonts/faces.ts.");
    }
    this._face = face;
  }

  define(library: LibraryWriter): number {
    const { file, id, name, style } = this._face;
    const measures = refusing(file, "Save it as a TrueType font.", () =>
      readMeasures(readSource(`fonts/${file}`)),
    );
    const bold = style.startsWith("bold");
    library.add(createFont({ ...measures, characterId: id, name, bold }));
    // The id comes from the table of faces, not from the writer's count. It therefore has to be
    // among the writer's reserved ids, or another definition could receive the same one.
    return id;
  }
}
