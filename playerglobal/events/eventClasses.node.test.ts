/*
 * Checks the event classes side by side: how they print and clone, where they lie on the stage,
 * what they refuse, and how a pooled event is reused. The imported Event and Error hide the
 * globals of those names, so the browser's own event type is written as globalThis.Event. The only
 * state shared between tests is the stage hook, which is reset after each, and the static pools.
 */
import { afterEach, describe, expect, test, vi } from "vitest";
import type { Point } from "../display/geometry/Point";
import { Error } from "../kernel/errors/Error";
import { AsyncErrorEvent } from "./AsyncErrorEvent";
import { DataEvent } from "./DataEvent";
import { ErrorEvent } from "./ErrorEvent";
import type { Event } from "./Event";
import { EventDispatcher } from "./EventDispatcher";
import { FullScreenEvent } from "./FullScreenEvent";
import { HTTPStatusEvent } from "./HTTPStatusEvent";
import { IOErrorEvent } from "./IOErrorEvent";
import { AccelerometerEvent } from "./input/AccelerometerEvent";
import { DeviceRotationEvent } from "./input/DeviceRotationEvent";
import { FocusEvent } from "./input/FocusEvent";
import { GeolocationEvent } from "./input/GeolocationEvent";
import { KeyboardEvent } from "./input/KeyboardEvent";
import { MouseEvent } from "./input/MouseEvent";
import { NativeDragEvent } from "./input/NativeDragEvent";
import { ScreenMouseEvent } from "./input/ScreenMouseEvent";
import { TouchEvent } from "./input/TouchEvent";
import { TransformGestureEvent } from "./input/TransformGestureEvent";
import { NetStatusEvent } from "./NetStatusEvent";
import { ProgressEvent } from "./ProgressEvent";
import { StageOrientationEvent } from "./StageOrientationEvent";
import { StatusEvent } from "./StatusEvent";
import { type StageHook, stageHook } from "./stageHook";
import { TextEvent } from "./TextEvent";
import { TimerEvent } from "./TimerEvent";
import { UncaughtErrorEvent } from "./UncaughtErrorEvent";

afterEach(() => {
  // The hook is module state; a mock left in it would receive the redraw requests of later tests.
  stageHook.current = null;
});

/**
 * The part that each printed row has in common. The rows all end up bubbling and not cancelable,
 * some by explicit arguments and some, like the focus event, by their defaults.
 */
const head = 'type="t" bubbles=true cancelable=false';

// Each row pairs an event with its exact text. Events that were never dispatched already print
// phase 2, and some classes leave the phase out. The key code -1 comes out as 4294967295 because
// it is kept as an unsigned 32-bit number. IOErrorEvent is given the id 7 but does not print it.
test.each<[Event, string]>([
  [new TextEvent("t", true, false, "a"), `[TextEvent ${head} eventPhase=2 text="a"]`],
  [
    new ErrorEvent("t", true, false, "a", 7),
    `[ErrorEvent ${head} eventPhase=2 text="a" errorID=7]`,
  ],
  [new IOErrorEvent("t", true, false, "a", 7), `[IOErrorEvent ${head} eventPhase=2 text="a"]`],
  [
    new AsyncErrorEvent("t", true, false, "a", new Error("e", 1034)),
    `[AsyncErrorEvent ${head} text="a" error=Error: e]`,
  ],
  [new DataEvent("t", true, false, "a"), `[DataEvent ${head} eventPhase=2 data="a"]`],
  [new NetStatusEvent("t", true, false, null), `[NetStatusEvent ${head} info=null]`],
  [
    new HTTPStatusEvent("t", true, false, 404),
    `[HTTPStatusEvent ${head} eventPhase=2 status=404 redirected=false responseURL=null]`,
  ],
  [
    new ProgressEvent("t", true, false, 1, 2),
    `[ProgressEvent ${head} eventPhase=2 bytesLoaded=1 bytesTotal=2]`,
  ],
  [
    new StatusEvent("t", true, false, "c", "l"),
    `[StatusEvent ${head} eventPhase=2 code="c" level="l"]`,
  ],
  [new TimerEvent("t", true), `[TimerEvent ${head} eventPhase=2]`],
  [
    new FullScreenEvent("t", true, false, true),
    `[FullScreenEvent ${head} eventPhase=2 fullScreen=true interactive=false]`,
  ],
  [
    new KeyboardEvent("t", true, false, 97, -1, 1, true),
    `[KeyboardEvent ${head} eventPhase=2 charCode=97 keyCode=4294967295 keyLocation=1 ctrlKey=true altKey=false shiftKey=false]`,
  ],
  [
    new FocusEvent("t"),
    `[FocusEvent ${head} eventPhase=2 relatedObject=null shiftKey=false keyCode=0 direction="none"]`,
  ],
  [
    new StageOrientationEvent("t", true, false, "a", "b"),
    `[StageOrientationEvent ${head} eventPhase=2 beforeOrientation="a" afterOrientation="b"]`,
  ],
  [
    new AccelerometerEvent("t", true, false, 1, 2, 3, 4),
    `[AccelerometerEvent ${head} timestamp=1 accelerationX=2 accelerationY=3 accelerationZ=4]`,
  ],
  [
    new ScreenMouseEvent("t", true, false, 5, 6),
    `[ScreenMouseEvent ${head} screenX=5 screenY=6 ctrlKey=false altKey=false shiftKey=false buttonDown=false commandKey=false controlKey=false]`,
  ],
])("%s prints its fields, and so does its clone", (event, text) => {
  expect(String(event)).toBe(text);
  const clone = event.clone();
  // The text alone would not prove the class, since it holds only a printed name.
  expect(clone.constructor).toBe(event.constructor);
  expect(String(clone)).toBe(text);
});

test("an uncaught error takes its text from the error, and clones to a plain error event", () => {
  const event = new UncaughtErrorEvent("uncaughtError", true, true, new Error("e", 5));
  // Only the message is handed to the base class, so the error's own id 5 is not taken over and
  // errorID stays 0.
  expect([event.text, event.errorID]).toEqual(["e", 0]);
  expect(event.clone().constructor).toBe(ErrorEvent);
  const source = new ErrorEvent("error", false, false, "from the event");
  // An error event has its words in text and not in message, which is the second place looked at.
  expect(new UncaughtErrorEvent("uncaughtError", true, true, source).text).toBe("from the event");
});

test("clones share lists and leave out what was set after construction", () => {
  const status = new HTTPStatusEvent("t");
  // toBe compares identity: the list itself is passed on, so a change made through the clone shows
  // in the original too.
  expect((status.clone() as HTTPStatusEvent).responseHeaders).toBe(status.responseHeaders);
  const rotation = new DeviceRotationEvent("t", false, false, 0, 0, 0, 0, [1]);
  expect((rotation.clone() as DeviceRotationEvent).quaternion).toBe(rotation.quaternion);
  const gesture = new TransformGestureEvent("t");
  gesture.velocity = 3;
  // velocity was assigned after construction, so the clone falls back to NaN and not to 3.
  expect((gesture.clone() as TransformGestureEvent).velocity).toBeNaN();
  expect(new GeolocationEvent("t").latitude).toBe(0);
});

describe("positions", () => {
  // Stands in for a display object: a fixed shift by 100 and 200 makes it plain which axis was
  // mapped and that the mapping ran once.
  class Placed extends EventDispatcher {
    __localToGlobal(position: Point, result: Point): Point {
      return result.__setTo(position.x + 100, position.y + 200);
    }
  }

  test.each([MouseEvent, TouchEvent])("%s is placed on the stage by its target", (Kind) => {
    const event = new Kind("t");
    // Without a target and with no local position given, there is nothing to place. toEqual treats
    // NaN as equal to NaN.
    expect([event.stageX, event.stageY]).toEqual([Number.NaN, Number.NaN]);
    event.localX = 1;
    event.localY = 2;
    event.target = new EventDispatcher();
    // A target that cannot map points, such as a plain dispatcher, gives 0 and not the local 1 and
    // 2.
    expect([event.stageX, event.stageY]).toEqual([0, 0]);
    event.target = new Placed();
    expect([event.stageX, event.stageY]).toEqual([101, 202]);
  });

  // buttonDown is not passed in either case; it follows from the type of the event.
  test("dragging holds the button until the drop", () => {
    expect(new NativeDragEvent(NativeDragEvent.NATIVE_DRAG_OVER).buttonDown).toBe(true);
    const drop = new NativeDragEvent(NativeDragEvent.NATIVE_DRAG_DROP, false, true, 0, 0);
    expect(drop.buttonDown).toBe(false);
    expect(drop.stageX).toBe(0);
  });
});

test("a related object of a wrong class is refused", () => {
  const event = new MouseEvent("click");
  expect(() => {
    event.relatedObject = {} as never;
  }).toThrow(expect.objectContaining({ errorID: 1034 }));
  // The refused write leaves the old value in place, so the check comes before the assignment.
  expect(event.relatedObject).toBeNull();
});

test("a pooled event comes back without its last input, and is given new values", () => {
  const pool = MouseEvent.__pool;
  const base = { preventDefault: vi.fn() } as Partial<globalThis.Event> as globalThis.Event;
  // After the type and the two flags come the local position 3, 4, no related object, and ctrlKey
  // as true.
  const event = pool.get().__init("mouseDown", true, false, 3, 4, null, true);
  // Set by hand because these two are not among the arguments given to __init above.
  event._base = base;
  event._movementX = 5;
  event.preventDefault();
  event.preventDefault();
  // The second call on the event must not reach the browser's event again.
  expect(base.preventDefault).toHaveBeenCalledOnce();
  pool.release(event);

  const again = pool.get().__init("mouseUp");
  // Being the same object is what gives the next check its meaning; a fresh event would show the
  // defaults anyway.
  expect(again).toBe(event);
  // Each of these four was set to something else in the first round, so a value left behind by
  // release and __init would show.
  expect([again._base, again.movementX, again.localX, again.ctrlKey]).toEqual([
    null,
    0,
    Number.NaN,
    false,
  ]);
});

test("a redraw after an event is asked of the stage", () => {
  // With no hook in place the call must pass quietly; an exception here would fail the test.
  new MouseEvent("t").updateAfterEvent();
  const updateAfterEvent = vi.fn();
  stageHook.current = { updateAfterEvent } as Partial<StageHook> as StageHook;
  new MouseEvent("t").updateAfterEvent();
  expect(updateAfterEvent).toHaveBeenCalledOnce();
});
