/*
 * Builds one uncompressed SWF file by hand, with a tag for each entry of a table, and checks that
 * the reader gets from it the values that the table names. Small helpers turn numbers and texts
 * into strings of bits, templates join these into records, and bytesOf makes the bytes at the end.
 * The file is read as the module loads, then published, and the result is read again, so that the
 * tests hold both objects against the same table. Tags and entries are matched by position, so the
 * order of the table is also that of the file.
 */
import { expect, test } from "vitest";
import { SWF } from "./SWF";
import { SWFData } from "./SWFData";
import "./tags/SWFTagFactory";

/*
 * Records of files as the format lays them out, put together without the writer of this folder.
 * Fields are texts of bits; a bar begins a new byte, blanks mean nothing.
 */

const ub = (width: number, value: number) => value.toString(2).padStart(width, "0");
/**
 * Two's complement: a negative value gets 2 ** width added, so -2 in two bits becomes 2, or "10".
 * The value must fit: 31 is the largest for six bits, and 40 would give 101000, which reads as
 * -24. A value with more digits than its width is not cut and would move the fields behind it.
 */
const sb = (width: number, value: number) => ub(width, value < 0 ? value + 2 ** width : value);
/**
 * The mask keeps the low eight bits, so shifted and negative numbers may be passed: -1 becomes
 * 255. Each byte brings its own bar and so begins on a byte border.
 */
const ui8 = (...values: number[]) => values.map((value) => `|${ub(8, value & 255)}`).join("");
/**
 * Low byte first. The shift keeps the sign, so -30 comes out as the bytes 226 and 255, its two's
 * complement in 16 bits.
 */
const ui16 = (value: number) => ui8(value, value >> 8);
const ui32 = (value: number) => ui8(value, value >> 8, value >> 16, value >> 24);
/**
 * Half of the 32 bits are behind the point: 0.5 becomes 32768, and -8 becomes the bytes 0, 0, 248,
 * 255.
 */
const fixed = (value: number) => ui32(value * 65536);
/**
 * Eight bits are behind the point: 1.5 is 384, written as 128 and 1; -0.75 is -192, written as 64
 * and 255.
 */
const fixed8 = (value: number) => ui16(value * 256);
/**
 * The typed array lays the number out in the byte order of the machine, which agrees with the
 * other helpers on a little-endian one.
 */
const float = (value: number) => ui8(...new Uint8Array(Float32Array.of(value).buffer));
/**
 * UTF-8 with a zero byte as its end. A letter outside ASCII takes more than one byte, so "œuf"
 * comes to five with the zero.
 */
const string = (value: string) => ui8(...Buffer.from(`${value}\0`));
/**
 * The type stands above the six bits of a short length: type 43 with 2 bytes gives 43 * 64 + 2 =
 * 2754. The value 63 in those bits announces a 32-bit length behind, so a record of exactly 63
 * bytes needs the long form too.
 */
const header = (type: number, length: number) =>
  length < 63 ? ui16((type << 6) | length) : ui16((type << 6) | 63) + ui32(length);

/** In wider fields than needed, as some tools write them. */
const rect = (xmin: number, xmax: number, ymin: number, ymax: number) =>
  `|10001 ${sb(17, xmin)} ${sb(17, xmax)} ${sb(17, ymin)} ${sb(17, ymax)}`;
/**
 * The two zeros say that neither scale nor rotation follows, and 01100 gives both distances 12
 * bits. They count twips, 20 to a pixel, so a move by 20 and 40 is read as tx 1 and ty 2.
 */
const moved = (x: number, y: number) => `|0 0 01100 ${sb(12, x)} ${sb(12, y)}`;

const BOX = rect(-20, 400, 0, 300);
/**
 * The four edges stay in twips, while the rest is in pixels: -20 / 20 = -1, (400 + 20) / 20 = 21
 * and 300 / 20 = 15.
 */
const box = { xmin: -20, xmax: 400, ymin: 0, ymax: 300, x: -1, y: 0, width: 21, height: 15 };

/**
 * Each pair has its own width in five bits in front. Scale and rotation have 16 bits behind the
 * point: 0x20000 is 2 and needs 19 bits with its sign, 0x4000 is 0.25. The last pair, 30 and -10,
 * counts twips. All this makes 103 bits, so what follows begins after 13 bytes.
 */
const MATRIX = `
  |1 10011 ${sb(19, 0x20000)} ${sb(19, 0x8000)}
   1 10010 ${sb(18, 0x4000)} ${sb(18, -0x10000)}
   00110 ${sb(6, 30)} ${sb(6, -10)}`;
/**
 * The fields come in the order a, d, b, c, so the first pair lands in a and d. A bitmap fill is
 * expected with these four divided by 20, as 2 / 20 = 0.1 in DefineShape3, while tx stays 1.5.
 */
const matrix = { a: 2, b: 0.25, c: -1, d: 0.5, tx: 1.5, ty: -0.5 };

/**
 * The first flag announces offsets and the second multipliers, yet the multipliers come first in
 * the fields. The width 1010 is ten bits, enough for 256 with a sign.
 */
const COLORS = `
  |1 1 1010 ${sb(10, 256)} ${sb(10, 128)} ${sb(10, 0)} ${sb(10, 64)}
   ${sb(10, 16)} ${sb(10, 0)} ${sb(10, -16)} ${sb(10, 8)}`;
/**
 * Multipliers count in parts of 256: 128 / 256 = 0.5 and 64 / 256 = 0.25. Offsets are taken as
 * they are.
 */
const colors = {
  ...{ redMultiplier: 1, greenMultiplier: 0.5, blueMultiplier: 0, alphaMultiplier: 0.25 },
  ...{ redOffset: 16, greenOffset: 0, blueOffset: -16, alphaOffset: 8 },
};
/**
 * A whole fill style: type 0, a solid colour, then red, green and blue. It has no alpha, so the
 * reader is expected to answer 0xffff0000. DefineShape3 and later records need a fourth byte and
 * spell their fills out.
 */
const RED = ui8(0, 255, 0, 0);

/** A move and each kind of edge; fill indexes have two bits, line indexes one. */
const EDGES = `
  0 01101 00110 ${sb(6, 20)} ${sb(6, -20)} 10 1
  1 1 0101 1 ${sb(7, 40)} ${sb(7, -40)}
  1 1 0000 0 1 ${sb(2, -2)}
  1 1 0100 0 0 ${sb(6, 31)}
  1 0 0011 ${sb(5, 1)} ${sb(5, -2)} ${sb(5, 15)} ${sb(5, -16)}
  0 00000`;
/**
 * The width of an edge is stored less two: 0101 stands for seven bits. A line that is not general
 * stores one distance and a flag for its direction, and the other distance is expected to be 0. In
 * the curve, 15 and -16 are the ends of the range of five bits.
 */
const edges = [
  { type: 2, moveDeltaX: 20, moveDeltaY: -20, fillStyle0: 0, fillStyle1: 2, lineStyle: 1 },
  { deltaX: 40, deltaY: -40, generalLineFlag: true },
  { deltaX: 0, deltaY: -2, vertLineFlag: true },
  { deltaX: 31, deltaY: 0, vertLineFlag: false },
  { controlDeltaX: 1, controlDeltaY: -2, anchorDeltaX: 15, anchorDeltaY: -16 },
  { type: 1 },
];
/** A line of one twip. */
const GLYPH = "|0001 0000  0 00100 1  1 1 0000 0 0 01  0 00000";

/**
 * These 18 bytes stand in four of the eight filters. The byte of flags behind them is not part of
 * this text, since its layout differs between the filters.
 */
const SLANT = fixed(4) + fixed(2) + fixed(0.5) + fixed(-8) + fixed8(1.5);
const slant = { blurX: 4, blurY: 2, angle: 0.5, distance: -8, strength: 1.5 };
/** One of each kind. */
const FILTERS = `
  ${ui8(0)} ${ui8(1, 2, 3, 4)} ${SLANT} |101 00011
  ${ui8(1)} ${fixed(4)} ${fixed(2)} |00011 000
  ${ui8(2)} ${ui8(1, 2, 3, 4)} ${fixed(4)} ${fixed(2)} ${fixed8(1.5)} |010 00010
  ${ui8(3)} ${ui8(1, 2, 3, 4)} ${ui8(5, 6, 7, 8)} ${SLANT} |0011 1111
  ${ui8(4)} ${ui8(2)} ${ui8(1, 2, 3, 4)} ${ui8(5, 6, 7, 8)} ${ui8(0, 255)} ${SLANT} |0010 0001
  ${ui8(5)} ${ui8(1, 2)} ${float(2)} ${float(0.5)} ${float(3)} ${float(-3)} ${ui8(1, 2, 3, 4)} |000000 01
  ${ui8(6)} ${Array.from({ length: 20 }, (_, i) => float(i)).join("")}
  ${ui8(7)} ${ui8(1)} ${ui8(1, 2, 3, 4)} ${ui8(128)} ${SLANT} |1000 0001`;
/**
 * Colours are stored as red, green, blue, alpha and expected as one number with alpha on top: 1,
 * 2, 3, 4 make 0x04010203. The passes share a byte with flags: they take the low five bits in the
 * first filter, the high five in the second, and the low four where there is an onTop flag, so
 * 0011 1111 means onTop and 15 passes. The filter with a divisor has 1 * 2 = 2 matrix values.
 */
const filters = [
  { ...slant, dropShadowColor: 0x04010203, innerShadow: true, knockout: false, passes: 3 },
  { blurX: 4, blurY: 2, passes: 3 },
  { glowColor: 0x04010203, strength: 1.5, innerGlow: false, knockout: true, passes: 2 },
  { ...slant, highlightColor: 0x04010203, shadowColor: 0x08050607, onTop: true, passes: 15 },
  { ...slant, gradientColors: [0x04010203, 0x08050607], gradientRatios: [0, 255], passes: 1 },
  { matrixX: 1, matrixY: 2, divisor: 2, bias: 0.5, matrix: [3, -3], preserveAlpha: true },
  { colorMatrix: Array.from({ length: 20 }, (_, i) => i) },
  { ...slant, gradientColors: [0x04010203], gradientRatios: [128], innerShadow: true },
];

/** What a record holds is the same for the tag that is read and for the copy that it writes. */
const records: [name: string, type: number, content: string, tag: object][] = [
  [
    "DefineShape",
    2,
    `${ui16(1)} ${BOX}
     ${ui8(2)} ${ui8(0x10)} ${MATRIX} ${ui8(0x42, 0, 1, 2, 3, 255, 4, 5, 6)} ${RED}
     ${ui8(1)} ${ui16(30)} ${ui8(7, 8, 9)}
     |0010 0001 ${EDGES}`,
    {
      shapeBounds: box,
      shapes: {
        fillStyles: [
          {
            gradientMatrix: matrix,
            gradient: {
              spreadMode: 1,
              interpolationMode: 0,
              records: [
                { ratio: 0, color: 0xff010203 },
                { ratio: 255, color: 0xff040506 },
              ],
            },
          },
          { rgb: 0xffff0000 },
        ],
        lineStyles: [{ width: 30, color: 0xff070809 }],
        records: edges,
      },
    },
  ],
  [
    "DefineShape2, with more styles than a byte counts, and new ones on the way",
    22,
    `${ui16(2)} ${BOX}
     ${ui8(255)} ${ui16(300)} ${RED.repeat(300)} ${ui8(0)}
     |1001 0000
      0 00100 ${ub(9, 300)}
      0 10100 ${ub(9, 1)} ${ui8(2)} ${RED.repeat(2)} ${ui8(1)} ${ui16(40)} ${ui8(1, 2, 3)}
     |0010 0001
      0 01100 10 1
      0 00000`,
    {
      shapes: {
        fillStyles: { length: 300 },
        records: [
          { fillStyle1: 300 },
          { fillStyle1: 1, fillStyles: { length: 2 }, lineStyles: [{ width: 40 }] },
          { fillStyle1: 2, lineStyle: 1 },
          { type: 1 },
        ],
      },
    },
  ],
  [
    "DefineShape3",
    32,
    `${ui16(3)} ${BOX}
     ${ui8(2)} ${ui8(0x43)} ${ui16(77)} ${MATRIX} ${ui8(0, 1, 2, 3, 4)}
     ${ui8(1)} ${ui16(20)} ${ui8(5, 6, 7, 8)}
     |0010 0001 ${EDGES}`,
    {
      shapes: {
        fillStyles: [
          { bitmapId: 77, bitmapMatrix: { a: 0.1, b: 0.0125, c: -0.05, d: 0.025, tx: 1.5 } },
          { rgb: 0x04010203 },
        ],
        lineStyles: [{ color: 0x08050607 }],
        records: edges,
      },
    },
  ],
  [
    "DefineShape4",
    83,
    `${ui16(4)} ${BOX} ${rect(0, 380, 10, 290)} ${ui8(0x85)}
     ${ui8(2)} ${ui8(0x13)} ${MATRIX} ${ui8(0x91, 9, 1, 2, 3, 4)} ${fixed8(-0.75)} ${ui8(0, 1, 2, 3, 4)}
     ${ui8(2)} ${ui16(60)} |10 10 1 1 0 1 00000 1 01 ${fixed8(2.5)} ${ui8(0, 1, 2, 3, 4)}
     ${ui16(20)} |00 01 0 0 1 0 00000 0 10 ${ui8(5, 6, 7, 8)}
     |0010 0001 ${EDGES}`,
    {
      edgeBounds: { xmax: 380, ymin: 10 },
      flags: 0x85,
      shapes: {
        fillStyles: [
          { gradient: { spreadMode: 2, interpolationMode: 1, focalPoint: -0.75 } },
          { rgb: 0x04010203 },
        ],
        lineStyles: [
          {
            ...{ width: 60, startCapsStyle: 2, jointStyle: 2, endCapsStyle: 1 },
            ...{ noHScaleFlag: true, noVScaleFlag: false, pixelHintingFlag: true, noClose: true },
            ...{ miterLimitFactor: 2.5, color: 0, fillType: { rgb: 0x04010203 } },
          },
          { width: 20, jointStyle: 1, noVScaleFlag: true, endCapsStyle: 2, color: 0x08050607 },
        ],
        records: edges,
      },
    },
  ],
  [
    "DefineMorphShape2",
    84,
    `${ui16(5)} ${BOX} ${rect(0, 800, 0, 600)} ${BOX} ${BOX} ${ui8(1)} ${ui32(52)}
     ${ui8(1)} ${ui8(0x12)} ${moved(20, 40)} ${MATRIX} ${ui8(1)} ${ui8(0, 1, 2, 3, 4, 255, 5, 6, 7, 8)}
     ${ui8(1)} ${ui16(20)} ${ui16(40)} |00 00 0 0 0 0 00000 0 00 ${ui8(1, 2, 3, 4, 5, 6, 7, 8)}
     |0001 0001 0 01101 00000 1 1  11 0100 0 0 ${sb(6, 20)}  0 00000
     |0000 0000 11 0101 0 1 ${sb(7, 40)}  0 00000`,
    {
      endBounds: { xmax: 800 },
      _morphFillStyles: [
        {
          startGradientMatrix: { tx: 1, ty: 2 },
          endGradientMatrix: matrix,
          gradient: { records: [{ startColor: 0x04010203, endRatio: 255, endColor: 0x08050607 }] },
        },
      ],
      _morphLineStyles: [{ startWidth: 20, endWidth: 40, endColor: 0x08050607 }],
      startEdges: { records: [{ fillStyle1: 1, lineStyle: 1 }, { deltaX: 20 }, { type: 1 }] },
      endEdges: { records: [{ deltaY: 40 }, { type: 1 }] },
    },
  ],
  ["DefineBits", 6, `${ui16(6)} ${ui8(0xff, 0xd8, 1)}`, { bitmapData: { length: 3 } }],
  [
    "DefineBitsJPEG2",
    21,
    `${ui16(7)} ${ui8(0x89, 0x50, 0x4e, 0x47, 13, 10, 26, 10)}`,
    { bitmapData: { length: 8 }, version: 8 },
  ],
  [
    "DefineBitsJPEG3",
    35,
    `${ui16(8)} ${ui32(3)} ${ui8(0xff, 0xd8, 1)} ${ui8(2, 3, 4, 5)}`,
    { bitmapData: { length: 3 }, bitmapAlphaData: { length: 4 }, version: 3 },
  ],
  [
    "DefineBitsJPEG4",
    90,
    `${ui16(9)} ${ui32(3)} ${fixed8(0.5)} ${ui8(0xff, 0xd8, 1)} ${ui8(2)}`,
    { bitmapData: { length: 3 }, bitmapAlphaData: { length: 1 }, deblockParam: 0.5 },
  ],
  [
    "DefineBitsLossless",
    20,
    `${ui16(10)} ${ui8(3)} ${ui16(300)} ${ui16(2)} ${ui8(15)} ${ui8(1, 2, 3)}`,
    {
      ...{ bitmapFormat: 3, bitmapWidth: 300, bitmapHeight: 2, bitmapColorTableSize: 15 },
      zlibBitmapData: { length: 3 },
    },
  ],
  [
    "DefineBitsLossless2",
    36,
    `${ui16(11)} ${ui8(5)} ${ui16(2)} ${ui16(300)} ${ui8(1, 2, 3)}`,
    { bitmapFormat: 5, bitmapWidth: 2, bitmapHeight: 300, zlibBitmapData: { length: 3 } },
  ],
  [
    "DefineSound",
    14,
    `${ui16(12)} |0010 10 1 1 ${ui32(70000)} ${ui8(0, 0, 255, 0xfb)}`,
    {
      ...{ soundFormat: 2, soundRate: 2, soundSize: 1, soundType: 1, soundSampleCount: 70000 },
      soundData: { length: 4 },
    },
  ],
  [
    "DefineFont2",
    48,
    `${ui16(13)} |1 0 0 1 0 0 1 0 ${ui8(1)} ${ui8(2, 65, 98)}
     ${ui16(2)} ${ui16(6)} ${ui16(10)} ${ui16(14)} ${GLYPH} ${GLYPH} ${ui8(65, 66)}
     ${ui16(800)} ${ui16(200)} ${ui16(-30)} ${ui16(500)} ${ui16(-1)} ${BOX} ${BOX}
     ${ui16(1)} ${ui8(65, 66)} ${ui16(-12)}`,
    {
      ...{ fontName: "Ab", ansi: true, italic: true, bold: false, wideCodes: false },
      ...{ codeTable: [65, 66], ascent: 800, descent: 200, leading: -30 },
      ...{ fontAdvanceTable: [500, -1], fontBoundsTable: [box, box] },
      fontKerningTable: [{ code1: 65, code2: 66, adjustment: -12 }],
      glyphShapeTable: [{ records: [{ fillStyle1: 1 }, { deltaX: 1 }, { type: 1 }] }, {}],
    },
  ],
  [
    "DefineFont3, with wide offsets and characters",
    75,
    `${ui16(14)} |1 0 0 0 1 1 0 1 ${ui8(0)} ${ui8(1, 65)}
     ${ui16(1)} ${ui32(8)} ${ui32(12)} ${GLYPH} ${ui16(0x153)}
     ${ui16(1)} ${ui16(2)} ${ui16(3)} ${ui16(4)} ${BOX}
     ${ui16(1)} ${ui16(0x153)} ${ui16(0x152)} ${ui16(5)}`,
    {
      ...{ bold: true, codeTable: [0x153], fontAdvanceTable: [4] },
      fontKerningTable: [{ code1: 0x153, code2: 0x152, adjustment: 5 }],
      glyphShapeTable: [{ records: { length: 3 } }],
    },
  ],
  [
    "DefineText",
    11,
    `${ui16(15)} ${BOX} ${MATRIX} ${ui8(4)} ${ui8(9)}
     |1000 1101 ${ui16(14)} ${ui8(1, 2, 3)} ${ui16(-30)} ${ui16(250)}
     ${ui8(2)} |${ub(4, 9)} ${sb(9, 250)} ${ub(4, 0)} ${sb(9, -20)}
     |1000 0010 ${ui16(40)} ${ui8(1)} |${ub(4, 1)} ${sb(9, 0)}
     ${ui8(0)}`,
    {
      textMatrix: matrix,
      records: [
        {
          ...{ fontId: 14, textColor: 0xff010203, xOffset: -1.5, yOffset: 0, textHeight: 12 },
          glyphEntries: [
            { index: 9, advance: 12.5 },
            { index: 0, advance: -1 },
          ],
        },
        { fontId: 14, xOffset: -1.5, yOffset: 2, textHeight: 12, glyphEntries: [{ index: 1 }] },
      ],
    },
  ],
  [
    "DefineText2, black until a record has a colour",
    33,
    `${ui16(16)} ${BOX} ${moved(0, 0)} ${ui8(1)} ${ui8(0)}
     |1000 1000 ${ui16(14)} ${ui16(240)} ${ui8(1)} |1
     |1000 0100 ${ui8(1, 2, 3, 4)} ${ui8(1)} |0
     ${ui8(0)}`,
    {
      records: [
        { textColor: 0xff000000, glyphEntries: [{ index: 1, advance: 0 }] },
        { textColor: 0x04010203, glyphEntries: [{ index: 0 }] },
      ],
    },
  ],
  [
    "DefineEditText, with all that it can have",
    37,
    `${ui16(17)} ${BOX} ${ui8(255, 255)} ${ui16(14)} ${string("a.Font")} ${ui16(240)}
     ${ui8(1, 2, 3, 4)} ${ui16(99)} ${ui8(2)} ${ui16(20)} ${ui16(40)} ${ui16(-60)} ${ui16(-80)}
     ${string("name")} ${string("œuf")}`,
    {
      ...{ bounds: box, fontId: 14, fontClass: "a.Font", fontHeight: 240, textColor: 0x04010203 },
      ...{ maxLength: 99, align: 2, leftMargin: 20, rightMargin: 40, indent: -60, leading: -80 },
      ...{ variableName: "name", initialText: "œuf" },
    },
  ],
  [
    "DefineButton2",
    34,
    `${ui16(18)} ${ui8(1)} ${ui16(0)}
     |0011 0011 ${ui16(1)} ${ui16(7)} ${MATRIX} ${COLORS} ${ui8(8)} ${FILTERS} ${ui8(3)}
     |0000 1100 ${ui16(2)} ${ui16(300)} ${moved(0, 0)} |0 0 0000
     ${ui8(0)}`,
    {
      trackAsMenu: true,
      characters: [
        {
          ...{ characterId: 1, placeDepth: 7, placeMatrix: matrix, colorTransform: colors },
          ...{ filterList: filters, blendMode: 3 },
        },
        { flags: 12, characterId: 2, placeDepth: 300, filterList: null },
      ],
    },
  ],
  [
    "PlaceObject",
    4,
    `${ui16(1)} ${ui16(5)} ${MATRIX} |0 1 1010 ${sb(10, 256)} ${sb(10, 128)} ${sb(10, -256)}`,
    {
      ...{ characterId: 1, depth: 5, matrix },
      colorTransform: { redMultiplier: 1, greenMultiplier: 0.5, blueMultiplier: -1, redOffset: 0 },
    },
  ],
  [
    "PlaceObject2",
    26,
    `|0111 1111 ${ui16(6)} ${ui16(2)} ${MATRIX} ${COLORS} ${ui16(32768)} ${string("arm")} ${ui16(9)}`,
    {
      ...{ depth: 6, characterId: 2, matrix, colorTransform: colors },
      ...{ ratio: 32768, instanceName: "arm", clipDepth: 9 },
    },
  ],
  [
    "PlaceObject3",
    70,
    `|0111 1111 0110 1111 ${ui16(7)} ${string("a.Leg")}
     ${ui16(3)} ${MATRIX} ${COLORS} ${ui16(1)} ${string("leg")} ${ui16(10)}
     ${ui8(8)} ${FILTERS} ${ui8(14)} ${ui8(1)} ${ui8(1)} ${ui8(1, 2, 3, 4)}`,
    {
      ...{ depth: 7, className: "a.Leg", characterId: 3, matrix, colorTransform: colors },
      ...{ ratio: 1, instanceName: "leg", clipDepth: 10, filterList: filters },
      ...{ blendMode: 14, bitmapCache: 1, visible: 1, bitmapBackgroundColor: 0x04010203 },
    },
  ],
  [
    "DefineSprite",
    39,
    `${ui16(19)} ${ui16(2)}
     ${header(43, 2)} ${string("a")}
     ${header(26, 5)} |0000 0010 ${ui16(1)} ${ui16(1)}
     ${header(1, 0)}
     ${header(28, 2)} ${ui16(1)}
     ${header(1, 0)}
     ${header(0, 0)}`,
    {
      frameCount: 2,
      _tags: [{ frameName: "a" }, { characterId: 1 }, {}, { depth: 1 }, {}, {}],
      _frames: [{ currentFrameLabel: ["a"] }, { currentFrameLabel: null, currentLabel: ["a"] }],
    },
  ],
  [
    "SymbolClass",
    76,
    `${ui16(2)} ${ui16(0)} ${string("Main")} ${ui16(19)} ${string("a.Clip")}`,
    {
      symbols: [
        { tagId: 0, name: "Main" },
        { tagId: 19, name: "a.Clip" },
      ],
    },
  ],
];

/**
 * A run of bits goes on over byte borders; only where a bar or the end of the text cuts it short
 * is its last byte filled up. A GLYPH has 31 bits and so takes four bytes, which is why the
 * offsets in DefineFont2 go from 6 to 10 and 14: three offsets of two bytes come first.
 */
function bytesOf(fields: string): Uint8Array<ArrayBuffer> {
  // Blanks go first, with the line breaks of the templates, since they would otherwise count as
  // bits in the groups of eight.
  const runs = fields.replaceAll(/\s/g, "").split("|");
  // A text that begins with a bar has an empty run in front, for which match answers null; it must
  // add no byte.
  const bytes = runs.flatMap((run) => run.match(/.{1,8}/g) ?? []);
  // Filled up on the right, because fields begin at the highest bit: the run "1" is the byte 128,
  // not 1.
  return Uint8Array.from(bytes, (bits) => Number.parseInt(bits.padEnd(8, "0"), 2));
}

/**
 * The length in front of a record is counted from its own bytes. It also holds in the joined text
 * when a content ends inside a byte, because the next header begins with a bar and so fills that
 * byte up.
 */
const body = records.map(([, type, content]) => header(type, bytesOf(content).length) + content);
/**
 * The first three bytes are the letters FWS, for a file without compression. The 5000 behind the
 * version is a constant, not a sum of the fields. After the records come two empty tags, of type 1
 * for a frame and of type 0 for the end.
 */
const file = new SWF(
  new SWFData().__fromArrayBuffer(
    bytesOf(
      `${ui8(0x46, 0x57, 0x53)} ${ui8(14)} ${ui32(5000)}
       ${rect(0, 13000, 0, 10000)} ${fixed8(24.5)} ${ui16(3)}
       ${body.join("")} ${header(1, 0)} ${header(0, 0)}`,
    ).buffer,
  ),
);
const written = new SWFData();
// Runs while the module loads, before a test has looked at a tag. An error thrown here or by one
// of the constructors fails the whole module, not a single test.
file.publish(written);
/**
 * Comes from the writer's bytes alone. A mistake that writer and reader share could go unseen
 * here, so the tests look at the file made by hand as well.
 */
const copy = new SWF(written);

test.each([
  ["read", file],
  ["written and read again", copy],
])("the header of a file, %s", (_, swf) => {
  // The rate is stored as 24.5 * 256 = 6272, the bytes 128 and 24.
  expect(swf).toMatchObject({ signature: "FWS", version: 14, frameRate: 24.5, frameCount: 3 });
  // Twips again: 13000 / 20 = 650 and 10000 / 20 = 500, while xmax is not converted.
  expect(swf.frameSize).toMatchObject({ xmax: 13000, width: 650, height: 500 });
  // Two more than the table has, for the frame and the end behind the records. Tags inside
  // DefineSprite belong to the sprite and do not count.
  expect(swf._tags).toHaveLength(records.length + 2);
});

// The name is only the title. The index finds both the entry and its tag, since the body keeps the
// order of the table; a tag put in front of the records would shift them all.
test.each(records.map(([name], index) => [name, index] as const))("%s", (_, index) => {
  // The file comes first, so when reading itself is wrong, the failure shown is that of the bytes
  // made by hand.
  for (const { _tags: tags } of [file, copy]) {
    // Some tags read their record when it is first needed.
    String(tags[index]);
    // Fields that the table leaves out are not compared, but arrays must agree in length. Some
    // values are carried on or cut: the second record of DefineText brings only a vertical offset
    // and keeps font 14 and height 12 from the first, and that height is 250 / 20 = 12.5 without
    // its fraction.
    expect(tags[index]).toMatchObject(records[index][3]);
  }
});
