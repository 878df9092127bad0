/*
 * Checks what instances made from one definition share and what each has to itself. The tests
 * build small files in memory, then make symbols from their tags directly or let a clip place them
 * on its frames. Moving such a clip between frames sends its children through the pool and back,
 * or keeps them and places them anew. The last test makes symbols from plain arguments too,
 * without a file. Native code and a drawing context are started once, before all of them.
 */
import { beforeAll, expect, test } from "vitest";
import { Rectangle } from "../../display/geometry/Rectangle";
import { startNative } from "../../kernel/native/startNative";
import { ByteArray } from "../../language/ByteArray";
import { BitmapData } from "../../render/bitmap/BitmapData";
import "../../render/bitmap/imageDecoder";
import { openContext } from "../../render/testing";
import { SWFRectangle } from "../data/SWFRectangle";
import { createShape } from "../tags/create/createShape";
import { solidFill } from "../tags/create/styles";
import { TagDefineBitsLossless2 } from "../tags/images/TagDefineBitsLossless";
import { TagDefineMorphShape } from "../tags/shapes/TagDefineMorphShape";
import { TagDefineBinaryData } from "../tags/TagDefineBinaryData";
import { BitmapAsset } from "./assets";
import { BitmapDataSymbol } from "./BitmapDataSymbol";
import { BitmapSymbol } from "./BitmapSymbol";
import { ByteArraySymbol } from "./ByteArraySymbol";
import type { MorphShapeSymbol } from "./MorphShapeSymbol";
import { MovieClipSymbol } from "./MovieClipSymbol";
import { ShapeSymbol } from "./ShapeSymbol";
import { SpriteSymbol } from "./SpriteSymbol";
import { library, place, remove, sprite } from "./testing";

beforeAll(async () => {
  await startNative();
  openContext(2, 64, 64);
});

const RED = 0xffff0000;
const GREEN = 0xff00ff00;

/** Two pixels side by side. */
function image(characterId: number): TagDefineBitsLossless2 {
  // Four bytes for each pixel, in the order of the digits of RED: alpha, red, green, blue. They
  // are compressed because the tag holds its pixels in that form.
  const pixels = new ByteArray();
  for (const byte of [255, 255, 0, 0, 255, 255, 0, 0]) pixels.writeByte(byte);
  pixels.compress();
  return Object.assign(new TagDefineBitsLossless2(), {
    characterId,
    bitmapFormat: 5,
    bitmapWidth: 2,
    bitmapHeight: 1,
    zlibBitmapData: pixels,
  });
}

test("instances share a drawing until one of them is drawn into", () => {
  const path = [["move", 0, 0], ["line", 10, 0], ["line", 10, 10], ["close"]] as const;
  const swf = library([createShape(1, [{ fill: solidFill(RED), path }])]);
  const [one, other] = [0, 1].map(() => new ShapeSymbol(swf.getDefinitionTag(1)));
  // Draws into one instance only. If the drawing were still shared, the other would become 50 wide
  // too, instead of keeping the 10 of its path.
  one.graphics.drawRect(0, 0, 50, 50);
  expect([one.width, other.width]).toEqual([50, 10]);
});

test("each instance of an image has pixels of its own, and has them back when it is used again", () => {
  // The second frame takes the image away, so that going there and back makes the clip reuse it.
  const swf = library([image(1), sprite(2, [place(1, { characterId: 1 })], [remove(1)])]);
  const clip = new MovieClipSymbol(swf.getDefinitionTag(2));
  const shown = clip.getChildAt(0) as BitmapSymbol;
  const other = new BitmapSymbol(swf.getDefinitionTag(1));
  const copy = new BitmapDataSymbol(swf.getDefinitionTag(1));
  const original = shown.bitmapData;
  // Frame 2 retires the image to the clip's pool, and frame 1 takes it from there and renews it,
  // so shown stays the same object throughout.
  const again = () => {
    clip.gotoAndStop(2);
    clip.gotoAndStop(1);
    return shown.bitmapData!;
  };
  // Pixels that nobody has changed are kept: reuse gives back the very same BitmapData.
  expect(again()).toBe(original);
  original!.setPixel32(0, 0, GREEN);
  expect([other.bitmapData!, copy].map((each) => each.getPixel32(0, 0))).toEqual([RED, RED]);
  expect(again().getPixel32(0, 0)).toBe(RED);
  // Replaces the whole bitmap instead of a pixel. The width of 2 below shows that reuse brings
  // back the image of the file.
  shown.bitmapData = new BitmapData(9, 9);
  expect(again().width).toBe(2);
  // Without this, the checks above could pass on an object that had left the clip while a new one
  // stood in its place.
  expect(clip.getChildAt(0)).toBe(shown);
});

test("a morph shape keeps a state for each ratio, the first of which its placement chooses", () => {
  const morph = Object.assign(new TagDefineMorphShape(), {
    characterId: 1,
    startBounds: SWFRectangle.create(0, 0, 20, 20),
    endBounds: SWFRectangle.create(0, 0, 40, 40),
  });
  // Only the first frame names the character; the others move what is there. The clip therefore
  // keeps one object through all three, and internal stays valid.
  const frames = [32768, 0, 32768].map((ratio, i) => [
    place(1, { ratio, ...(i === 0 ? { characterId: 1 } : { moves: true }) }),
  ]);
  const clip = new MovieClipSymbol(library([morph, sprite(2, ...frames)]).getDefinitionTag(2));
  const internal = (clip.getChildAt(0) as MorphShapeSymbol).__internal;
  const ratios = [1, 2, 3].map((frame) => {
    clip.gotoAndStop(frame);
    return internal.__currentRatio;
  });
  // A ratio of 32768 gives 0.5. Frames 1 and 3 have the same ratio and share a state, so three
  // frames leave two states.
  expect([ratios, internal.__shapeStates.size]).toEqual([[0.5, 0, 0.5], 2]);
});

test("symbol classes also make plain objects", () => {
  const pixels = new BitmapData(3, 2);
  const asset = new BitmapAsset(pixels);
  expect([asset.bitmapData, asset.measuredWidth]).toEqual([pixels, 3]);
  // Given two numbers in place of a tag, the class makes a bitmap of that width and height.
  expect(new BitmapDataSymbol(4, 5).rect).toEqual(new Rectangle(0, 0, 4, 5));
  const bytes = Object.assign(new TagDefineBinaryData(), { characterId: 1 });
  bytes.binaryData.writeUTFBytes("hello");
  const swf = library([bytes, sprite(2, [], [])]);
  expect(new ByteArraySymbol(swf.getDefinitionTag(1)).toString()).toBe("hello");
  // The tag has two frames, but a sprite, unlike a clip, has no timeline to play and counts one.
  expect(new SpriteSymbol(swf.getDefinitionTag(2)).__internal._totalFrames).toBe(1);
});
