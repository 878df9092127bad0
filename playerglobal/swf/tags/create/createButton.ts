/*
 * Builds a button tag from parts that name a character and the states that show it. Each part
 * becomes one record, with its flags made from the states and its depth from its place in the
 * list.
 */
import type { Matrix } from "../../../display/geometry/Matrix";
import type { uint } from "../../../kernel/numbers";
import { BUTTON_STATES } from "../../consts/ButtonState";
import { SWFButtonRecord } from "../../data/SWFButtonRecord";
import { SWFColorTransformWithAlpha } from "../../data/SWFColorTransformWithAlpha";
import { SWFMatrix } from "../../data/SWFMatrix";
import { TagDefineButton2 } from "../buttons/TagDefineButton2";

export interface ButtonPart {
  /** The states that show the part; "hit" makes it the area that takes the pointer. */
  readonly states: readonly (typeof BUTTON_STATES)[number][];
  readonly characterId: uint;
  readonly matrix?: Matrix;
}

/** Later parts cover earlier ones. */
export function createButton(characterId: uint, parts: readonly ButtonPart[]): TagDefineButton2 {
  const records = parts.map((part, index) => {
    const record = new SWFButtonRecord();
    // The place in `BUTTON_STATES` is the bit: the first two states give 1 | 2 = 3.
    for (const state of part.states) record.flags |= 1 << BUTTON_STATES.indexOf(state);
    record.characterId = part.characterId;
    // Depths count from 1, and the higher one lies on top.
    record.placeDepth = index + 1;
    if (part.matrix) record.placeMatrix = new SWFMatrix().__copyFrom(part.matrix);
    record.colorTransform = new SWFColorTransformWithAlpha();
    return record;
  });
  return TagDefineButton2.create(characterId, records);
}
