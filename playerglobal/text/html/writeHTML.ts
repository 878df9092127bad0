/*
 * Writes a field's text as markup, one P element for each paragraph and one FONT element for each
 * run of equal format inside it. writeHTML walks the paragraphs and the custom ranges side by
 * side, with one position in the text and one in the ranges, both moving only forward. This needs
 * ranges in the order of their starts. Stretches that no range covers take the field's default
 * format.
 */
import { formatOfCharacter } from "../field/formatRanges";
import type { TextField } from "../field/TextField";
import type { TextFormat } from "../TextFormat";
import { encodeEntities } from "./entities";

type Attributes = Readonly<Record<string, string | number>>;

function element(name: string, attributes: Attributes, content: string): string {
  const written = Object.entries(attributes).map(
    ([key, value]) => ` ${key}="${encodeEntities(String(value))}"`,
  );
  return `<${name}${written.join("")}>${content}</${name}>`;
}

function writeParagraph({ align }: TextFormat, content: string): string {
  return element("P", { ALIGN: align ?? "left" }, content);
}

/** The content is markup. */
function writeFont(format: TextFormat, content: string): string {
  const attributes = {
    FACE: format.font ?? "",
    SIZE: format.size ?? 0,
    COLOR: `#${format.color.toString(16)}`,
    LETTERSPACING: format.letterSpacing,
    KERNING: format.kerning,
  };
  return element("FONT", attributes, content);
}

/** Wraps a text in one format. */
export function wrapText(format: TextFormat, text: string): string {
  return writeParagraph(format, writeFont(format, encodeEntities(text)));
}

const MARGINS = ["indent", "leading", "leftMargin", "rightMargin"] as const;

function writeRun(format: TextFormat, text: string): string {
  // Escaped before a tag goes round it: the wrappers below take their content as markup and would
  // let a "<" through.
  let content = encodeEntities(text);
  if (format.underline) content = element("U", {}, content);
  if (format.italic) content = element("I", {}, content);
  if (format.bold) content = element("B", {}, content);
  if (format.url) content = element("A", { HREF: format.url }, content);
  content = writeFont(format, content);
  // A margin of 0 or null is left out, and without any margin there is no TEXTFORMAT at all.
  const margins = MARGINS.filter((key) => format[key]).map((key) => [
    key.toUpperCase(),
    format[key],
  ]);
  return margins.length === 0
    ? content
    : element("TEXTFORMAT", Object.fromEntries(margins), content);
}

/** Markup that reads in again as the field's text and formats. */
export function writeHTML(field: TextField): string {
  const { _text: text, _customRanges: ranges, _defaultTextFormat: base } = field;
  if (text === "") return "";
  // Fields of one line know no paragraphs: there the break itself is written.
  const paragraphs = field._multiline ? text.split(/\r\n?|\n/) : [text];
  const breakLength = (end: number): number => (text.startsWith("\r\n", end) ? 2 : 1);
  let start = 0;
  let next = 0;
  let result = "";
  for (const { length } of paragraphs) {
    const end = start + length;
    let first: TextFormat | null = null;
    let content = "";
    const add = (format: TextFormat, to: number): void => {
      // Nothing is left to write when a range starts where the last one ended, or began in an
      // earlier paragraph.
      if (to <= start) return;
      first ??= format;
      content += writeRun(format, text.slice(start, to));
      start = to;
    };
    while (next < ranges.length && ranges[next]._start < end) {
      const { _format, _start, _end } = ranges[next];
      add(base, _start);
      // A negative end means that the range runs to the end of the text.
      add(_format, _end < 0 ? end : Math.min(_end, end));
      // The range goes on after this paragraph, so it stays the current one. In "ab\ncd" with a
      // range from 0 to 4, the first paragraph writes "ab" and stops here; the second writes "c"
      // in the range's format and "d" in the default.
      if (_end < 0 || _end > end) break;
      next++;
    }
    add(base, end);
    // An empty paragraph has the format of its end.
    first ??= formatOfCharacter(field, end);
    if (length === 0) content = writeRun(first, "");
    // In front of all text, an empty paragraph would be read as nothing.
    result += length === 0 && result === "" ? "<BR>" : writeParagraph(first, content);
    start = end + breakLength(end);
  }
  return result;
}
