/*
 * Checks where display objects lie, how large they are and which of them the pointer meets, by
 * numbers alone and without drawing a frame. Small trees are built with box and add, changed
 * through setters or internal fields, then asked for transforms, bounds or hits. Joined transforms
 * are held against DOMMatrix, the rest against values worked out by hand. Within a test, later
 * steps build on the state that earlier ones left, so their order matters.
 */
import { afterEach, describe, expect, test } from "vitest";
import { BitmapData } from "../../render/bitmap/BitmapData";
import { Bitmap } from "../Bitmap";
import { currentStage } from "../currentStage";
import { DisplayObject } from "../DisplayObject";
import { DisplayObjectContainer } from "../DisplayObjectContainer";
import { Dirty } from "../geometry/changes";
import { Matrix } from "../geometry/Matrix";
import { Point } from "../geometry/Point";
import { Rectangle } from "../geometry/Rectangle";
import type { InteractiveObject } from "../InteractiveObject";
import { SimpleButton } from "../SimpleButton";
import { Sprite } from "../Sprite";
import { bareStage } from "../testing";
import { KEEP_MIRRORED } from "./transforms";

afterEach(() => {
  currentStage.current = null;
});

/**
 * All its pixels are transparent, yet the pointer tests below expect hits on it: the rectangle of
 * a bitmap counts there, not its colours.
 */
const box = (width: number, height: number, x = 0, y = 0): Bitmap =>
  Object.assign(new Bitmap(new BitmapData(width, height, true, 0)), { x, y });

const emptyAt = (x: number): DisplayObject => Object.assign(new DisplayObject(), { x });

const add = <T extends DisplayObjectContainer>(parent: T, ...children: DisplayObject[]): T => {
  for (const child of children) parent.addChild(child);
  return parent;
};

test("moved, scaled, turned and scrolled trees are joined as the browser joins matrices", () => {
  let seed = 7;
  // A fixed seed gives the same tree in each run, so a failure can be repeated.
  const random = (): number => {
    seed = (seed * 16807) % 0x7fffffff;
    return seed / 0x7fffffff;
  };
  const stage = bareStage();
  // Written directly, past the setters, so the stage must be marked as moved by hand afterwards.
  stage.__internal.__createTransform()._matrix.__setTo(1.5, 0, 0, 1.5, 12, 8);
  stage.__setDirty(Dirty.TRANSFORM);
  const objects: { object: DisplayObjectContainer; wanted: DOMMatrix }[] = [
    { object: stage, wanted: new DOMMatrix([1.5, 0, 0, 1.5, 12, 8]) },
  ];
  for (let i = 0; i < 200; i++) {
    const parent = objects[Math.floor(random() * objects.length)];
    const object = new DisplayObjectContainer();
    parent.object.addChild(object);
    object.x = Math.round(random() * 100);
    object.y = Math.round(random() * 100);
    object.rotation = random() * 360 - 180;
    object.scaleX = random() * 2 - 1;
    object.scaleY = random() + 0.5;
    // Values are read back, so that whatever the setters make of them goes into both sides. Points
    // are scaled first, then turned, then moved; translate returns a new matrix and leaves the
    // parent's alone.
    const wanted = parent.wanted.translate(object.x, object.y).rotate(object.rotation);
    wanted.scaleSelf(object.scaleX, object.scaleY);
    if (i % 5 === 0) {
      object.scrollRect = new Rectangle(i, 10, 50, 50);
      // The corner of the rectangle comes to lie at the object's origin. That shift precedes
      // scaling, hence it is joined last: for i = 10 by (-10, -10).
      wanted.translateSelf(-i, -10);
    }
    objects.push({ object, wanted });
  }
  for (const { object, wanted } of objects) {
    const { a, b, c, d, tx, ty } = object.__internal.__getRenderTransform();
    const { a: wa, b: wb, c: wc, d: wd, e, f } = wanted;
    // Places are divided by 100 and may thus be off by 0.0001, the other four parts by 0.000001.
    const off = [a - wa, b - wb, c - wc, d - wd, (tx - e) / 100, (ty - f) / 100];
    expect(Math.max(...off.map(Math.abs))).toBeLessThan(1e-6);
    // So flat a matrix can hardly be inverted; small scales multiply down the tree.
    if (Math.abs(a * d - b * c) < 1e-3) continue;
    const point = object.globalToLocal(object.localToGlobal(new Point(3, 4)));
    expect(Math.hypot(point.x - 3, point.y - 4)).toBeLessThan(0.1);
  }
});

describe("scale, rotation and size", () => {
  const cases: [string, (object: DisplayObject) => void, Partial<DisplayObject>][] = [
    ["a turn too many is taken off once", (o) => (o.rotation = 540), { rotation: 180 }],
    ["what is no number is 0", (o) => (o.scaleX = Number.NaN), { scaleX: 0 }],
    ["width scales that side only", (o) => (o.width = 200), { scaleX: 2, scaleY: 1, height: 50 }],
    [
      "a flipped object stays flipped when its width changes",
      (o) => Object.assign(o, { scaleY: -1, width: 50 }),
      { scaleX: 0.5, scaleY: -1 },
    ],
    ["no width is smaller than nothing", (o) => (o.width = -5), { width: 100 }],
  ];
  test.each(cases)("%s", (_, change, wanted) => {
    // A fresh box at scale 1 for each row: a width of 200 makes scaleX 200 / 100 = 2, a rotation
    // of 540 ends at 540 - 360 = 180.
    const object = box(100, 50);
    change(object);
    expect(object).toMatchObject(wanted);
  });

  test("flat content keeps the other scale; empty content keeps both", () => {
    const flat = new DisplayObjectContainer();
    // The rectangle alone gives a size of 40 by 0, hence 80 / 40 = 2 for scaleX. Without any width
    // there is nothing to divide by.
    flat.scrollRect = new Rectangle(0, 0, 40, 0);
    flat.width = 80;
    expect([flat.scaleX, flat.scaleY]).toEqual([2, 1]);
    const empty = new DisplayObjectContainer();
    empty.width = 80;
    expect([empty.scaleX, empty.scaleY]).toEqual([1, 1]);
  });

  test("an object that its timeline placed mirrored stays so under program code", () => {
    const object = new DisplayObject();
    const internal = object.__internal;
    // With d = -2 from the timeline, program code then sets the size to 1 while the sign stays:
    // -1.
    internal.__createTransform()._matrix.__copyFrom(new Matrix(1, 0, 0, -2));
    internal.__applyTransform(KEEP_MIRRORED);
    object.scaleY = 1;
    expect(internal.__createTransform()._matrix.d).toBe(-1);
  });
});

test("bounds are those of the content, in the space asked for", () => {
  const child = box(40, 20, 10, 10);
  const parent = add(new DisplayObjectContainer(), child, emptyAt(900));
  const other = new DisplayObjectContainer();
  const stage = add(bareStage(), parent, other);
  parent.x = 100;
  parent.scaleX = 2;
  other.x = 50;
  expect(String(child.getBounds(child))).toBe("(x=0, y=0, w=40, h=20)");
  // The child starts at 100 + 2 * 10 = 120 and is 2 * 40 = 80 wide; the empty object at 900 adds
  // nothing. Seen from the other container, 50 is taken off: 70.
  expect(String(parent.getBounds(stage))).toBe("(x=120, y=10, w=80, h=20)");
  expect(String(child.getBounds(other))).toBe("(x=70, y=10, w=80, h=20)");
  // From now on the rectangle itself gives the bounds, even where the content is smaller: 2 * 10 =
  // 20 wide and 30 high, though the child has a height of 20.
  parent.scrollRect = new Rectangle(5, 5, 10, 30);
  expect(String(parent.getBounds(stage))).toBe("(x=100, y=0, w=20, h=30)");
  expect(child.hitTestObject(other)).toBe(false);
});

test("static content keeps its bounds until the program changes something below it", () => {
  const child = box(10, 10);
  const inner = add(new DisplayObjectContainer(), child);
  const outer = add(new DisplayObjectContainer(), inner);
  for (const { __internal } of [inner, outer]) __internal.__staticContent = 1;
  // Asking once lets the containers keep a width of 10; only then can a stale value show up below.
  expect(outer.width).toBe(10);
  child.__internal.__static = 1;
  child.x = 5;
  child.width = 30;
  expect([inner.__internal.__staticContent, outer.__internal.__staticContent]).toEqual([0, 0]);
  expect(outer.getBounds(outer).right).toBe(35);
});

describe("pointer", () => {
  const at = (root: DisplayObjectContainer, x: number, y: number): DisplayObject[] => {
    const list: DisplayObject[] = [];
    root.__internal.__hitTest(x, y, true, list, true, root.__internal);
    return list;
  };

  test("the chain leads from the outermost container to the object that takes the input", () => {
    const button = new SimpleButton(box(20, 20));
    const panel = add(new Sprite(), box(100, 100), button);
    const cover = add(new Sprite(), box(100, 100));
    const stage = add(bareStage(), panel, cover);
    const change: [Partial<InteractiveObject & DisplayObjectContainer>, DisplayObject[]][] = [
      [{}, [stage, cover]],
      [{ visible: false }, [stage, panel, button]],
      [{ visible: true, mouseEnabled: false, mouseChildren: false }, [stage, panel, button]],
    ];
    // The changes add up on the same cover, which is why the third row makes it visible again.
    for (const [members, wanted] of change) {
      Object.assign(cover, members);
      expect(at(stage, 10, 10)).toEqual(wanted);
    }
    panel.mouseChildren = false;
    expect(at(stage, 10, 10)).toEqual([stage, panel]);
    panel.mouseChildren = true;
    panel.mouseEnabled = false;
    expect(at(stage, 10, 10)).toEqual([stage, button]);
    // The button now answers only within 5 by 5. What else lies at (10, 10) takes no input, so the
    // stage remains as the target.
    button.hitTestState = box(5, 5);
    expect(at(stage, 10, 10)).toEqual([stage]);
  });

  test("a hit area takes the pointer in place of the drawing", () => {
    const area = add(new Sprite(), box(20, 20, 50, 50));
    const sprite = add(new Sprite(), box(20, 20));
    const stage = add(bareStage(), area, sprite);
    // The area covers 50 to 70 and takes no input itself, so a hit at (60, 60) can come only
    // through the sprite.
    area.mouseEnabled = false;
    sprite.hitArea = area;
    expect(at(stage, 60, 60)).toEqual([stage, sprite]);
    expect(at(stage, 10, 10)).toEqual([]);
  });

  test("masks and scroll rectangles limit it; asked alone, an object answers by its place", () => {
    const mask = box(10, 10);
    const masked = add(new Sprite(), box(100, 100));
    const stage = add(bareStage(), masked, mask);
    masked.mask = mask;
    expect([at(stage, 5, 5), at(stage, 50, 50)]).toEqual([[stage, masked], []]);
    expect(mask.hitTestPoint(5, 5)).toBe(true);
    // Asked by its shape, the mask is not hit, since it is not drawn itself.
    expect(mask.hitTestPoint(5, 5, true)).toBe(false);
    masked.mask = null;
    // Content from 60 to 80 now shows at 0 to 20, so (5, 5) meets it and (30, 30) does not.
    masked.scrollRect = new Rectangle(60, 60, 20, 20);
    expect([at(stage, 5, 5), at(stage, 30, 30)]).toEqual([[stage, masked], []]);
    masked.visible = false;
    masked.mouseEnabled = false;
    expect(masked.hitTestPoint(5, 5)).toBe(true);
  });

  test("a mask lets the pointer through where it is drawn as one", () => {
    const parts = [0, 20, 40].map((x) => box(10, 10, x));
    const masked = add(new Sprite(), box(100, 100));
    const mask = add(new Sprite(), ...parts);
    const stage = add(bareStage(), masked, mask, box(10, 10, 90));
    masked.mask = mask;
    const open = () => [5, 25, 45].map((x) => at(stage, x, 5).length > 0);
    expect(open()).toEqual([true, true, true]);
    parts[0].visible = false;
    // The box at 90 does not overlap this part, which therefore covers nothing; neither does the
    // hidden one.
    parts[1].mask = stage.getChildAt(2);
    expect(open()).toEqual([false, false, true]);
    // Cuts the mask off at 30, and with it the last open part, at 40 to 50.
    mask.scrollRect = new Rectangle(0, 0, 30, 30);
    expect(open()).toEqual([false, false, false]);
  });
});
