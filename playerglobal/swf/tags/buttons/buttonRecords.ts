/*
 * Reads, writes, lists and sorts the records that say what a button shows. The tag's level is
 * passed on to the reading and writing of single records, and a closing mark ends their list.
 */
import type { uint } from "../../../kernel/numbers";
import { BUTTON_STATES } from "../../consts/ButtonState";
import type { SWFButtonRecord } from "../../data/SWFButtonRecord";
import type { SWFData } from "../../SWFData";
import { listText } from "../../Tag";

/* What both kinds of buttons do with their records. */

export type StateLists = ReadonlyMap<string, SWFButtonRecord[]>;

/** What a button shows in each state, from the lowest depth up. */
export function listStates(records: readonly SWFButtonRecord[]): StateLists {
  // Sorts a copy, so that the records are still written in the order in which they came.
  const byDepth = [...records].sort((a, b) => a.placeDepth - b.placeDepth);
  // The place of a state is its bit: flags of 3 put a record into the first two lists. A state
  // without records gets an empty list.
  return new Map(
    BUTTON_STATES.map((state, bit) => [state, byDepth.filter(({ flags }) => (flags >> bit) & 1)]),
  );
}

export function readRecords(data: SWFData, level: uint): SWFButtonRecord[] {
  const records: SWFButtonRecord[] = [];
  for (;;) {
    const record = data.readBUTTONRECORD(level);
    if (record === null) return records;
    records.push(record);
  }
}

export function writeRecords(
  content: SWFData,
  records: readonly SWFButtonRecord[],
  level: uint,
): void {
  for (const record of records) content.writeBUTTONRECORD(record, level);
  // Ends the list, even an empty one.
  content.writeUI8(0);
}

export function recordsText(records: readonly SWFButtonRecord[], indent: uint): string {
  const texts = records.map((record) => record.toString(indent + 4));
  return listText("Characters", texts, indent);
}
