/*
 * Checks the tags of content against a table of records, each given by its type, its bytes and its
 * listing. The bytes of a row get a header, are parsed through the tag factory, and must come out
 * the same when the tag is written, also after listing and copying. The same rows, damaged at one
 * place at a time, serve to check that reading ends. A last test covers records whose length is
 * too small for their fields.
 */
import { expect, test } from "vitest";
import { is } from "../../kernel/typeTests";
import { IDefinitionTag, type ITag } from "../ITag";
import { SWFData } from "../SWFData";
import { SWFTagFactory } from "./SWFTagFactory";

/** Groups in brackets are fields of bits, all others hexadecimal bytes. */
function bytesOf(text: string): number[] {
  // A match has either `bits` or `digits`, and whatever fits neither pattern, such as the spaces
  // between bytes, is skipped. The pattern for brackets is tried first, so that the 0s and 1s of a
  // bit group are not taken for hexadecimal pairs.
  const bytes: number[] = [];
  for (const [, bits, digits] of text.matchAll(/\[([01 ]+)\]|(\w\w)/g)) {
    if (digits) bytes.push(Number.parseInt(digits, 16));
    // The spaces go first, so that fields may cross the bounds of bytes. For a hexadecimal pair
    // `bits` is undefined and the loop has nothing to do.
    for (const byte of bits?.replaceAll(" ", "").match(/.{1,8}/g) ?? []) {
      // Bits fill a byte from its highest one, so the gap in the last byte is on the right: "[1]"
      // gives 10000000, which is 128.
      bytes.push(Number.parseInt(byte.padEnd(8, "0"), 2));
    }
  }
  return bytes;
}

/**
 * Puts the header in front of the content: a word with the type above the lowest six bits and the
 * length in them. The value 63 there means that the length follows in four bytes. Type 8 with 4
 * bytes gives 8 * 64 + 4 = 516, stored as 4, 2; type 6 with 4 bytes in the long form gives 447,
 * stored as 191, 1 and then 4, 0, 0, 0.
 */
function record(type: number, content: readonly number[], isLong = false): number[] {
  const { length } = content;
  const word = (type << 6) | (isLong || length > 62 ? 63 : length);
  // Only the lower two bytes of the length are filled in, which is enough for contents below 65536
  // bytes.
  const long = word % 64 === 63 ? [length & 255, length >> 8, 0, 0] : [];
  return [word & 255, word >> 8, ...long, ...content];
}

/**
 * Reads one record as a reader of whole files would, with the header choosing the tag. The
 * position is returned too, so that a caller can tell how far the tag has read.
 */
function parse(bytes: readonly number[]): { tag: ITag; end: number } {
  const data = new SWFData().__fromArrayBuffer(Uint8Array.from(bytes).buffer);
  const { type, contentLength } = data.readTagHeader();
  const tag = new SWFTagFactory().create(type, contentLength);
  tag.parse(data, contentLength, 9);
  return { tag, end: data.position };
}

/**
 * Demands that the tag stops exactly at the end of its record. The tests with damaged or short
 * records call `parse` instead, since their tags may stop elsewhere.
 */
function read(bytes: readonly number[]): ITag {
  const { tag, end } = parse(bytes);
  expect(end).toBe(bytes.length);
  return tag;
}

function written(tag: ITag): number[] {
  const data = new SWFData();
  tag.publish(data, 9);
  // Made a plain array, because `toEqual` does not count a typed array as equal to one.
  return Array.from(data.__bytes());
}

/**
 * The same rectangle as `BOX_TEXT`, once as bytes and once as it is listed. Rows use the two
 * together, so they have to be changed together.
 */
const BOX = "3945051400";
const BOX_TEXT = "(x=1, y=1, w=1, h=1)";
const IDENTITY = "(a=1, b=0, c=0, d=1, tx=0, ty=0)";
/**
 * Marks rows whose tags are written with a long header even if the content is short. As the output
 * is compared byte for byte, the record that is read must have that form as well.
 */
const LONG = true;
/**
 * The whole outline is one group of bits, so its fields run on across bytes and only the end is
 * filled up. The caller's bits come first and belong to the same group.
 */
const triangle = (styles: string) =>
  `[${styles} 00110 010100 010100 1 1  11 0100 0 0 010100  11 0100 0 1 010100  11 0100 1 101100 101100  000000]`;
/**
 * The listing that goes with `triangle`: from 20,20 it goes 20 across, 20 down and then back by
 * -20,-20, so that the third edge ends where the first began. The indent is that of the heading;
 * the entries stand two further in.
 */
const TRIANGLE_TEXT = (indent: string) =>
  `\n${indent}ShapeRecords:` +
  [
    "[SWFShapeRecordStyleChange] MoveTo: 20,20, FillStyle1: 1, LineStyle: 1",
    "[SWFShapeRecordStraightEdge] Horizontal: 20",
    "[SWFShapeRecordStraightEdge] Vertical: 20",
    "[SWFShapeRecordStraightEdge] General: -20,-20",
    "[SWFShapeRecordEnd]",
  ]
    .map((text, i) => `\n${indent}  [${i}] ${text}`)
    .join("");
/**
 * A group of its own, so that the outline starts and ends at whole bytes and rows can put other
 * fields around it.
 */
const GLYPH = "[0001 0000  0 0 0 1 0 1 00110 010100 010100 1  11 0100 0 0 010100  000000]";

/** Type, content and listing; each tag must write the same record again. */
const records: [type: number, content: string, text: string, isLong?: boolean][] = [
  [
    2,
    `0100 ${BOX} 01 00ff0000 01 1400 00ff00 11 ${triangle("0 0 1 1 0 1")}`,
    `[02:DefineShape] ID: 1, Bounds: ${BOX_TEXT}\n  FillStyles:` +
      "\n    [1] [SWFFillStyle] Type: 00 (solid), Color: #ff0000\n  LineStyles:" +
      `\n    [1] [SWFLineStyle] Width: 20 Color: #00ff00${TRIANGLE_TEXT("  ")}`,
  ],
  [
    83,
    `0100 ${BOX} ${BOX} 06 01 00ff000080 01 1400 4102 00ff0080 11 ${triangle("0 0 1 1 0 1")}`,
    `[83:DefineShape4] ID: 1, UsesFillWindingRule, UsesNonScalingStrokes, ShapeBounds: ${BOX_TEXT}, ` +
      `EdgeBounds: ${BOX_TEXT}\n  FillStyles:` +
      "\n    [1] [SWFFillStyle] Type: 00 (solid), Color: #ff0000(80)\n  LineStyles:" +
      "\n    [1] [SWFLineStyle2] Width: 20, StartCaps: none, EndCaps: square, Joint: round, " +
      `PixelHinting, Color: #00ff00(80)${TRIANGLE_TEXT("  ")}`,
  ],
  [
    46,
    `0100 ${BOX} ${BOX} 0d000000 01 00ff0000ff0000ffff 00 0000 0000`,
    `[46:DefineMorphShape] ID: 1\n  Bounds:\n    StartBounds: ${BOX_TEXT}\n    EndBounds: ${BOX_TEXT}` +
      "\n  FillStyles:" +
      "\n    [1] [SWFMorphFillStyle] Type: 0 (solid), StartColor: #ff0000(ff), EndColor: #0000ff(ff)" +
      "\n  ShapeRecords:\n    [0] [SWFShapeRecordEnd]\n  ShapeRecords:\n    [0] [SWFShapeRecordEnd]",
  ],
  [6, "0100 ffd8", "[06:DefineBits] ID: 1, BitmapLength: 2", LONG],
  [6, "0100", "[06:DefineBits] ID: 1, BitmapLength: 0", LONG],
  [8, "ffd8ffd9", "[08:JPEGTables] Length: 4"],
  [21, "0100 ffd9", "[21:DefineBitsJPEG2] ID: 1, Type: JPEG, BitmapLength: 2", LONG],
  [
    35,
    "0100 08000000 89504e470d0a1a0a",
    "[35:DefineBitsJPEG3] ID: 1, Type: PNG, HasAlphaData: false, BitmapLength: 8",
    LONG,
  ],
  [
    90,
    "0100 06000000 8001 474946383961 0102",
    "[90:DefineBitsJPEG4] ID: 1, Type: GIF89A, DeblockParam: 1.5, HasAlphaData: true, " +
      "BitmapAlphaLength: 2, BitmapLength: 6",
    LONG,
  ],
  [
    20,
    "0100 03 0200 0100 04 7801",
    "[20:DefineBitsLossless] ID: 1, Format: 8 Bit, Size: (2,1)",
    LONG,
  ],
  [
    36,
    "0100 05 0200 0100 7801",
    "[36:DefineBitsLossless2] ID: 1, Format: 24 Bit, Size: (2,1)",
    LONG,
  ],
  [
    14,
    "0100 2e 80040000 0000 fffb",
    "[14:DefineSound] SoundID: 1, Format: MP3, Rate: 44.1kHz, Size: 16bit, Type: mono, Samples: 1152",
  ],
  [15, "0100 25 01000000 0300", "[15:StartSound] SoundID: 1, SoundInfo: [SWFSoundInfo]"],
  [89, "6100 00", "[89:StartSound2] SoundClassName: a, SoundInfo: [SWFSoundInfo]"],
  [
    18,
    "0f 2e 8004 ffff",
    "[18:SoundStreamHead] Format: MP3, Rate: 44.1kHz, Size: 16bit, Type: mono, Samples: 1152, " +
      "LatencySeek: 4294967295",
  ],
  [18, "0f 1e 0000", "[18:SoundStreamHead] Samples: 0, LatencySeek: 0"],
  [45, "0f 1e 0000", "[45:SoundStreamHead2] Samples: 0"],
  [19, "0102", "[19:SoundStreamBlock] Length: 2", LONG],
  [
    7,
    "0100 03 0500 0200 00 00 00",
    "[07:DefineButton] ID: 1\n  Characters:\n    [0] Depth: 2, CharacterID: 5, States: up,over",
  ],
  [
    34,
    "0100 01 0a00 08 0500 0200 00 04 00 0000 0100 00",
    "[34:DefineButton2] ID: 1, TrackAsMenu: true\n  Characters:" +
      "\n    [0] Depth: 2, CharacterID: 5, States: hit",
  ],
  [
    23,
    "0100 [10 0011 001 010 011]",
    "[23:DefineButtonCxform] ID: 1, ColorTransform: (redMultiplier=1, greenMultiplier=1, " +
      "blueMultiplier=1, alphaMultiplier=1, redOffset=1, greenOffset=2, blueOffset=3, alphaOffset=0)",
  ],
  [
    17,
    "0100 0500 00 0000 0000 0700 04 0300",
    "[17:DefineButtonSound] ButtonID: 1, ButtonSoundChars: 5,0,0,7",
  ],
  [
    60,
    "0100 0200 4001 f000 05 04",
    "[60:DefineVideoStream] ID: 1, Frames: 2, Width: 320, Height: 240, Deblocking: Level 1, " +
      "Smoothing: true, Codec: VP6",
  ],
  [61, "0100 0200 0304", "[61:VideoFrame] StreamID: 1, Frame: 2"],
  [12, "06 00", "[12:DoAction] Records: 0"],
  [59, "0c00 06 00", "[59:DoInitAction] SpriteID: 12, Records: 0"],
  [10, `0100 0200 ${GLYPH}`, "[10:DefineFont] ID: 1, Glyphs: 0"],
  [
    48,
    `0100 80 01 0141 0100 0400 0b00 ${GLYPH} 41 0300 0100 ffff 0500 ${BOX} 0100 4142 feff`,
    "[48:DefineFont2] ID: 1, FontName: A, Italic: false, Bold: false, Glyphs: 1" +
      "\n  [0] GlyphShapes:\n    ShapeRecords:" +
      "\n      [0] [SWFShapeRecordStyleChange] MoveTo: 20,20, FillStyle1: 1" +
      "\n      [1] [SWFShapeRecordStraightEdge] Horizontal: 20\n      [2] [SWFShapeRecordEnd]" +
      "\n  Ascent: 3, Descent: 1, Leading: -1",
  ],
  [
    75,
    `0100 0f 00 0241 00 0100 08000000 0a000000 [0000 0000 000000] 4120`,
    "[75:DefineFont3] ID: 1, FontName: A\0, Italic: true, Bold: true, Glyphs: 1" +
      "\n  [0] GlyphShapes:\n    ShapeRecords:\n      [0] [SWFShapeRecordEnd]",
  ],
  [
    48,
    "0100 00 00 00 0000",
    "[48:DefineFont2] ID: 1, FontName: , Italic: false, Bold: false, Glyphs: 0",
  ],
  [
    91,
    "0100 07 4100 010203",
    "[91:DefineFont4] ID: 1, FontName: A, HasFontData: true, Italic: true, Bold: true",
  ],
  [
    13,
    "0100 0141 07 4100 4200",
    "[13:DefineFontInfo] FontID: 1, FontName: A, Italic: true, Bold: true, Codes: 2",
  ],
  [
    62,
    "0100 00 00 03 414243",
    "[62:DefineFontInfo2] FontID: 1, FontName: , Italic: false, Bold: false, LanguageCode: 3, Codes: 3",
  ],
  [88, "0100 4100 4200", "[88:DefineFontName] FontID: 1, Name: A, Copyright: B"],
  [
    73,
    "0100 80 01 003c 00b8 03",
    "[73:DefineFontAlignZones] FontID: 1, CSMTableHint: Thick, Records: 1" +
      "\n  [0] MaskY: true, MaskX: true, 0: (1,-0.5)",
  ],
  [
    74,
    "0100 50 0000003f 000080bf 00",
    "[74:CSMTextSettings] TextID: 1, UseZovirType: 1, GridFit: 2, Thickness: 0.5, Sharpness: -1",
  ],
  [
    11,
    `0100 ${BOX} 00 02 06 8f 0300 ff8040 1400 2800 f000 02 [10 010100 11 101100] 81 2800 01 [00 000000] 00`,
    `[11:DefineText] ID: 1, Bounds: ${BOX_TEXT}, Matrix: ${IDENTITY}\n  TextRecords:` +
      "\n    [0] Glyphs: 2, FontID: 3, Height: 12, Color: #ff8040, XOffset: 1, YOffset: 2" +
      "\n      [0] [SWFGlyphEntry] Index: 2, Advance: 1" +
      "\n      [1] [SWFGlyphEntry] Index: 3, Advance: -1" +
      "\n    [1] Glyphs: 1, XOffset: 2\n      [0] [SWFGlyphEntry] Index: 0, Advance: 0",
  ],
  [
    33,
    `0100 ${BOX} 00 01 00 8f 0300 ff804080 1400 2800 f000 01 [1] 00`,
    `[33:DefineText2] ID: 1, Bounds: ${BOX_TEXT}, Matrix: ${IDENTITY}\n  TextRecords:` +
      "\n    [0] Glyphs: 1, FontID: 3, Height: 12, Color: #ff8040(80), XOffset: 1, YOffset: 2" +
      "\n  [0] [SWFGlyphEntry] Index: 1, Advance: 0",
  ],
  [
    11,
    `0100 ${BOX} 00 00 00 00`,
    `[11:DefineText] ID: 1, Bounds: ${BOX_TEXT}, Matrix: ${IDENTITY}`,
  ],
  [
    37,
    `0100 ${BOX} 8f 20 0300 f000 ff804080 0a00 02 1400 2800 d8ff ecff 00 4869 00`,
    `[37:DefineEditText] ID: 1, Text: Hi, Bounds: ${BOX_TEXT}`,
  ],
  [
    37,
    `0100 ${BOX} 00 80 4600 f000 7600`,
    `[37:DefineEditText] ID: 1, VariableName: v, Bounds: ${BOX_TEXT}`,
  ],
  [
    69,
    "19 000000",
    "[69:FileAttributes] AS3: true, HasMetadata: true, UseDirectBlit: false, UseGPU: false, UseNetwork: true",
  ],
  [77, "3c6100", "[77:Metadata]  <a"],
  [
    41,
    "03000000 06000000 0400 05000000 01000000 00000000 00000000",
    `[41:ProductInfo] ProductID: 3, Edition: 6, Version: 4.0 r4294967301, CompileDate: ${new Date(0)}`,
  ],
  [
    63,
    "000102030405060708090a0b0c0d0e0f",
    "[63:DebugID] UUID: 00010203-0405-0607-0809-0a0b0c0d0e0f",
  ],
  [63, "", "[63:DebugID] UUID: (invalid length: 0)"],
  [24, "2400", "[24:Protect] "],
  [58, "", "[58:EnableDebugger] "],
  [64, "db1a 2400", "[64:EnableDebugger2] Password: null, Reserved: 0x1adb"],
  [93, "0000 01", "[93:EnableTelemetry] "],
  [65, "e803 0f00", "[65:ScriptLimits] MaxRecursionDepth: 1000, ScriptTimeoutSeconds: 15"],
];

/** Shapes and fonts. */
const CANNOT_BE_CLONED = new Set([2, 83, 46, 10, 48, 75]);

// The title takes the type and the bytes from the first two columns. A row without the fourth
// column leaves `isLong` undefined, which lets the length decide on the header.
test.each(records)("record %i, %s, is read, listed, written and copied", (...row) => {
  const [type, content, text, isLong] = row;
  const bytes = record(type, bytesOf(content), isLong);
  const tag = read(bytes);
  // Comes before the listing, so that parts whose reading was put off are also tried in the state
  // in which they were left by `parse`.
  expect(written(tag)).toEqual(bytes);
  expect(tag.toString()).toBe(text);
  // The listing has read what was left for later.
  expect(written(tag)).toEqual(bytes);
  // Only definitions go on to be copied. For the types in `CANNOT_BE_CLONED` the error itself is
  // expected, so a type must leave that set once its `clone` works, or its rows fail.
  if (!is(tag, IDefinitionTag)) return;
  if (CANNOT_BE_CLONED.has(type)) expect(() => tag.clone()).toThrow("Not implemented yet.");
  else expect(written(tag.clone())).toEqual(bytes);
});

// Each byte of a content is in turn set to 255, set to 0, and cut off with all that follow it. A
// content of 5 bytes is therefore read 15 times.
test("damaged records end soon, with an error or without", () => {
  for (const [type, content, , isLong] of records) {
    const bytes = record(type, bytesOf(content), isLong);
    // Skips the header, which stays whole: the type is still the right one, and a record that was
    // cut short claims more bytes than there are.
    const start = bytes.length - bytesOf(content).length;
    for (let at = start; at < bytes.length; at++) {
      // Each damaged record is a copy, so the next one starts from whole bytes again. The cut
      // record is wrapped in an array because `concat` would otherwise add its bytes one by one.
      for (const damaged of [0xff, 0]
        .map((byte) => Object.assign([...bytes], { [at]: byte }))
        .concat([bytes.slice(0, at)])) {
        // Success needs no `expect`, as both outcomes are allowed. What must not happen is a loop
        // that follows a damaged count without end, since this test would then not finish.
        try {
          // The listing belongs to the trial, because it reads parts that `parse` has left for
          // later.
          parse(damaged).tag.toString();
        } catch (error) {
          // Classes derived from it, such as `RangeError`, pass as well; anything else that is
          // thrown fails the test.
          expect(error).toBeInstanceOf(globalThis.Error);
        }
      }
    }
  }
});

// The header gives a length of 0, so the fields are read from the 20 zeros behind the record. The
// position is then past the record's end, and the count of bytes left for data falls below 0: to
// -2 after a first field of two bytes.
test.each([14, 20, 61, 64])("record %i, shorter than its fields, is read without bytes", (type) => {
  const next = Array.from({ length: 20 }, () => 0);
  expect(() => parse([...record(type, []), ...next]).tag.toString()).not.toThrow();
});
