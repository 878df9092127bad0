import { afterAll, beforeAll, expect, test } from "vitest";
import { DemoPage, type Phone } from "./testing/DemoPage";

let demo: DemoPage;
beforeAll(async () => {
  demo = await DemoPage.build();
}, 240_000);
afterAll(() => demo?.close());

const [LEFT, UP, RIGHT, DOWN] = [37, 38, 39, 40];
const [SPACE, A, W, X] = [32, 65, 87, 88];

async function touched(phone: Phone, gesture: () => Promise<void>): Promise<string> {
  await gesture();
  return phone.heard();
}

test.each(["auto", "window"])("fingers hold keys, each its own (%s)", async (mode) => {
  const phone = await demo.share("keys", mode);
  const [arrows, button, box, fire] = await Promise.all([0, 1, 2, 3].map((i) => phone.control(i)));
  const inLeft = arrows.x - arrows.width / 4;
  const inRight = arrows.x + arrows.width / 4;
  const steps: [() => Promise<void>, string][] = [
    [() => phone.press(1, inLeft, arrows.y), `keyDown ${LEFT}`],
    [() => phone.press(2, button.x, button.y), `keyDown ${A}`],
    [() => phone.slide(1, inRight, arrows.y), `keyUp ${LEFT}, keyDown ${RIGHT}`],
    [() => phone.slide(2, button.x - 2 * button.width, button.y), `keyUp ${A}`],
    [() => phone.lift(2), ""],
    [() => phone.press(2, box.x, box.y), `keyDown ${SPACE}`],
    [() => phone.lift(2), ""],
    [() => phone.press(2, box.x, box.y), `keyDown ${SPACE}`],
    [() => phone.lift(2), `keyUp ${SPACE}`],
    [() => phone.lift(1), `keyUp ${RIGHT}`],
    [() => phone.press(1, 400, 200), "mouseDown, touchBegin"],
    [() => phone.press(2, fire.x, fire.y), `keyDown ${X}`],
    [() => phone.lift(1), "mouseUp, click, touchEnd"],
    [() => phone.lift(2), `keyUp ${X}`],
  ];
  for (const [gesture, heard] of steps) expect(await touched(phone, gesture)).toBe(heard);
});

test("no key stays down when the page turns or disappears under the fingers", async () => {
  const phone = await demo.open("keys", "auto");
  const { page } = phone;
  const press = async () => {
    const [arrows, button] = [await phone.control(0), await phone.control(1)];
    await phone.press(1, button.x, button.y);
    await phone.press(2, arrows.x, arrows.y + arrows.height / 4);
  };
  await touched(phone, press);
  await page.setViewportSize({ width: 450, height: 800 });
  await page.waitForFunction(() => {
    field.stage!._clock.advance(0, false);
    return heard.includes("resize");
  });
  expect(await phone.heard()).toBe(`keyUp ${DOWN}, keyUp ${A}, viewport, resize`);
  const lift = async () => {
    await phone.lift(1);
    await phone.lift(2);
  };
  expect(await touched(phone, lift)).toBe("");

  await touched(phone, press);
  const hide = () =>
    page.evaluate(() => {
      Object.defineProperty(document, "hidden", { value: true });
      document.dispatchEvent(new globalThis.Event("visibilitychange"));
    });
  expect(await touched(phone, hide)).toContain(`keyUp ${DOWN}, keyUp ${A}`);
  await page.context().close();
});

/** From which part of a control to which one the finger goes, in halves of its size. */
type Way = readonly [x: number, y: number, toX: number, toY: number];

test.each<[set: string, gestures: [index: number, way: Way, heard: string][]]>([
  [
    "sticks",
    [
      [0, [0, 0, 1, 0], "joystickStart, joystickEnd"],
      [1, [0, 0, 0.2, -0.8], `keyDown ${UP}, keyUp ${UP}`],
      [2, [0, 0, 0, 1], "cameraStart, cameraEnd"],
    ],
  ],
  [
    "driving",
    [
      [0, [-0.5, 0.5, 0.5, -0.5], `keyDown ${UP}, keyUp ${UP}, keyDown ${DOWN}, keyUp ${DOWN}`],
      [1, [0, 0, 0, 3], `keyDown ${W}, keyUp ${W}`],
      [2, [0, -0.5, 1, 0], "rotateStart, rotateEnd"],
      [3, [0, -0.5, 1, 0], `keyDown ${RIGHT}, keyUp ${RIGHT}`],
    ],
  ],
])("%s follow the finger that holds them", async (set, gestures) => {
  const phone = await demo.open(set, "auto");
  for (const [index, [x, y, toX, toY], heard] of gestures) {
    const control = await phone.control(index);
    const at = (right: number, down: number) =>
      [control.x + (right * control.width) / 2, control.y + (down * control.height) / 2] as const;
    const gesture = async () => {
      await phone.press(1, ...at(x, y));
      await phone.slide(1, ...at(toX, toY));
      await phone.follow();
      await phone.lift(1);
    };
    expect(await touched(phone, gesture), `control ${index}`).toBe(heard);
  }
  await phone.page.context().close();
});

test.each(["auto", "window"])("a focused object gets the keys first (%s)", async (mode) => {
  const phone = await demo.share("keys", mode);
  const { x, y } = await phone.control(1);
  await phone.page.evaluate(() => {
    field.stage!.focus = field;
  });
  const press = () => phone.press(1, x, y);
  expect(await touched(phone, press)).toBe(`field keyDown ${A}, keyDown ${A}`);
  const lift = () => phone.lift(1);
  expect(await touched(phone, lift)).toBe(`field keyUp ${A}, keyUp ${A}`);
  await phone.page.evaluate(() => {
    field.stage!.focus = null;
  });
});

test("the publisher's buttons stand in their corners and open what the SDK has", async () => {
  const look = () => buttons.map(({ x, y, visible, buttonMode }) => [x, y, visible, buttonMode]);
  const alone = await demo.open("none", "auto");
  expect(await alone.page.evaluate(look)).toEqual([
    [565, 460, true, false],
    [58, 447, false, true],
  ]);
  await alone.page.context().close();

  const phone = await demo.open("none", "auto", () => {
    const ui = {
      isElementAvailable: () => true,
      isElementInteractive: () => true,
      openElement: (name: string) => heard.push(`open ${name}`),
    };
    Object.assign(globalThis, { Varnok: { ui } });
  });
  const tap = async () => {
    // The page is a little lower than the area.
    await phone.page.touchscreen.tap(565, 448);
    await phone.page.touchscreen.tap(58, 447);
  };
  const opened = (await touched(phone, tap))
    .split(", ")
    .filter((event) => event.startsWith("open"));
  expect(opened).toEqual(["open logo", "open moregames"]);
  await phone.page.context().close();
});
