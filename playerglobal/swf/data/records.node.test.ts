/*
 * Checks the SWF records against hand-made bytes. Rows of hexadecimal text go through dataOf and a
 * reader, then back through publish, and hexOf compares the result with the input. Further tests
 * cover refused values, text records that build on each other, morphing, skipping and the making
 * of public filters. The last one installs a factory in the shared decoders object and must set it
 * back to null, as the filter rows expect none.
 */
import { expect, test, vi } from "vitest";
import type { BitmapFilter } from "../../filters/BitmapFilter";
import { decoders } from "../decoders";
import { SWFData } from "../SWFData";
import { SWFGradient } from "./SWFGradient";
import { SWFGradientRecord } from "./SWFGradientRecord";
import { SWFShapeRecordStraightEdge } from "./SWFShapeRecordStraightEdge";
import type { SWFTextRecord } from "./SWFTextRecord";

/**
 * Parameters typed never let records with differing publish signatures, with or without a level,
 * share one table; the price is the cast where publish is called.
 */
type Publishable = { publish(data: SWFData, ...rest: never[]): void };

function dataOf(hex: string): SWFData {
  // Pairs of lowercase digits are taken wherever they stand, so spaces and line breaks between
  // bytes don't matter. Uppercase letters wouldn't match and would be lost without an error.
  const bytes = Uint8Array.from(hex.match(/[0-9a-f]{2}/g) ?? [], (byte) =>
    Number.parseInt(byte, 16),
  );
  return new SWFData().__fromArrayBuffer(bytes.buffer);
}

function hexOf(data: SWFData): string {
  return Array.from(data.__bytes(), (byte) => byte.toString(16).padStart(2, "0")).join(" ");
}

/** Bits, most significant first, as hexadecimal bytes. */
function bits(text: string): string {
  const digits = text.replaceAll(/\s/g, "");
  // Fills the last byte with zeros: the 17 digits of MOVED become 24, which gives 0a ad 80.
  const bytes = digits.padEnd(Math.ceil(digits.length / 8) * 8, "0").match(/.{8}/g)!;
  return bytes.map((byte) => Number.parseInt(byte, 2).toString(16).padStart(2, "0")).join(" ");
}

// A scale of 1 and 0.5 needs 18 bits, signed; the translation is (10, −5) twips.
const SCALED = bits(`1 10010 010000000000000000 001000000000000000 0 00101 01010 11011`);
/**
 * No scale and no rotation, then a width of five bits and the values 10 and −5.
 */
const MOVED = bits("0 0 00101 01010 11011");
const GRADIENT_RGB = "02 00 ff 00 00 ff 00 00 ff";
/**
 * In order: start cap 0, join 2 for a miter, a fill, horizontal scaling kept, vertical scaling
 * off, no pixel hinting, five spare bits, noClose, end cap 1. The bytes are 2a 05.
 */
const FLAGS_MITER_FILL = bits("00 10 1 0 1 0 00000 1 01");

type Reader = (data: SWFData, level: number) => Publishable;

/** [name, bytes, level, reader, what the record holds]; each is written back to the same bytes. */
const records: [string, string, number, Reader, object][] = [
  [
    "RECT",
    bits("01111 000000000000000 010101011111000 000000000000000 001111101000000"),
    1,
    (data) => data.readRECT(),
    { xmax: 11000, ymax: 8000, x: 0, y: 0, width: 550, height: 400 },
  ],
  [
    "CXFORM",
    bits("1 1 1010 1100000000 0100000000 0000000000 0011111111 1111111111 0000000000"),
    1,
    (data) => data.readCXFORM(),
    { redMultiplier: -1, greenMultiplier: 1, blueMultiplier: 0, redOffset: 255, greenOffset: -1 },
  ],
  ["CXFORM, empty", "00", 1, (data) => data.readCXFORM(), { isIdentical: true }],
  [
    "CXFORMWITHALPHA",
    bits("0 1 1010 0100000000 0100000000 0100000000 0010000000"),
    1,
    (data) => data.readCXFORMWITHALPHA(),
    { alphaMultiplier: 0.5, isIdentical: false },
  ],
  ["CXFORMWITHALPHA, empty", "04", 1, (data) => data.readCXFORMWITHALPHA(), { isIdentical: true }],
  ["SYMBOL", "07 00 61 2e 62 00", 1, (data) => data.readSYMBOL(), { tagId: 7, name: "a.b" }],
  [
    "solid fill, level 2",
    "00 12 34 56",
    2,
    (data, level) => data.readFILLSTYLE(level),
    { rgb: 0xff123456 },
  ],
  [
    "solid fill, level 3",
    "00 12 34 56 78",
    3,
    (data, level) => data.readFILLSTYLE(level),
    { rgb: 0x78123456 },
  ],
  [
    "gradient fill, level 2",
    `10 ${SCALED} ${GRADIENT_RGB}`,
    2,
    (data, level) => data.readFILLSTYLE(level),
    { gradientMatrix: { a: 1, d: 0.5, tx: 0.5, ty: -0.25 }, gradient: { records: { length: 2 } } },
  ],
  [
    "focal gradient fill, level 4",
    `13 ${MOVED} 51 80 01 02 03 04 80 ff`,
    4,
    (data, level) => data.readFILLSTYLE(level),
    { gradient: { spreadMode: 1, interpolationMode: 1, focalPoint: -0.5 } },
  ],
  [
    "bitmap fill",
    `41 05 00 ${SCALED}`,
    1,
    (data, level) => data.readFILLSTYLE(level),
    { bitmapId: 5, bitmapMatrix: { a: 0.05, d: 0.025, tx: 0.5 } },
  ],
  [
    "line, level 3",
    "28 00 01 02 03 04",
    3,
    (data, level) => data.readLINESTYLE(level),
    { width: 40 },
  ],
  [
    "line 2 with a miter and a fill",
    `28 00 ${FLAGS_MITER_FILL} 80 02 00 01 02 03 04`,
    4,
    (data, level) => data.readLINESTYLE2(level),
    { noHScaleFlag: false, noVScaleFlag: true, noClose: true, endCapsStyle: 1, color: 0 },
  ],
  [
    "line 2 with a bevel and a colour",
    "28 00 10 00 01 02 03 04",
    4,
    (data, level) => data.readLINESTYLE2(level),
    { miterLimitFactor: 3, color: 0x04010203, fillType: null },
  ],
  [
    "morph gradient fill",
    `13 ${MOVED} ${SCALED} 01 00 01 02 03 04 ff 05 06 07 08 80 00 80 ff`,
    2,
    (data, level) => data.readMORPHFILLSTYLE(level),
    { gradient: { startFocalPoint: 0.5, endFocalPoint: -0.5 } },
  ],
  [
    "morph line 2 with a fill",
    "14 00 28 00 08 00 00 01 02 03 04 05 06 07 08",
    2,
    (data, level) => data.readMORPHLINESTYLE2(level),
    { startWidth: 20, fillType: { startColor: 0x04010203, endColor: 0x08050607 } },
  ],
  [
    "button record, level 1, whose filter flag means nothing",
    `11 05 00 01 00 ${MOVED}`,
    1,
    (data, level) => data.readBUTTONRECORD(level)!,
    { characterId: 5, placeDepth: 1, colorTransform: null, filterList: null },
  ],
  [
    "sound info",
    "2b 01 00 00 00 02 00 00 00 01 10 00 00 00 00 80 00 40",
    1,
    (data) => data.readSOUNDINFO(),
    { syncStop: true, outPoint: 2, envelopeRecords: [{ pos44: 16, leftLevel: 32768 }] },
  ],
  ["sound info, loops only", "04 03 00", 1, (data) => data.readSOUNDINFO(), { loopCount: 3 }],
  [
    "zones",
    "02 00 3c 00 40 00 c1 00 00 03",
    1,
    (data) => data.readZONERECORD(),
    { maskX: true, maskY: true, zoneData: [{ alignmentCoordinate: 1, range: 2 }, { range: 0 }] },
  ],
  [
    "shape with a curve, level 2",
    `01 00 01 02 03 01 14 00 04 05 06 ${bits(`
      0001 0001
      0 01101 01000 01010100 11111011 1 1
      1 0 0001 010 000 001 111
      1 1 0011 1 01010 10110
      1 1 0000 0 1 10
      1 1 0000 0 0 01
      000000`)}`,
    2,
    (data, level) => data.readSHAPEWITHSTYLE(level),
    {
      records: [
        { moveDeltaX: 84, moveDeltaY: -5, fillStyle1: 1, lineStyle: 1 },
        { controlDeltaX: 2, controlDeltaY: 0, anchorDeltaX: 1, anchorDeltaY: -1 },
        { generalLineFlag: true, deltaX: 10, deltaY: -10 },
        { vertLineFlag: true, deltaX: 0, deltaY: -2 },
        { vertLineFlag: false, deltaX: 1, deltaY: 0 },
        { type: 1 },
      ],
    },
  ],
  [
    "shape with new styles, whose indexes are wider behind them",
    `01 00 01 02 03 00 ${bits("0001 0000 0 10010 1")} 02 00 01 02 03 00 04 05 06 00 ${bits(
      "0010 0000 0 00010 10 000000",
    )}`,
    1,
    (data, level) => data.readSHAPEWITHSTYLE(level),
    { records: [{ fillStyle0: 1, numFillBits: 2 }, { fillStyle0: 2 }, { type: 1 }] },
  ],
];

test.each(records)("%s", (_, hex, level, read, content) => {
  const data = dataOf(hex);
  const record = read(data, level);
  // Nothing may be left over; a reader that stops early could still have every listed field right.
  expect(data.bytesAvailable).toBe(0);
  // Compares only the fields the row lists; the bytes written below cover the rest.
  expect(record).toMatchObject(content);
  const copy = new SWFData();
  // The level must be the one used for reading, since it changes the layout: a solid fill has
  // three colour bytes at level 2 and four at level 3.
  record.publish(copy, ...([level] as never[]));
  expect(hexOf(copy)).toBe(hexOf(dataOf(hex)));
});

/** [flag byte or body, fields, text]; the arguments of the public filters are checked beside them. */
const FIXED_ONES = "00 00 01 00 00 00 01 00";
/**
 * Both blurs are 1, the angle 0.5 (00 80 00 00), the distance 2 and the strength 1. The flags byte
 * is left to each row.
 */
const SLANT = `${FIXED_ONES} 00 80 00 00 00 00 02 00 00 01`;
// A row begins with the filter id and, except for the colour matrix, ends with the byte for flags
// or passes. So e3 on the drop shadow is inner, knockout, composite source and 3 passes, and 9f on
// the bevel is inner, onTop and 15 passes.
test.each([
  ["drop shadow", `00 01 02 03 04 ${SLANT} e3`, { knockout: true, hideObject: false, passes: 3 }],
  ["drop shadow that hides", `00 01 02 03 04 ${SLANT} 01`, { hideObject: true, angle: 0.5 }],
  ["blur", `01 ${FIXED_ONES} f8`, { blurX: 1, passes: 31 }],
  ["glow", `02 01 02 03 04 ${FIXED_ONES} 00 02 21`, { glowColor: 0x04010203, strength: 2 }],
  [
    "bevel",
    `03 01 02 03 04 05 06 07 08 ${SLANT} 9f`,
    { highlightColor: 0x04010203, onTop: true, innerShadow: true, passes: 15 },
  ],
  ["gradient glow", `04 01 01 02 03 04 80 ${SLANT} 21`, { gradientRatios: [128], distance: 2 }],
  ["gradient bevel, empty", `07 00 ${SLANT} 21`, { filterName: "GradientBevelFilter" }],
  [
    "convolution",
    "05 02 01 00 00 80 3f 00 00 00 00 00 00 80 3f 00 00 00 40 01 02 03 04 02",
    { matrix: [1, 2], clamp: true, preserveAlpha: false },
  ],
  ["colour matrix", `06 ${"00 00 80 3f ".repeat(20)}`, { colorMatrix: Array(20).fill(1) }],
])("filter: %s", (_, hex, content) => {
  const data = dataOf(hex);
  const filter = data.readFILTER();
  expect(data.bytesAvailable).toBe(0);
  expect(filter).toMatchObject({ ...content, filter: null });
  // The clone is written too, which shows that it carries each field that reaches the bytes.
  for (const record of [filter, filter.clone()]) {
    const copy = new SWFData();
    copy.writeFILTER(record);
    expect(hexOf(copy)).toBe(hexOf(dataOf(hex)));
  }
});

test("an unknown filter is an error that names it", () => {
  // Ids end at 7, so 8 is the first one unknown. The message gives it in decimal, while the one
  // for fill styles is in hexadecimal.
  expect(() => dataOf("08 00").readFILTER()).toThrow("Unknown filter ID: 8");
  expect(() => dataOf("11 00").readFILLSTYLE()).toThrow("Unknown fill style type: 0x11");
});

test("what the format has no room for is refused", () => {
  const gradient = new SWFGradient();
  gradient.records = Array.from({ length: 16 }, () => new SWFGradientRecord());
  // An edge stores its bit width less two in four bits. 65536 needs 18 signed bits, which makes
  // 16, one too many; −65536 fits in 17, which makes 15.
  const edge = Object.assign(new SWFShapeRecordStraightEdge(), { deltaX: 65536 });
  const data = new SWFData();
  expect(() => data.writeGRADIENT(gradient)).toThrow("4 bits for a count of 16");
  expect(() => data.writeSTRAIGHTEDGERECORD(edge)).toThrow("4 bits for a count of 16");
  edge.deltaX = -65536;
  expect(() => data.writeSTRAIGHTEDGERECORD(edge)).not.toThrow();
});

test("a button record of level 2 brings colours, filters and a blend mode", () => {
  // 0x31 announces a blend mode, filters and the up state. After the matrix come an empty colour
  // transform (04), a list of one filter, a blur with 08 for one pass, and the blend mode 3.
  const hex = `31 05 00 01 00 ${MOVED} 04 01 01 ${FIXED_ONES} 08 03`;
  const record = dataOf(hex).readBUTTONRECORD(2)!;
  expect(record).toMatchObject({ blendMode: 3, filterList: [{ passes: 1 }] });
  expect(record.toString()).toMatch(/^Depth: 1, CharacterID: 5, States: up, BlendMode: multiply\n/);
  const copy = new SWFData();
  copy.writeBUTTONRECORD(record.clone(), 2);
  expect(hexOf(copy)).toBe(hexOf(dataOf(hex)));
  expect(dataOf("00").readBUTTONRECORD()).toBeNull();
});

test("text records leave out what is as before", () => {
  // 0x8d announces a font, a colour and an x offset: font 2, 01 02 03, and e2 ff for −30 twips, or
  // −1.5. The height of 250 twips is read as 12. One glyph follows, index 5 in three bits and an
  // advance of 250 twips, or 12.5, in nine.
  const first = `8d 02 00 01 02 03 e2 ff fa 00 01 ${bits("101 011111010")}`;
  const data = dataOf(`${first} 80 00 00`);
  const texts: SWFTextRecord[] = [];
  for (let last: SWFTextRecord | null = null; ; ) {
    // Each record needs the one before it, from which it takes the values it leaves out; the zero
    // byte ends the run with null.
    last = data.readTEXTRECORD(3, 9, last);
    if (last === null) break;
    texts.push(last);
  }
  const [one, two] = texts;
  expect(one).toMatchObject({ fontId: 2, textColor: 0xff010203, xOffset: -1.5, textHeight: 12 });
  expect(one.glyphEntries).toMatchObject([{ index: 5, advance: 12.5 }]);
  expect(two).toMatchObject({ fontId: 2, xOffset: -1.5, textHeight: 12, glyphEntries: [] });
  // Only x now differs from the first record, so the flags are 81 and 1 pixel becomes 20 twips, 14
  // 00. The last byte counts no glyphs.
  two.xOffset = 1;
  const copy = new SWFData();
  copy.writeTEXTRECORD(two, 3, 9, one);
  expect(hexOf(copy)).toBe("81 14 00 00");
});

test("morphs cut their values towards zero", () => {
  const fill = dataOf("00 00 01 00 ff 00 21 ff ff").readMORPHFILLSTYLE();
  expect(fill.getMorphedFillStyle(0).rgb).toBe(0xff000100);
  // Green ends at 0x21, yet ratio 1 gives 0x20: the cut also applies at the end.
  expect(fill.getMorphedFillStyle(1).rgb).toBe(0xff0020ff);
  const line = dataOf("14 00 28 00 00 00 00 ff ff ff ff ff").readMORPHLINESTYLE();
  // The width 20 + 20 × 0.51 is 30.2, cut to 30, and a channel is 255 × 0.51 = 130.05, cut to 130
  // or 0x82.
  expect(line.getMorphedLineStyle(0.51)).toMatchObject({ width: 30, color: 0xff828282 });
  const bitmap = dataOf(`40 01 00 ${SCALED} ${SCALED}`).readMORPHFILLSTYLE();
  expect(bitmap.getMorphedFillStyle(0.5).bitmapMatrix).toMatchObject({ a: 0.05, tx: 0.5 });
});

test("skipping a record ends where reading it does", () => {
  // Rows are chosen by name, so renaming one can drop it from this test without a failure. The
  // anchor at the start leaves the morph fills out.
  const fills = records.filter(([name]) =>
    /^(solid|gradient|focal gradient|bitmap) fill/.test(name),
  );
  for (const [name, hex, level] of fills) {
    // 0x99 is a marker behind the record: reading it next proves that the skip took exactly the
    // record's length.
    const data = dataOf(`${hex} 99`);
    data.skipFILLSTYLE(level);
    expect(data.readUI8(), name).toBe(0x99);
  }
  for (const [name, hex] of records.filter(([name]) => name.startsWith("line 2"))) {
    const data = dataOf(`${hex} 99`);
    data.skipLINESTYLE2(4);
    expect(data.readUI8(), name).toBe(0x99);
  }
});

test("filters come with their public filter, angles in degrees; a missing one is told once", () => {
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const made: unknown[][] = [];
  // Answers itself to clone, so the filter of a cloned record can be recognised by identity.
  const filter = { __setFixedHash: () => filter, clone: () => filter };
  decoders.filter = (name, args) => {
    made.push([name, ...args]);
    // Null plays the class that doesn't exist, which must be logged and not thrown.
    return name === "BlurFilter" ? null : (filter as unknown as BitmapFilter);
  };
  // The angle 10 c9 00 00 is 0xc910 / 65536, about 0.7854 radians or 45 degrees.
  const quarter = `${FIXED_ONES} 10 c9 00 00 00 00 02 00 00 01`;
  const bevel = dataOf(`07 01 01 02 03 ff 80 ${quarter} 81`).readFILTER();
  const blur = `01 ${FIXED_ONES} 08`;
  dataOf(blur).readFILTER();
  expect(dataOf(blur).readFILTER().filter).toBeNull();
  // With the factory gone, the clone's filter can only come from the record being cloned.
  decoders.filter = null;
  expect(bevel.clone().filter).toBe(filter);
  const [name, distance, angle, ...rest] = made[0];
  expect([name, distance]).toEqual(["GradientBevelFilter", 2]);
  expect(angle).toBeCloseTo(45, 2);
  expect(rest).toEqual([[0x010203], [1], [128], 1, 1, 1, 1, "inner", false]);
  expect(log).toHaveBeenCalledTimes(1);
  log.mockRestore();
});
