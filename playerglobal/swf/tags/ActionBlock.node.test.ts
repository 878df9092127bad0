import { afterEach, expect, test } from "vitest";
import { type ActionModel, actionModel, type IAction } from "../actionModel";
import { SWFData } from "../SWFData";
import { ActionBlock } from "./ActionBlock";

/** Stands for the package of the bytecode, which this room is below. */
class TestAction implements IAction {
  constructor(
    readonly code: number,
    readonly position: number,
  ) {}
  parse(): void {}
  publish(data: SWFData): void {
    data.writeUI8(this.code);
  }
  clone(): IAction {
    return this;
  }
  toString(): string {
    return `${this.code}@${this.position}`;
  }
}
const model = {
  action: (code: number, _length: number, position: number) => new TestAction(code, position),
  resolveOffsets: (actions: readonly IAction[]) => actions.length,
  bytecode: (actions: readonly IAction[], labelCount: number) => ({
    lines: actions.map((action) => `code ${action}`),
    endLabel: `L${labelCount + 1}`,
  }),
} as unknown as ActionModel;

afterEach(() => {
  actionModel.current = null;
});

/**
 * The two 99s are skipped by starting at position 2, so the actions report places 2 and 3, counted
 * from the start of the data.
 */
const TAG = [99, 99, 6, 7, 0];
const NEXT_TAG = [5, 5, 0];

test.each([
  ["reads to the end code", TAG, 5, "\n  [0] 6@2\n  [1] 7@3"],
  ["stops at the end of a tag without one", TAG.slice(0, 4), 4, "\n  [0] 6@2\n  [1] 7@3"],
])("%s", (_, tag, end, text) => {
  actionModel.current = model;
  const data = new SWFData().__fromArrayBuffer(Uint8Array.from([...tag, ...NEXT_TAG]).buffer);
  data.position = 2;
  const block = new ActionBlock();
  block.parse(data, tag.length);
  expect(data.position).toBe(end);
  expect(block.list(2, 0)).toBe(text);
  expect(block.list(2, 2)).toBe("\n  code 6@2\n  code 7@3\n    L3:");
  const content = new SWFData();
  block.clone().publish(content);
  // The 0 is expected even for the tag without one, because publish writes an end code itself.
  expect([...content.__bytes()]).toEqual([6, 7, 0]);
});
