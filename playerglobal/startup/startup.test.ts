/*
 * Exercises the start of a program with the steps in parts replaced by fakes. Each fake pushes a
 * mark onto steps, and the tests compare that list with the expected order of context, assets and
 * stage. The fakes sit on one shared object, so they are set before each test and the former steps
 * are put back after it. The later tests cover the time limit, the compiler constants and classes
 * defined at run time, and use none of the fakes.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { compiler } from "../kernel/compiler";
import { Error } from "../kernel/errors/Error";
import { settings } from "../kernel/settings";
import type { WebGLContext2D } from "../render/WebGLContext2D";
import "./asc";
import { createStage } from "./createStage";
import { parts } from "./parts";
import { withTimeLimit } from "./timeLimit";

/**
 * Copied while the module loads, before a test has changed parts, so that afterEach can restore
 * it.
 */
const empty = { ...parts };
let steps: unknown[];

beforeEach(() => {
  steps = [];
  document.body.innerHTML = '<div id="game">loading</div>';
  vi.spyOn(console, "error").mockImplementation(() => {});
  parts.createContext = (canvas) => {
    steps.push("context");
    // Adds true to the list when the back buffer is as wide as the canvas, which the order test
    // expects right after "context".
    const configureBackBuffer = (width: number) => steps.push(width === canvas.width);
    return { configureBackBuffer } as unknown as WebGLContext2D;
  };
  parts.constructAssets = async () => {
    steps.push(asc.cppInitialized ? "assets" : "assets too early");
  };
  parts.createStage = (_main, width, _height, variables, { parent }) => {
    steps.push("stage");
    return { width, variables, parent };
  };
});
afterEach(() => {
  Object.assign(parts, empty);
  settings.release = true;
  vi.restoreAllMocks();
});

test("the runtime starts in order and hands over the stage", async () => {
  const stage = await new Promise((resolve) =>
    createStage({ parent: "game", width: 650 }, { level: 1 }, null, resolve),
  );
  expect(stage).toEqual({ width: 650, variables: { level: 1 }, parent: "game" });
  expect(steps).toEqual(["context", true, "assets", "stage"]);
  expect(asc.getCtx()).toBe(asc.getCtx(0));
  expect([asc.projectName, compiler.arguments["default-frame-rate"]]).toEqual(["Wumbas", "24"]);
});

test("a failing step shows the error screen in place of the program", async () => {
  parts.constructAssets = () => Promise.reject(new Error("broken bundle"));
  settings.release = false;
  createStage({ parent: "game" });
  await expect.poll(() => document.getElementById("game")?.textContent).toContain("broken bundle");
  expect(steps).not.toContain("stage");
});

test("a step that hangs fails after its time, of which none passes on a hidden page", async () => {
  vi.useFakeTimers();
  const hidden = vi.spyOn(document, "hidden", "get").mockReturnValue(true);
  const failure = vi.fn();
  // The limit counts ticks of one second and skips those on a hidden page, so after a hidden
  // minute all 5 are still left; five visible ticks then use them up.
  withTimeLimit(new Promise(() => {}), "Waiting", 5).catch(failure);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(failure).not.toHaveBeenCalled();
  hidden.mockReturnValue(false);
  await vi.advanceTimersByTimeAsync(5_000);
  expect(String(failure.mock.lastCall)).toContain("Waiting did not end within 5 seconds.");
  vi.useRealTimers();
});

test("only the first compiler arguments count, and their constants are read", async () => {
  // The query makes the module loader create a second instance, whose arguments have not been set
  // by the start of another test.
  const { compiler: fresh } = await import("../kernel/compiler?fresh" as "../kernel/compiler");
  fresh.arguments = {
    define:
      "CONFIG::a,true CONFIG::b,!CONFIG::a CONFIG::c,'x,y' CONFIG::d,.5 CONFIG::e,no CONFIG::f, g,1",
  };
  fresh.arguments = { define: "CONFIG::z,1" };
  // CONFIG::b is the opposite of a, so false; the quotes keep the comma inside c; "no" counts as
  // false. The entry f without a value and g without the prefix are left out.
  expect(fresh.CONFIG).toEqual({ a: true, b: false, c: "x,y", d: 0.5, e: false });
});

test("scripts outside the bundle define classes at run time", () => {
  const provided = asc.provide(["outside.shapes.Circle"]);
  const { shapes } = asc.scope("outside").value as { shapes: Record<string, unknown> };
  expect(shapes.Circle).toBeUndefined();
  class Circle {
    radius!: number;
  }
  const ran = vi.fn();
  // The callback does not run here but at the first use of the class, and then only once.
  asc.stb(Circle, () => {
    asc.clp$(Circle, { radius: 3 });
    ran();
  });
  shapes.Circle = Circle;
  asc.initialize(provided);
  expect(ran).not.toHaveBeenCalled();
  expect(asc.definition("outside.shapes::Circle")).toBe(Circle);
  expect(shapes.Circle).toBe(Circle);
  expect(ran).toHaveBeenCalledTimes(1);
  expect([String(Circle), new Circle().radius]).toEqual(["[class Circle]", 3]);
});
