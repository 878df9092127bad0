/*
 * Checks how fonts are registered, found, described and measured, using real font files. All fonts
 * are loaded once into a register that the tests share, so what one test removes is gone for those
 * after it. Faces are compared by the names under which formats and fonts meet.
 */
import { readFileSync } from "node:fs";
import { beforeAll, expect, test } from "vitest";
import { deviceFaces } from "../../assets/fonts/faces";
import { encodeBase64 } from "../kernel/base64";
import { startNative } from "../kernel/native/startNative";
import { ElementFormat } from "./engine/ElementFormat";
import { FontDescription } from "./engine/FontDescription";
import { Font } from "./font/Font";
import { FontManager } from "./font/FontManager";
import { loadFont } from "./font/loadFont";
import { TextFormat } from "./TextFormat";

/**
 * Two hashes let the same file be registered twice under one name, as if it came from two sources.
 */
const HASH = `__${"a".repeat(32)}`;
const OTHER_HASH = `__${"b".repeat(32)}`;
/**
 * The path is relative, so the tests must be started from the directory that holds the assets.
 */
const file = (name: string) => new Uint8Array(readFileSync(`assets/fonts/${name}`));

beforeAll(async () => {
  await startNative();
  for (const face of deviceFaces) {
    // Device faces go in as Base64 text and the embedded ones as bytes, which covers both forms
    // that loadFont takes.
    loadFont(`device|${face.style}::${face.name}`, encodeBase64(file(face.file)));
  }
  loadFont(`embedded|regular::${HASH}|502|Fredoka`, file("Fredoka-SemiBold.ttf"));
  loadFont(`embedded|regular::${OTHER_HASH}|7|Fredoka`, file("Fredoka-SemiBold.ttf"));
});

/**
 * Answers null when no registered font bears the name that the format asks for.
 */
const faceOf = (format: TextFormat | ElementFormat) =>
  Font.enumerateFonts(true).find((font) => font._webFontName === format.__getCssFontName())
    ?.fontName ?? null;

test("a face is found by family and style, or in the system's family", () => {
  expect(faceOf(new TextFormat())).toBe("Segoe UI Regular");
  expect(faceOf(new TextFormat("Segoe UI", 12, 0, true, true))).toBe("Segoe UI Bold Italic");
  // An unknown family falls back to the system's but keeps the bold style.
  expect(faceOf(new TextFormat("Verdana", 12, 0, true))).toBe("Segoe UI Bold");
  expect(faceOf(new TextFormat("Fredoka"))).toBe("Segoe UI Regular");
  expect(faceOf(new TextFormat("Fredoka").__setEmbedFonts(true))).toBe("Fredoka");
  // With embedded fonts demanded, a TextFormat finds no device face and has no fallback; the
  // ElementFormat below does fall back.
  expect(faceOf(new TextFormat("Segoe UI").__setEmbedFonts(true))).toBeNull();
  expect(faceOf(new ElementFormat())).toBe("Segoe UI Regular");
  const missing = new FontDescription("Lost", "bold", "normal", "embeddedCFF");
  expect(faceOf(new ElementFormat(missing))).toBe("Segoe UI Bold");
});

test("a font is registered once, and fonts of one name are told apart by their files", () => {
  // The key is taken already, so loadFont answers null before it looks at the file.
  expect(loadFont("device|regular::Segoe UI Regular", file("OpenSans-Regular.ttf"))).toBeNull();
  const description = new FontDescription("Fredoka", "normal", "normal", "embeddedCFF");
  // The name alone fits two fonts; id and hash pick the second.
  description.__setCharacterId(7, OTHER_HASH);
  const format = new ElementFormat(description);
  const own = Font.__findEmbeddedFontByTag(7, OTHER_HASH)!;
  expect(format.__fontID).toBe(FontManager.getFontID(own._webFontName));
  expect(format.getFontMetrics()).not.toBeNull();
  // The format was made before this and still loses its font. The other Fredoka, under HASH, has
  // to survive.
  Font.clearMemory(OTHER_HASH);
  expect(format.getFontMetrics()).toBeNull();
  expect(Font.enumerateFonts().map((font) => font._fontHash)).toEqual([HASH]);
});

test("a file that is no font is refused by name, and text in it takes no room", () => {
  expect(() => loadFont("embedded|regular::x|1|Broken", new Uint8Array(100))).toThrow(/webfont__/);
  // The failed load must not leave its entry behind.
  expect(Font.__findEmbeddedFont("Broken")).toBeNull();
  const format = new TextFormat("Broken").__setEmbedFonts(true).__validate();
  expect(FontManager.textWidth(format, "text")).toBe(0);
});

test("a description is locked by its format, copies are free", () => {
  const description = new FontDescription("Fredoka");
  const format = new ElementFormat(description, 12.5);
  // Giving the description to a second format is allowed and does not copy it.
  expect(new ElementFormat(description).fontDescription).toBe(description);
  expect(() => {
    description.fontName = "Arial";
  }).toThrow(expect.objectContaining({ errorID: 2185 }));
  description.clone().fontName = "Arial";
  format.locked = true;
  expect(() => {
    format.fontSize = 1;
  }).toThrow(expect.objectContaining({ errorID: 2184 }));
  // The refused change left the size as it was, fraction included.
  expect(format.clone().fontSize).toBe(12.5);
});

test("letters under an accent keep their kerning", () => {
  // Four elements: T, o, the accent and T. The o must kern with the last T across the accent,
  // while the accent and the last letter get 0.
  const elements = [..."To\u0301T"].map((letter) => ({
    _charCode: letter.charCodeAt(0),
    _width: 0,
    _ascent: 0,
    _descent: 0,
    _kernAdvance: 0,
  }));
  FontManager.formatElements(new ElementFormat(null, 2048), elements, 0, elements.length);
  const format = new TextFormat(null, 2048).__validate();
  // What a pair is wider or, if negative, narrower than its two letters measured alone.
  const kerningOf = (pair: string): number =>
    FontManager.textWidth(format, pair) -
    FontManager.textWidth(format, pair[0]) -
    FontManager.textWidth(format, pair[1]);
  // With a font that has no kerning, the comparison below could pass on zeros alone.
  expect(kerningOf("To")).toBeLessThan(0);
  const kerning = [kerningOf("To"), kerningOf("oT"), 0, 0];
  expect(elements.map(({ _kernAdvance }) => _kernAdvance)).toEqual(kerning);
});
