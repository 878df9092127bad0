import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { DisplayObject } from "../../display/DisplayObject";
import { Sprite } from "../../display/Sprite";
import { Error } from "../../kernel/errors/Error";
import { register } from "../../kernel/register";
import { ByteArray } from "../../language/ByteArray";
import { BitmapData } from "../../render/bitmap/BitmapData";
import { Place } from "../consts/placement";
import { SWFAsset } from "../data/SWFAsset";
import { SWFSymbol } from "../data/SWFSymbol";
import { swfRegistry } from "../registry";
import { SWF } from "../SWF";
import { type Definition, symbolFactory } from "../symbolFactory";
import { TagExportAssets, TagSymbolClass } from "../tags/file/linkage";
import { TagEnd, TagShowFrame } from "../tags/placing/displayList";
import "../tags/SWFTagFactory";
import { TagPlaceObject2 } from "../tags/placing/TagPlaceObject2";
import { TagDefineSprite } from "../tags/TagDefineSprite";
import type { FrameObject } from "../timeline/FrameObject";
import "./placer";

/**
 * Classes registered with this as their package belong to the library that is read under the same
 * hash.
 */
const HASH = `__${"b".repeat(32)}`;

/** Stands for the timeline player: names children as their placement says. */
class Clip extends Sprite {
  __definition!: Definition | null;
  static {
    // The default stands on the prototype because presetTag runs before the constructor: a value
    // assigned by a field initializer would overwrite the definition.
    Clip.prototype.__definition = null;
    register(Clip, "test::Clip");
  }
  presetTag(definition: Definition | null): void {
    this.__definition = definition;
  }
  constructFromTag(): void {}
  /**
   * The placer calls this before it adds the child and runs its constructor. The p of the frame
   * object is the index, among the tags of this clip's definition, of the tag that placed the
   * child.
   */
  __placeObject(child: DisplayObject, frameObject: FrameObject | null): void {
    const tag = this.__definition as TagDefineSprite;
    const { instanceName } = tag._tags[frameObject!.p] as TagPlaceObject2;
    child.__name = instanceName;
    Reflect.set(this, instanceName!, child);
  }
}

class Other extends Sprite {
  static {
    register(Other, "test::Other");
  }
}

/**
 * Copied after the imports have run, so the placer is part of it and survives the restoring after
 * each test.
 */
const stand = { ...symbolFactory };

beforeEach(() => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  vi.spyOn(console, "log").mockImplementation(() => {});
  symbolFactory.classes = {
    DisplayObject,
    MovieClip: Clip,
    Bitmap: Other,
    Shape: Other,
    MorphShape: Other,
    StaticText: Other,
    DynamicText: Other,
    SimpleButton: Other,
    Video: null,
    BitmapData,
    own: new Set([Clip, Other]),
  };
});
afterEach(() => {
  Object.assign(symbolFactory, stand);
  SWF.clearMemory(HASH);
  vi.restoreAllMocks();
});

/** A library whose characters 1, 2, … are empty sprites linked to these names. */
function library(names: readonly string[], exported: readonly string[] = []): SWF {
  const swf = new SWF();
  const sprites = names.map((_, index) => {
    const sprite = new TagDefineSprite();
    sprite.characterId = index + 1;
    const placed = new TagPlaceObject2();
    placed.flags1 = Place.CHARACTER | Place.NAME;
    // Each sprite places the character after it, so 1 holds 2. The last one names a character that
    // the library lacks, which does no harm as long as nobody builds that child.
    placed.characterId = index + 2;
    placed.depth = 1;
    placed.instanceName = "inner";
    sprite._tags.push(placed, new TagShowFrame(), new TagEnd());
    return sprite;
  });
  const symbols = new TagSymbolClass();
  symbols.symbols = names.map((name, index) => SWFSymbol.create(index + 1, name));
  const assets = new TagExportAssets();
  assets.assets = exported.map((name, index) => SWFAsset.create(index + 1, name));
  swf.compressed = false;
  swf._tags.push(...sprites, symbols, assets, new TagShowFrame(), new TagEnd());
  const bytes = new ByteArray();
  swf.publish(bytes);
  return new SWF(bytes, HASH);
}

function classNamed(name: string, base: typeof Sprite = Clip): typeof Sprite {
  const cls = class extends base {};
  register(cls, name);
  return cls;
}

test("a symbol's class is found in its library, then among all classes, then in its package", () => {
  const own = classNamed(`${HASH}::InLibrary`);
  classNamed("InLibrary");
  const everywhere = classNamed("Everywhere");
  const packaged = classNamed("some.pack::Packaged");
  const swf = library(["InLibrary", "Everywhere", "some.pack.Packaged", "Missing", "Map"]);
  // Character 4 is asked for twice, yet its error is expected once. A dot before the last part of
  // a name stands for the package, so "some.pack.Packaged" finds "some.pack::Packaged". "Map" must
  // not find the global of JavaScript, and falls back to Clip like "Missing".
  const found = [1, 2, 3, 4, 4, 5].map((id) => swf.getDisplayObjectConstructor(id));
  expect(found).toEqual([own, everywhere, packaged, Clip, Clip, Clip]);
  expect(vi.mocked(console.error).mock.calls).toEqual([
    ['Error: decompiled class "Missing" wasn\'t found'],
    ['Error: decompiled class "Map" wasn\'t found'],
  ]);
});

test("exported names count before symbol names, and a declared type before both", () => {
  const exported = classNamed("Exported");
  const declared = classNamed("some.pack::Declared");
  const derived = classNamed("Derived", declared);
  const swf = library(["Everywhere", "Derived"], ["Exported"]);
  expect(swf.getDisplayObjectConstructor(1)).toBe(exported);
  expect(swf.getDisplayObjectConstructor(1, "some.pack::Declared")).toBe(declared);
  // The symbol's own class extends the declared type, so it is kept; for character 1 the exported
  // class does not, and the declared type wins. A declared type that nobody has registered is
  // passed over.
  expect(swf.getDisplayObjectConstructor(2, "some.pack::Declared")).toBe(derived);
  expect(swf.getDisplayObjectConstructor(1, "Nowhere")).toBe(exported);
});

test("a symbol stands in its parent, with its name and children, before its constructor runs", () => {
  const seen: unknown[] = [];
  const swf = library(["Outer", "Inner"]);
  swf.register();
  class Outer extends Clip {
    declare inner: DisplayObject;
    constructor() {
      super();
      const [frame] = (this.__definition as TagDefineSprite)._frames;
      const [placed] = frame.getObjectsSortedByDepth();
      // This runs the whole constructor of Inner before it returns, which is why "inner" comes
      // first in the list below.
      swf.newDisplayObject(placed.characterId, this, 0, placed);
      seen.push(["outer", this.inner.parent === this]);
    }
  }
  register(Outer, "Outer");
  class Inner extends Clip {
    constructor() {
      super();
      seen.push([this.name, (this.parent as Outer).inner === this]);
      // The placer catches and logs this, so the constructor of Outer goes on and the child stays
      // in its place.
      throw new Error("in the code of a symbol");
    }
  }
  register(Inner, "Inner");
  const outer = swf.createSymbol("Outer") as Outer;
  expect(seen).toEqual([
    ["inner", true],
    ["outer", true],
  ]);
  expect(outer.getChildAt(0)).toBeInstanceOf(Inner);
  expect(vi.mocked(console.error).mock.calls.join()).toContain("in the code of a symbol");
  expect(swfRegistry.tag(HASH, "Outer", 1)).toBe(swf.getDefinitionTag(1));
  // A second library under the same hash takes over the name. When the first one is then
  // unregistered, the entry of the second has to stay.
  const internal = library(["Outer"]);
  internal.register();
  swf.unregister();
  expect(swfRegistry.tag(HASH, "Outer", 1)).toBe(internal.getDefinitionTag(1));
  internal.unregister();
  expect(swfRegistry.tag(HASH, "Outer", 1)).toBeNull();
});

test("programs get the runtime's own classes in a form that builds the symbol", () => {
  const swf = library(["Nowhere"]);
  const Symbol = swf.getDisplayObjectConstructorPublicAPI(1) as unknown as typeof Clip;
  const object = new Symbol();
  // The wrapper has the prototype of Clip, so an object of Clip passes both checks. Its
  // constructor returns the object that the placer made, and new hands that one out instead of a
  // fresh one.
  expect(object).toBeInstanceOf(Clip);
  expect(object).toBeInstanceOf(Symbol);
  expect(object.__definition).toBe(swf.getDefinitionTag(1));
});
