import type { int } from "../../kernel/numbers";
import { rangesWithin, restoreRanges, shiftRanges } from "./formatRanges";
import type { TextField } from "./TextField";
import type { TextRange } from "./TextRange";

/** Who changes a text. What is being composed is not yet told to the program. */
export const Edit = { PROGRAM: 0, TYPED: 1, COMPOSED: 2 } as const;

/** Characters of the former text, and by how much longer it has become. */
export interface EditedSpan {
  readonly from: int;
  readonly to: int;
  readonly growth: int;
}

/** A text that stands in the place of another one. */
interface Replacement {
  readonly from: int;
  readonly text: string;
  readonly former: string;
  readonly formerRanges: readonly TextRange[];
}

/** What is undone at once. */
type Step = Replacement[];

/** The player's changes to a text, until the program sets another one. */
export interface EditHistory {
  readonly done: Step[];
  readonly undone: Step[];
  isComposing: boolean;
}

const MOST_STEPS = 200;

/** Puts text in place of other text, which leaves its format to it. */
export function replaceText(
  field: TextField,
  from: int,
  to: int,
  text: string,
  edit: int = Edit.TYPED,
): void {
  field.__edits ??= { done: [], undone: [], isComposing: false };
  const { __edits: history } = field;
  const last = history.done.at(-1);
  const replacement = describe(field, from, to, text);
  if (last && (history.isComposing || continues(last.at(-1)!, replacement))) last.push(replacement);
  else history.done.push([replacement]);
  if (history.done.length > MOST_STEPS) history.done.shift();
  history.undone.length = 0;
  history.isComposing = edit === Edit.COMPOSED;
  put(field, replacement, edit);
}

/** Takes back the last step; or, to redo it, what was undone last. */
export function undo(field: TextField, isRedo = false): void {
  if (field._type !== "input" || field.__edits === null) return;
  const { done, undone } = field.__edits;
  const [source, target] = isRedo ? [undone, done] : [done, undone];
  const step = source.pop();
  if (step === undefined) return;
  const inverse: Step = [];
  target.push(inverse);
  for (const [i, { from, text, former, formerRanges }] of [...step.entries()].reverse()) {
    const replacement = describe(field, from, from + text.length, former);
    inverse.push(replacement);
    // The program hears of the whole.
    put(field, replacement, i === 0 ? Edit.TYPED : Edit.COMPOSED, formerRanges);
  }
}

function describe(field: TextField, from: int, to: int, text: string): Replacement {
  const former = field._text.slice(from, to);
  return { from, text, former, formerRanges: rangesWithin(field, from, to) };
}

/** Letters that are typed one after the other belong together up to the next word, erased ones too. */
function continues(last: Replacement, next: Replacement): boolean {
  const { from, text, former } = next;
  if (text === "") {
    const isBeside = from === last.from || from + 1 === last.from;
    return last.text === "" && last.former.length === 1 && former.length === 1 && isBeside;
  }
  const isNextWord = /\s/.test(last.text) && /\S/.test(text);
  const areLetters = last.text.length === 1 && text.length === 1 && former === "";
  return areLetters && from === last.from + 1 && !isNextWord;
}

function put(
  field: TextField,
  { from, text, former }: Replacement,
  edit: int,
  ranges: readonly TextRange[] | null = null,
): void {
  const { _text: whole } = field;
  const to = from + former.length;
  shiftRanges(field, from, to, text.length);
  if (ranges !== null) restoreRanges(field, from, from + text.length, ranges);
  // Whoever hears of the change finds the caret in its place, and may move it.
  field._caretIndex = from + text.length;
  field._selectionBeginIndex = field._selectionEndIndex = field._caretIndex;
  field.__edited = field._formatted ? { from, to, growth: text.length - former.length } : null;
  field.__setText(whole.slice(0, from) + text + whole.slice(to), edit);
  field.__changeCarretIndex(field._caretIndex);
}
