/*
 * Builds small SWF files in memory, loads them and checks what comes out: the tags, the warnings,
 * the errors, and the bytes when the file is written again. Files come either from tag objects
 * that are published or from raw records, which can also be broken. Decoding of images is tested
 * with fake tags and a hand-driven clock, so a test decides when each image ends. The console is
 * silenced for every test, and its recorded calls serve as the list of warnings.
 */
import { createHash } from "node:crypto";
import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { relation } from "../kernel/builtin";
import { startNative } from "../kernel/native/startNative";
import { ByteArray } from "../language/ByteArray";
import { TagType } from "./consts/TagType";
import { type SWFErrorEvent, type SWFProgressEvent, SWFWarningEvent } from "./events/swfEvents";
import type { IDefinitionTag, ITag } from "./ITag";
import { libraryId } from "./libraryId";
import { SWF } from "./SWF";
import { SWFData } from "./SWFData";
import { SWFTimelineContainer } from "./SWFTimelineContainer";
import { TagEnd, TagShowFrame } from "./tags/placing/displayList";
import "./tags/SWFTagFactory";
import type { TagDefineSprite } from "./tags/TagDefineSprite";
import { TagFrameLabel } from "./tags/timeline";
import { registeredSWFs } from "./usage";

/** Fifty labelled frames, packed by `xz --format=lzma`. */
const PACKED_BY_XZ =
  "WldTKG8CAAA3AAAAXQAAAAQAO//8phQWWnvwWjNa49DcT9htuYHnsqUVwPvn0POcREytzSLtw5ha1/LWjV86LRW3//+I94AA";

beforeAll(async () => {
  await startNative();
});
beforeEach(() => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  vi.spyOn(console, "log").mockImplementation(() => {});
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/**
 * Stands in for a callback that must not be called, and fails the test if it is.
 */
function unexpected(): void {
  expect.unreachable();
}

function logged(): string[] {
  // The message is taken from the last argument, whatever is logged in front of it.
  return vi.mocked(console.error).mock.calls.map((call) => String(call.at(-1)));
}

function fileOf(tags: readonly ITag[], compressed = false): ByteArray {
  const swf = new SWF();
  swf.compressed = compressed;
  swf._tags.push(...tags);
  return published(swf);
}

function published(swf: SWF): ByteArray {
  const bytes = new ByteArray();
  swf.publish(bytes);
  return bytes;
}

/**
 * Gives 101 tags: a label and a frame shown, fifty times, and the end. Names repeat after seven
 * frames, so frames 0 and 7 are both called "frame 0".
 */
function labelledFrames(): ITag[] {
  const tags: ITag[] = [];
  for (let i = 0; i < 50; i++) {
    const label = new TagFrameLabel();
    label.frameName = `frame ${i % 7}`;
    tags.push(label, new TagShowFrame());
  }
  return [...tags, new TagEnd()];
}

/** A file of records that are given as type and content. */
function fileOfRecords(
  ...records: readonly [type: number, content: readonly number[]][]
): ByteArray {
  const data = new SWFData();
  new SWF().__publishHeader(data);
  for (const [type, content] of records) {
    data.writeTagHeader(type, content.length);
    for (const byte of content) data.writeUI8(byte);
  }
  data.position = 0;
  // The records stand unpacked behind the header, so the signature has to begin with F, the mark
  // of a plain file. Only this byte is changed; the length in the header was written before the
  // records and does not count them.
  data.writeUI8(0x46);
  return data;
}

test("plain and packed files are written again byte for byte", () => {
  const plain = fileOf(labelledFrames());
  const packed = fileOf(labelledFrames(), true);
  const swf = new SWF(packed);
  expect(published(new SWF(plain)).__bytes()).toEqual(plain.__bytes());
  expect(published(swf).__bytes()).toEqual(packed.__bytes());
  // The two lengths differ for a packed file: fileLength is that of the plain file,
  // fileLengthCompressed that of the bytes read.
  expect([swf.signature, swf.fileLength, swf.fileLengthCompressed]).toEqual([
    "CWS",
    plain.length,
    packed.length,
  ]);
  swf.compressed = false;
  expect(published(swf).__bytes()).toEqual(plain.__bytes());
});

test("a file packed with LZMA by another tool loads, and is written packed with zlib", () => {
  const source = new ByteArray();
  // Node may place a short Buffer inside a larger shared pool. The copy has an ArrayBuffer of its
  // own, which holds just these bytes.
  source.__fromArrayBuffer(new Uint8Array(Buffer.from(PACKED_BY_XZ, "base64")).buffer);
  const swf = new SWF(source);
  expect([swf.compressionMethod, swf._frames.length]).toEqual(["lzma", 50]);
  expect(published(swf).__bytes()).toEqual(fileOf(labelledFrames(), true).__bytes());
});

test.each([
  [[0, 0x57, 0x53], "Not a SWF. First signature byte is 0x0 (expected: 0x43 or 0x5A or 0x46)"],
  [[0x46, 1, 0x53], "Not a SWF. Second signature byte is 0x1 (expected: 0x57)"],
  [[0x46, 0x57, 0xff], "Not a SWF. Third signature byte is 0xff (expected: 0x53)"],
])("bytes that begin with %j are refused", (bytes, message) => {
  const source = new ByteArray();
  for (const byte of bytes) source.writeByte(byte);
  expect(() => new SWF(source)).toThrow(message);
});

// RemoveObject2 reads two bytes. The first record has four, so two are left over, logged as -2;
// the second has one, so the tag reads one too many. The types 28, 28, 1 show that reading goes on
// at the end of each record all the same.
test("a record is left at its end, however much its tag has read", () => {
  const file = fileOfRecords(
    [TagType.RemoveObject2, [1, 0, 9, 9]],
    [TagType.RemoveObject2, [1]],
    [TagType.ShowFrame, []],
  );
  const swf = new SWF();
  const seen: unknown[] = [];
  for (const type of [SWFWarningEvent.OVERFLOW, SWFWarningEvent.UNDERFLOW]) {
    // Listeners have to be there before the file is read, so the file goes to loadBytes and not to
    // the constructor, which would read it at once.
    swf.addEventListener<SWFWarningEvent>(type, ({ index, data }) => {
      seen.push([type, index, data?.bytes]);
    });
  }
  swf.loadBytes(file);
  expect(swf._tags.map(({ type }) => type)).toEqual([28, 28, 1]);
  expect(seen).toEqual([
    ["underflow", 0, 2],
    ["overflow", 1, 1],
  ]);
  expect(logged()).toEqual([
    "WARNING: excess bytes: -2, Tag: RemoveObject2, Index: 0",
    "WARNING: excess bytes: 1, Tag: RemoveObject2, Index: 1",
    "WARNING: end of file encountered, no end tag.",
  ]);
});

test("a broken sprite ends with its record, and keeps what stands in front of the fault", () => {
  // A record header holds the type times 64 plus the length, low byte first: 0x40 is type 1,
  // ShowFrame, with length 0. In the second sprite 0x82, 0x11 gives 4482, which is type 70,
  // PlaceObject3, with length 2.
  const show = [0x40, 0];
  const file = fileOfRecords(
    [TagType.DefineSprite, [1, 0, 1, 0, ...show]],
    [TagType.DefineSprite, [2, 0, 1, 0, ...show, 0x82, 0x11, 2, 1]],
    [TagType.ShowFrame, []],
    [TagType.End, []],
  );
  const swf = new SWF(file);
  // Both records behind the sprites are still found, so neither the missing end tag nor the fault
  // reaches beyond its sprite.
  expect(swf._tags).toHaveLength(4);
  const sprites = [1, 2].map((id) => swf.getDefinitionTag(id) as TagDefineSprite);
  expect(sprites.map((sprite) => sprite._frames.length)).toEqual([1, 1]);
  expect(sprites.map((sprite) => sprite._tags.length)).toEqual([1, 1]);
  expect(logged()).toEqual([
    "WARNING: end of file encountered, no end tag.",
    expect.stringMatching(/^WARNING: parse error: .*, Tag: PlaceObject3, Index: 1$/),
  ]);
  // The first 8 bytes hold the signature, the version and the file length, and fileOfRecords does
  // not count its records in that length. Behind them everything is equal, even the broken part
  // that is missing from the sprite's tags.
  expect(published(swf).__bytes().slice(8)).toEqual(file.__bytes().slice(8));
});

test("records that claim what follows them end in an error, not in hours of reading", () => {
  // Each names 65,535 symbols in a record of two bytes.
  const greedy = Array.from({ length: 50_000 }, () => [76, [255, 255]] as [number, number[]]);
  // The greedy records contain no zero byte, so a name that begins in one runs on into this
  // record. Its zeros then serve as symbols of three bytes, an id and an empty name; 65,535 of
  // them need 196,605 bytes, so the claims could be met without reaching the end of the file.
  const text = [TagType.Metadata, Array.from({ length: 200_000 }, () => 0)] as [number, number[]];
  expect(() => new SWF(fileOfRecords(...greedy, text))).toThrow("The tags of the file overlap.");
});

test("a tag that is not known is written only when its record was kept", () => {
  const file = fileOfRecords([500, [1, 2, 3]], [TagType.End, []]);
  expect(() => published(new SWF(file))).toThrow("cannot be written: No raw tag data available.");
  // The switch is static and applies to every file, and it has to be on while the file is read. It
  // is turned off right after the load, before the next test.
  SWFTimelineContainer.sKeepRawData = true;
  const swf = new SWF(file);
  SWFTimelineContainer.sKeepRawData = false;
  swf.compressed = false;
  expect(published(swf).__bytes().slice(8)).toEqual(file.__bytes().slice(8));
});

interface FakeImage {
  readonly type: number;
  readonly characterId: number;
  finish(): void;
  fail(): void;
}

/** A file that claims to have these images, and a clock for its animation frames. */
function fileWithImages(count: number) {
  const steps: FrameRequestCallback[] = [];
  vi.stubGlobal("requestAnimationFrame", (step: FrameRequestCallback) => steps.push(step));
  // The count, padded to 32 digits, becomes the file's id, so tests with different counts do not
  // share an entry in the registry.
  const swf = new SWF(fileOf([new TagEnd()]), `__${String(count).padStart(32, "0")}`);
  const running: FakeImage[] = [];
  for (let characterId = 1; characterId <= count; characterId++) {
    const tag = {
      type: TagType.DefineBitsJPEG2,
      characterId,
      // Only notes that decoding has begun; the image stays in work until the test calls finish or
      // fail.
      decode: (finish: () => void, fail: () => void) =>
        running.push({ type: tag.type, characterId, finish, fail }),
    };
    swf._tagsImageData.push(tag as unknown as IDefinitionTag);
  }
  const nextFrame = () => {
    // The list is emptied before its steps run, so a step requested during this frame waits for
    // the next one.
    for (const step of steps.splice(0)) step(0);
  };
  return { swf, running, steps, nextFrame };
}

// Two callers wait for the same file. Of 600 images 512 are begun, and a second frame adds none.
// When 100 of them end, 412 are in work and the remaining 88 fit, which makes 500.
test("images are decoded at most 512 at a time, and whoever waits is told", async () => {
  const { swf, running, nextFrame } = fileWithImages(600);
  const events: (SWFProgressEvent | undefined)[] = [];
  for (let i = 0; i < 2; i++) SWF.prepareInstance(swf, (event) => events.push(event), unexpected);
  await Promise.resolve().then(() => {});
  nextFrame();
  nextFrame();
  expect(running).toHaveLength(512);
  for (const image of running.splice(0, 100)) image.finish();
  nextFrame();
  expect(running).toHaveLength(500);
  for (const image of running.splice(0)) image.finish();
  nextFrame();
  expect(events.map(String)).toEqual(
    Array(2).fill("[SWFProgressEvent] processed: 600, total: 600 (100%)"),
  );
  // After the end a caller is told at once, before prepareInstance returns, and gets no event.
  SWF.prepareInstance(swf, (event) => events.push(event), unexpected);
  expect(events[2]).toBeUndefined();
  // A file that was taken out of the registry cannot be put back: register then returns false.
  swf.unregister();
  expect([registeredSWFs.has(swf.uid!), swf.register()]).toEqual([false, false]);
});

// The second image fails first and is the only one reported, although the third fails as well. No
// further frame is requested, and a later caller gets the error callback at once, without an
// event.
test("an image that fails ends the preparation for good", async () => {
  const { swf, running, steps, nextFrame } = fileWithImages(3);
  const errors: (SWFErrorEvent | undefined)[] = [];
  SWF.prepareInstance(swf, unexpected, (event) => errors.push(event));
  await Promise.resolve().then(() => {});
  nextFrame();
  running[1].fail();
  running[0].finish();
  running[2].fail();
  nextFrame();
  expect(errors.map((event) => event?.reason)).toEqual(["Can't decompress image (tagId = 2)."]);
  expect(steps).toEqual([]);
  SWF.prepareInstance(swf, unexpected, (event) => errors.push(event));
  expect(errors[1]).toBeUndefined();
});

test("libraries are named by the bundle, or else by their bytes", () => {
  const bytes = new ByteArray();
  // The expected name is the MD5 of a text: the length, then byte values in decimal without
  // separators. No bytes give "0", and a single byte of 200 gives "1200".
  const digest = (text: string) => `__${createHash("md5").update(text).digest("hex")}`;
  expect(libraryId(bytes, null)).toBe(digest("0"));
  bytes.writeByte(200);
  expect(libraryId(bytes, null)).toBe(digest("1200"));
  for (let i = 0; i < 999; i++) bytes.writeByte(i);
  const values = [...bytes.__bytes()];
  // Of a long file only the ends count: the first 256 bytes, then the last 255 from the end
  // backwards. With 1000 bytes those begin at index 745.
  const ends = [...values.slice(0, 256), ...values.slice(745).reverse()];
  expect(libraryId(bytes, "some.swf")).toBe(digest(`1000${ends.join("")}`));
  const id = `__${"a".repeat(32)}`;
  // The table is asked with forward slashes, so the path with backslashes below finds this entry.
  // A source that already has the form of an id is returned as it is.
  relation.fragments["{lib}/component/library.swf"] = id;
  expect(libraryId(bytes, "{lib}\\component\\library.swf")).toBe(id);
  expect(libraryId(bytes, id)).toBe(id);
});
