/*
 * Checks key character codes, the page's cursor and the touch input mode against a page's document
 * and navigator. `Mouse`, `Multitouch` and `stageHook` keep state between calls, so the steps
 * within a test build on each other.
 */
import { afterEach, describe, expect, test, vi } from "vitest";
import { type StageHook, stageHook } from "../stageHook";
import { Keyboard } from "./Keyboard";
import { Mouse } from "./Mouse";
import { MouseCursor } from "./MouseCursor";
import { Multitouch } from "./Multitouch";

afterEach(() => {
  // The hook is shared by the whole module; left set, it could reach later tests.
  stageHook.current = null;
  vi.restoreAllMocks();
});

// Each row gives the key, its key code and the expected character code. F15 has key code 126, yet
// must not give a character; `toString` catches a lookup that finds inherited names.
test.each([
  ["Delete", 46, 127],
  ["ArrowLeft", 37, 0],
  ["Enter", 13, 13],
  ["é", 0, 233],
  ["A", 65, 65],
  ["F15", 126, 0],
  ["ContextMenu", 93, 0],
  ["toString", 0, 0],
])("the %s key has its character code", (key, keyCode, code) => {
  const event = new globalThis.KeyboardEvent("keydown", { key, keyCode });
  expect(Keyboard.__getCharCode(event)).toBe(code);
});

test("the page shows the stage's cursor before the program's, and none while hidden", () => {
  const shown = () => document.body.style.cursor;
  Mouse.cursor = MouseCursor.HAND;
  expect(shown()).toBe("grab");
  Mouse.systemCursor = MouseCursor.BUTTON;
  expect(shown()).toBe("pointer");
  Mouse.cursor = MouseCursor.IBEAM;
  expect(shown()).toBe("pointer");

  Mouse.hide();
  Mouse.systemCursor = null;
  expect(shown()).toBe("none");
  stageHook.current = { isMouseDisabled: true } as Partial<StageHook> as StageHook;
  // With the mouse disabled, hiding no longer hides: the page shows the I-beam set earlier.
  Mouse.hide();
  expect(shown()).toBe("text");

  Mouse.show();
  expect(() => {
    Mouse.cursor = "constructor";
  }).toThrow(expect.objectContaining({ errorID: 2008 }));
});

describe("touch input", () => {
  test("is taken on touch devices only, and never as gestures", () => {
    const points = vi.spyOn(navigator, "maxTouchPoints", "get").mockReturnValue(0);
    Multitouch.inputMode = "touchPoint";
    expect(Multitouch.inputMode).toBe("none");
    points.mockReturnValue(5);
    Multitouch.inputMode = "gesture";
    expect(Multitouch.inputMode).toBe("none");
    Multitouch.inputMode = "touchPoint";
    expect(Multitouch.inputMode).toBe("touchPoint");
  });
});
