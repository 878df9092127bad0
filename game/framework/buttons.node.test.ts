/*
 * Tests the level button, the window and the publisher's button on a bare stage, with events
 * dispatched by hand. Clips made here replace the drawn symbols and only note which frame was
 * asked for, so a button's look can be read back as plain values.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { MovieClip, SimpleButton, Sprite } from "zovir/display";
import { MouseEvent } from "zovir/events";
import { Stage } from "../../playerglobal/display/Stage";
import { settings } from "../settings";
import type { BaseGame } from "../sound/BaseGame";
import { BaseWindow } from "./BaseWindow";
import { BtnLevel } from "./BtnLevel";
import { SponsorBtn } from "./SponsorBtn";
import { theGame } from "./theGame";

/** A clip that remembers the frame, with children as fields. */
class Clip extends MovieClip {
  frame: number | string = 1;

  constructor(children: Readonly<Record<string, Sprite>> = {}) {
    super();
    for (const child of Object.values(children)) this.addChild(child);
    Object.assign(this, children);
  }

  override gotoAndStop(frame: number | string): void {
    this.frame = frame;
  }
}

// Vitest lifts this call above the imports, so the factory runs before Clip is defined. Clip may
// be named only inside functions that are called later, as create is.
vi.mock("../symbols/create", () => ({
  create: () => {
    const marks = () => ({ current_mc: new Clip(), won_mc: new Clip(), locked_mc: new Clip() });
    const state = () => new Clip({ nums_mc: new Clip({ picture: new Sprite() }), ...marks() });
    return new Clip({ up_mc: state(), over_mc: state(), down_mc: state() });
  },
}));

let stage: Stage;
beforeEach(() => {
  stage = new Stage();
});

/** The state that shows, its look, its number and the colour of that. */
function look({ i_mc }: BtnLevel) {
  const states = Object.entries({ up: i_mc.up_mc, over: i_mc.over_mc, down: i_mc.down_mc });
  // Splits off the first visible state; any further one lands in others, which must be empty,
  // since exactly one state may show.
  const [[state, clip], ...others] = states.filter(([, { visible }]) => visible);
  const numbers = clip.nums_mc as unknown as Clip;
  const { color } = numbers.getChildAt(0)!.transform.colorTransform!;
  expect(others).toEqual([]);
  return [state, (clip as unknown as Clip).frame, numbers.frame, color.toString(16)];
}

/** What it wears besides its number. */
function marks({ i_mc: { up_mc } }: BtnLevel): string[] {
  const { current_mc: current, won_mc: won, locked_mc: locked } = up_mc;
  return Object.entries({ current, won, locked }).flatMap(([mark, { visible }]) =>
    visible ? [mark] : [],
  );
}

test("a level's button shows its number, its place in the game and the pointer", () => {
  const button = new BtnLevel();
  button.num = 4;
  stage.addChild(button);
  expect([look(button), button.buttonMode]).toEqual([["up", 2, 4, "ffffff"], true]);
  expect(marks(button)).toEqual([]);
  // The number shown can differ from the level's own: num stays 4 while the button reads 3.
  button.displayNum = 3;
  button.showNum(true);
  expect([look(button), button.buttonMode]).toEqual([["up", 2, 3, "e1d2b1"], false]);
  expect(marks(button)).toEqual(["locked"]);
  // Won and current together lift the lock: that mark goes, the pointer returns and the number
  // changes colour.
  button.isWon = true;
  button.showCurrent(true);
  expect([look(button)[3], button.buttonMode]).toEqual(["ffff99", true]);
  expect(marks(button)).toEqual(["current", "won"]);

  const { MOUSE_OVER, MOUSE_DOWN, MOUSE_UP, MOUSE_OUT } = MouseEvent;
  // Releasing the mouse gives "over", as the pointer is still on the button; leaving while pressed
  // goes straight to "up".
  const states = [MOUSE_OVER, MOUSE_DOWN, MOUSE_UP, MOUSE_DOWN, MOUSE_OUT].map((type) => {
    button.dispatchEvent(new MouseEvent(type));
    return look(button)[0];
  });
  expect(states).toEqual(["over", "down", "over", "down", "up"]);
});

class WindowClip extends Clip {
  constructor() {
    super();
    const button = new SimpleButton();
    button.name = "close_btn";
    this.addChild(button);
  }
}

test("a window covers the game, lets no click past it, and tells once that it closes", () => {
  const window = new BaseWindow(WindowClip);
  const below = vi.fn();
  const closed = vi.fn();
  window.x = 100;
  stage.addChild(window);
  stage.addEventListener(MouseEvent.CLICK, below);
  window.addEventListener(BaseWindow.CLOSE_EVENT, closed);
  const { left, right, top, bottom } = window.fon_mc!.getBounds(stage);
  // The cover reaches 500 units past the area of 650 × 500 on each side. It is measured on the
  // stage, so the window's own x of 100 must not shift it.
  expect([left, right, top, bottom]).toEqual([-500, 1150, -500, 1000]);
  expect(window.getChildAt(0)).toBe(window.fon_mc);
  // The event bubbles, so the stage would hear it if the cover did not stop it.
  window.fon_mc!.dispatchEvent(new MouseEvent(MouseEvent.CLICK, true));
  expect(below).not.toHaveBeenCalled();
  window.close_btn!.dispatchEvent(new MouseEvent(MouseEvent.CLICK, true));
  expect([window.closedByMouse, window.parent]).toEqual([true, null]);
  // Closing a window that is already closed sends no second event, but closedByMouse now tells of
  // this later call.
  window.closeWindow();
  expect([window.closedByMouse, closed.mock.calls.length]).toEqual([false, 1]);
});

test.each([SimpleButton, Clip])("a publisher's logo leads to its page, be it a %o", (logo) => {
  const gotoSponsor = vi.fn();
  theGame.current = { gotoSponsor } as unknown as BaseGame;
  // With only a logo given, scale and offset fall back to 1 and 0.
  settings.sponsorBranding = { logo };
  const button = new SponsorBtn(true);
  stage.addChild(button);
  // Dispatched on the logo itself, so the click reaches the button only by bubbling, whichever
  // kind of object the logo is.
  button.getChildAt(0)!.dispatchEvent(new MouseEvent(MouseEvent.CLICK, true));
  expect([button.buttonMode, gotoSponsor.mock.calls.length]).toEqual([true, 1]);
});
