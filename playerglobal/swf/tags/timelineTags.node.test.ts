/*
 * Checks tags by a round trip. Each row of the first table holds a whole record in hex and the
 * listing expected of it; the record is parsed, listed and published again, and the new bytes must
 * equal the old ones. The second table covers codes whose content is not kept, and checks that
 * they are skipped on reading and refused on writing.
 */
import { expect, test } from "vitest";
import "../../language/amf/AMF";
import { SWFData } from "../SWFData";
import { SWFTagFactory } from "./SWFTagFactory";

/**
 * How a matrix is listed when the record's matrix is the single byte 00.
 */
const IDENTITY = "(a=1, b=0, c=0, d=1, tx=0, ty=0)";
/**
 * The listing of a colour transform that changes nothing: all factors 1, all offsets 0.
 */
const NO_COLOR =
  "(redMultiplier=1, greenMultiplier=1, blueMultiplier=1, alphaMultiplier=1, " +
  "redOffset=0, greenOffset=0, blueOffset=0, alphaOffset=0)";

function dataOf(hex: string): SWFData {
  // Takes the digits in pairs, so the spaces in a row are there just for the eye. Each group needs
  // an even number of digits, or its last digit would be lost. An empty string matches nothing and
  // gives no bytes.
  const bytes = Uint8Array.from(hex.match(/\w\w/g) ?? [], (digits) => Number.parseInt(digits, 16));
  // The array made above owns a buffer of exactly its own size, so the whole buffer can be handed
  // over.
  return new SWFData().__fromArrayBuffer(bytes.buffer);
}

/** Records put together by hand, each with the listing of its tag, which writes the same again. */
test.each([
  ["0000", "[00:End] "],
  ["4000", "[01:ShowFrame] "],
  ["0501 0500 0200 00", `[04:PlaceObject] Depth: 2, CharacterID: 5, Matrix: ${IDENTITY}`],
  [
    "0a01 0500 0200 00 6900401000",
    `[04:PlaceObject] Depth: 2, CharacterID: 5, Matrix: ${IDENTITY}, ColorTransform: ${NO_COLOR}`,
  ],
  [
    "8806 26 0300 0500 00 6100",
    `[26:PlaceObject2] Depth: 3, CharacterID: 5, Matrix: ${IDENTITY}, Name: a`,
  ],
  ["8706 51 0300 0080 0900", "[26:PlaceObject2] Depth: 3, Ratio: 32768, ClipDepth: 9"],
  ["8906 80 0300 0000 0100 0000", "[26:PlaceObject2] Depth: 3\n  ClipActions: 6 bytes"],
  [
    "9a11 02 6f 0100 4100 0500 01 01 00000400 00000400 08 03 01 01 11223344",
    "[70:PlaceObject3] Depth: 1, ClassName: A, CharacterID: 5, BlendMode: multiply, " +
      "CacheAsBitmap: 1, Visible: 1, BackgroundColor: #112233(44)\n  Filters:\n" +
      "    [0] [BlurFilter] BlurX: 4, BlurY: 4, Passes: 1",
  ],
  ["8611 02 10 0100 0500", "[70:PlaceObject3] Depth: 1, CharacterID: 5"],
  ["8617 02 00 0100 0500", "[94:PlaceObject4] Depth: 1, CharacterID: 5"],
  ["8817 02 00 0100 0500 0405", "[94:PlaceObject4] Depth: 1, CharacterID: 5\n  MetaData: yes"],
  ["4401 0500 0300", "[05:RemoveObject] CharacterID: 5, Depth: 3"],
  ["0207 0300", "[28:RemoveObject2] Depth: 3"],
  ["4302 ff00cc", "[09:SetBackgroundColor] Color: #ff00cc"],
  ["8410 0300 0700", "[66:SetTabIndex] Depth: 3, TabIndex: 7"],
  ["c20a 6100", "[43:FrameLabel] Name: a"],
  ["c30a 6100 01", "[43:FrameLabel] Name: a, NamedAnchor = true"],
  [
    "8915 01 00 7300 01 8101 6c00",
    "[86:DefineSceneAndFrameLabelData] \n  Scenes:\n    [0] Frame: 0, Name: s" +
      "\n  FrameLabels:\n    [0] Frame: 129, Name: l",
  ],
  [
    "c809 0300 0500 4000 0000",
    "[39:DefineSprite] ID: 3, FrameCount: 5\n  Tags:\n    [01:ShowFrame] \n    [00:End] ",
  ],
  ["c615 0700 00000000", "[87:DefineBinaryData] ID: 7, Length: 0"],
  ["c815 0700 00000000 beef", "[87:DefineBinaryData] ID: 7, Length: 2"],
  ["8713 0500 3945051400", "[78:DefineScalingGrid] CharacterID: 5, Splitter: (x=1, y=1, w=1, h=1)"],
  ["070e 0100 0500 616200", "[56:ExportAssets] \n  Assets:\n    [0] CharacterID: 5, Name: ab"],
  [
    "0c13 0200 0000 4d00 0500 612e4200",
    "[76:SymbolClass] \n  Symbols:\n    [0] TagID: 0, Name: M\n    [1] TagID: 5, Name: a.B",
  ],
  ["480e 7500 0100 0500 6100", "[57:ImportAssets] \n  Assets:\n    [0] TagID: 5, Name: a"],
  ["ca11 7500 0100 0100 0500 6100", "[71:ImportAssets2] \n  Assets:\n    [0] TagID: 5, Name: a"],
  ["060a 0500 61626300", "[40:NameCharacter] ID: 5, Name: abc"],
])("%s", (hex, text) => {
  const data = dataOf(hex);
  // The header is a little-endian 16-bit number with the code above the six bits of the length.
  // The bytes 43 02 give 0x0243 = 579, thus code 9 (579 >> 6) and length 3 (579 & 63).
  const { type, contentLength } = data.readTagHeader();
  const tag = new SWFTagFactory().create(type, contentLength);
  tag.parse(data, contentLength, 10);
  expect(String(tag)).toBe(text);
  // The tag has to use up its record to the last byte; otherwise a following tag would be read
  // from the wrong place.
  expect(data.position).toBe(data.length);
  const copy = new SWFData();
  tag.publish(copy, 10);
  // The publishing includes the header, so the comparison also covers the code and the length.
  expect(Buffer.from(copy.__bytes()).toString("hex")).toBe(hex.replaceAll(" ", ""));
});

test.each([
  [82, "[82:????] ", "????"],
  [1000, "[1000:????] ", "????"],
  [253, "[253:SWFEncryptActions] ", "SWFEncryptActions"],
])("what a record of code %i holds is passed over and cannot be written", (type, text, name) => {
  const data = dataOf("010203");
  const tag = new SWFTagFactory().create(type, 3);
  tag.parse(data, 3, 10);
  // The position has moved by all 3 bytes although nothing of them was kept. A code without a
  // known name is listed with question marks, while 253 has a name and still no content.
  expect([data.position, tag.type, tag.name, String(tag)]).toEqual([3, type, name, text]);
  // Since the bytes are gone, publishing has to throw rather than write an empty record.
  expect(() => tag.publish(data, 10)).toThrow("No raw tag data available.");
});
