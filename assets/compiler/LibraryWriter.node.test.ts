/*
 * Writes small libraries with the writer and parses the bytes again, so that what is checked is
 * the finished file and not the writer's own state. The other tests need no file: they look at the
 * refusal of nested masks, at the complaints about symbols that differ from their table, and at
 * the order of a body's corners. Each test builds its own characters, and no state passes between
 * them.
 */
import { expect, test } from "vitest";
import type { LibraryTable } from "../../game/symbols/LibraryTable";
import { ByteArray } from "../../playerglobal/language/ByteArray";
import type { ITag } from "../../playerglobal/swf/ITag";
import { SWF } from "../../playerglobal/swf/SWF";
import "../../playerglobal/swf/tags/SWFTagFactory";
import type { TagDefineSprite } from "../../playerglobal/swf/tags/TagDefineSprite";
import type { TagPlaceObject3 } from "../../playerglobal/swf/tags/TagPlaceObject3";
import { bodyLayers } from "./bodies";
import { Clip, type Layer } from "./characters/Clip";
import { checkLibrary } from "./checkLibrary";
import { disc, group, put } from "./clips";
import { keys } from "./figure/motions";
import { LibraryWriter } from "./LibraryWriter";

/**
 * The position goes back to the start because parsing begins where the position stands.
 */
function readBack(writer: LibraryWriter): SWF {
  const bytes = new ByteArray();
  bytes.__writeRaw(writer.publish());
  bytes.position = 0;
  return new SWF(bytes);
}

/** By depth: the character, and the values of the tags that tell them. */
function shownIn(swf: SWF, sprite: TagDefineSprite, frame: number) {
  // Name, matrix and colour may come from different tags, as a later tag carries only what
  // changed. Where no tag gives one, the rows below fall back to null, or to 1 for the alpha.
  const tagAt = (index: number) => sprite._tags[index] as TagPlaceObject3 | undefined;
  return sprite._frames[frame - 1]
    .getObjectsSortedByDepth()
    .map((object) => [
      (swf.getDefinitionTag(object.characterId) as ITag).name,
      tagAt(object.n)?.instanceName ?? null,
      tagAt(object.m)?.matrix?.tx ?? null,
      tagAt(object.c)?.colorTransform?.alphaMultiplier ?? 1,
      object.clipDepth,
    ]);
}

// The mask at depth 1 covers one layer, so its clip depth is 2. The wheel's own x of 1 adds to the
// motion's 10, which gives 11 in frame 3. Hidden from frame 4 on, it is absent in frame 5. Labels
// read back counted from 0, so frame 2 is key 1. Id 2 is reserved, so no definition has it.
test("a clip reads back with its layers, names, labels and motions", () => {
  const wheel = group(disc(5));
  const motion = keys([1, {}], [3, { it: { x: 10, alpha: 0.5 } }], [4, { it: { shown: false } }]);
  const mask: Layer = { ...disc(9), masks: 1 };
  const cart = new Clip({
    frames: 5,
    labels: { go: 2 },
    layers: [mask, put(wheel, { name: "wheel", x: 1, motion })],
  });
  const writer = new LibraryWriter([2]);
  writer.export("toys.Cart", cart);
  const swf = readBack(writer);
  const symbol = swf.getSWFSymbol("toys::Cart")!;
  const sprite = swf.getDefinitionTag(symbol.tagId) as TagDefineSprite;
  const shape = ["DefineShape4", null, 0, 1, 2];
  expect(shownIn(swf, sprite, 1)).toEqual([shape, ["DefineSprite", "wheel", 1, 1, -1]]);
  expect(shownIn(swf, sprite, 3)).toEqual([shape, ["DefineSprite", "wheel", 11, 0.5, -1]]);
  expect(shownIn(swf, sprite, 5)).toEqual([shape]);
  expect(sprite._frames.length).toBe(5);
  expect(sprite.frameLabels.get(1)).toEqual(["go"]);
  expect(swf.getDefinitionTag(2)).toBeNull();
});

// The two discs of radius 5 are separate objects; they become one because their fills serialize to
// the same text.
test("equal drawings are written once", () => {
  const writer = new LibraryWriter();
  writer.export("Pair", group(disc(5), disc(5), disc(6)));
  const names = readBack(writer)._tags.map(({ name }) => name);
  expect(names.filter((name) => name === "DefineShape4")).toHaveLength(2);
});

// The first mask reaches over the layers at index 1 and 2, and the second mask stands at 1. The
// clip's constructor throws, before any library is involved.
test("a mask below another mask is refused", () => {
  const mask: Layer = { ...disc(9), masks: 2 };
  expect(() => group(mask, { ...mask, masks: 1 }, disc(1))).toThrow("lies within another mask");
});

// Complaints come back as a list, in the order of the table's rows, with the unknown symbol last.
// The script on frame 3 is what asks for three frames.
test("symbols are held to their rows", () => {
  const table: LibraryTable = {
    name: "Toys",
    id: "",
    symbols: {
      Cart: {
        children: ["wheel", "go_btn"],
        labels: ["go"],
        scripts: { 3: "stop" },
        inside: { wheel: { children: ["hub"] } },
      },
      Bell: { base: "SimpleButton" },
    },
  };
  const cart = group(put(group(), { name: "wheel" }), put(group(), { name: "go_btn" }));
  expect(checkLibrary(table, { Cart: cart, Bell: cart, Kite: cart })).toEqual([
    'Cart: the frame label "go" is missing.',
    "Cart: it has 1 of 3 frames.",
    "Cart.wheel.hub: it is missing.",
    "Cart.go_btn: it is no Button.",
    "Bell: it is no Button.",
    "Kite: it has no row in the table of Toys.",
  ]);
});

// The cross products of these corners add up to -200. A negative sum turns the list round, and the
// names are given after that, so p1 is the corner that came last.
test("corners of a body go round in the engine's direction", () => {
  const [layer] = bodyLayers([
    {
      poly: [
        [0, 0],
        [0, 10],
        [20, 0],
      ],
    },
  ]);
  const { layers } = (layer.show as Clip).source;
  expect(layers.map(({ name, at }) => [name, ...at(1)!.matrix.slice(4)])).toEqual([
    ["p1", 20, 0],
    ["p2", 0, 10],
    ["p3", 0, 0],
  ]);
});
