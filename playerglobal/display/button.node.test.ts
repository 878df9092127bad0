/*
 * Drives buttons, clips and debug views through their public calls and checks the state each step
 * leaves behind. The button and view tests are sequences: an expectation depends on the calls
 * before it, so steps can't be reordered on their own.
 */
import { expect, test } from "vitest";
import { MouseEvent } from "../events/input/MouseEvent";
import { DisplayObjectContainer } from "./DisplayObjectContainer";
import { renderAtlas, renderDraw } from "./debugSwitches";
import { MovieClip } from "./MovieClip";
import { Scene } from "./Scene";
import { SimpleButton } from "./SimpleButton";

test("a button follows the pointer, except one that was pressed elsewhere", () => {
  let restarts = 0;
  class Clip extends MovieClip {
    override gotoAndPlay(): void {
      restarts++;
    }
  }
  const [up, over, down] = [new DisplayObjectContainer(), new Clip(), new DisplayObjectContainer()];
  const button = new SimpleButton(up, over, down);
  const after = (type: string, buttonDown = false) => {
    const event = new MouseEvent(type);
    event.buttonDown = buttonDown;
    button.__dispatchMouse(event);
    return button.__internal.__currentState;
  };
  // The pointer arrives with its button already down, so the up state stays until the release.
  expect(after("mouseOver", true)).toBe(up);
  expect(after("mouseUp")).toBe(over);
  expect(after("mouseDown")).toBe(down);
  expect(after("mouseUp")).toBe(over);
  expect(after("mouseOut")).toBe(up);
  expect(after("mouseOver")).toBe(over);
  // The over state was entered three times, by two releases and one plain mouseOver, and restarted
  // its clip on each entry.
  expect(restarts).toBe(3);

  const shelf = new DisplayObjectContainer();
  const other = shelf.addChild(new DisplayObjectContainer());
  // The over state is showing, so the new one appears at once, and it leaves its former parent.
  button.overState = other;
  expect([button.__internal.__currentState, shelf.numChildren]).toEqual([other, 0]);
  button.upState = null;
  expect(button.__internal.__currentState).toBe(other);
});

test("a clip without a timeline goes to any frame and to no label", () => {
  const clip = new MovieClip();
  clip.gotoAndStop(7);
  // A numeric string counts as a frame number, not as a label.
  clip.gotoAndPlay("3");
  for (const frame of ["intro", 1.5]) {
    expect(() => clip.gotoAndStop(frame)).toThrow(`Frame label ${frame} not found.`);
  }
  expect(new Scene("name", [], 4)).toMatchObject({ name: null, labels: [], numFrames: 4 });
});

test("a view that is switched off lets the movie run, whatever other view is marked", () => {
  // The last call clears `renderDebug` but leaves the `renderDraw` flag set. The next `renderDraw`
  // must still answer true, since a view is on only while both flags are.
  expect([renderDraw(), renderAtlas(), renderAtlas()]).toEqual([true, true, false]);
  expect(renderDraw()).toBe(true);
  expect(renderDraw()).toBe(false);
});
