/*
 * Plays short finger traces on real controls and compares what the stage hears with what is
 * expected. Key events go into one shared log as signs; stick and wheel events are collected by
 * the tests that need them. Timers are fake, so time passes only through pass, and each control
 * made by placed is let go after its test.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { Stage } from "zovir/display";
import { EventDispatcher, type KeyboardEvent } from "zovir/events";
import { scheduler } from "../../playerglobal/kernel/async";
import { GamepadEventsDispatcher } from "../events/GamepadEventsDispatcher";
import type { GamepadRotateEvent } from "../events/GamepadRotateEvent";
import type { StickEvent } from "../events/stickEvents";
import type { BaseControl } from "./BaseControl";
import { ControlArrows } from "./ControlArrows";
import { ControlButton } from "./ControlButton";
import { ControlJoystick } from "./ControlJoystick";
import { ControlPedal } from "./ControlPedal";
import { ControlPedalGas } from "./ControlPedalGas";
import { ControlWheelRotate } from "./ControlWheelRotate";

const stage = Object.assign(new EventDispatcher(), { focus: null }) as unknown as Stage;
let log: string[] = [];
const names: Readonly<Record<number, string>> = { 37: "<", 38: "^", 39: ">", 40: "v", 83: "S" };
// Looks up the log variable at each event, so beforeEach may put a new array there while the
// listener stays.
stage.addEventListener("keyDown", (event: KeyboardEvent) => log.push(`+${names[event.keyCode]}`));
stage.addEventListener("keyUp", (event: KeyboardEvent) => log.push(`-${names[event.keyCode]}`));
GamepadEventsDispatcher.setStage(stage);

beforeEach(() => {
  log = [];
  vi.useFakeTimers();
});
afterEach(() => {
  // Let go while the fake timers are still in place, because a held key has a timer running. The
  // splice empties the list, so the next test starts without old controls.
  for (const control of used.splice(0)) control.letGo();
  vi.useRealTimers();
});
const used: BaseControl[] = [];

/** A square of 100, which can be touched as far as it goes. */
function placed<C extends BaseControl>(control: C): C {
  used.push(control);
  Object.assign(control.model.controlBounds, { width: 100, height: 100 });
  Object.assign(control.model.controlHitArea, { width: 100, height: 100 });
  return control;
}

/** "1:20,50" puts a finger down or moves it there, "1" lifts it. */
function touch(control: BaseControl, trace: string): void {
  for (const step of trace.split(" ")) {
    const [finger, x, y] = step.split(/[:,]/).map(Number);
    const isHeld = control.isControlPressed(finger);
    // A finger that already lost its control, say by sliding too far, lifts without a sound:
    // neither a key nor "no" is logged.
    if (x === undefined) {
      if (isHeld) control.onMouseUp(0, 0, finger);
    } else if (isHeld) control.onMouseMove(x, y, finger);
    else if (control.hitTest(x, y)) control.onMouseDown(x, y, finger);
    else log.push("no");
  }
}

const level = () => {
  const arrows = new ControlArrows();
  arrows.setButtonVisible(38, false);
  arrows.setButtonVisible(40, false);
  return arrows;
};

// In the last column "+" is a key going down, "-" one going up, and "no" a touch that the control
// refused. For the edge of the button: its middle is at 50, so 90 is 40 away and still holds,
// while 101 is 51 away and lets go.
test.each<[string, () => BaseControl, trace: string, heard: string]>([
  [
    "each arrow has one finger",
    () => new ControlArrows(),
    "1:20,50 2:10,50 2:50,20 1 2",
    "+< no +^ -< -^",
  ],
  [
    "three fingers are enough",
    () => new ControlArrows(),
    "1:20,50 2:50,20 3:80,50 4:50,80",
    "+< +^ +> no",
  ],
  ["a corner is up before it is right", () => new ControlArrows(), "1:60,40 1:61,40", "+^ -^ +>"],
  ["a finger that is far away lets go", () => new ControlArrows(), "1:20,50 1:-60,50 1", "+< -<"],
  ["two arrows have no middle", level, "1:50,50 1:49,10 1:60,95", "no +< -< +>"],
  [
    "a button lets go at its edge",
    () => new ControlButton(),
    "1:50,50 1:90,50 1:101,50 1",
    "+S -S",
  ],
  [
    "a held button takes no other finger",
    () => new ControlButton(),
    "1:50,50 2:40,50 1",
    "+S no -S",
  ],
  [
    "left, the gas is outside",
    () => new ControlPedal("left"),
    "1:10,90 2:90,20 1 2",
    "+^ +v -^ -v",
  ],
  [
    "right, the brake is outside",
    () => new ControlPedal("right"),
    "1:10,20 1:90,90 1",
    "+v -v +^ -^",
  ],
  ["a pedal is kept outside", () => new ControlPedal("left"), "1:10,90 1:300,300 1", "+^ -^"],
])("%s", (_, make, trace, heard) => {
  // No time passes during a trace, so no repeats get into the log.
  touch(placed(make()), trace);
  expect(log.join(" ")).toBe(heard);
});

test("what is switched off lets go of its key, and presses none when it comes back", () => {
  const arrows = placed(new ControlArrows());
  touch(arrows, "1:20,50 2:50,20");
  arrows.setButtonEnabled(37, false);
  // The splice also empties the log, so the last check sees only what came after it.
  expect(log.splice(0).join(" ")).toBe("+< +^ -<");
  // Hiding the whole control lets go of the up arrow, which the second finger still held.
  arrows.visible = false;
  arrows.visible = true;
  arrows.setButtonEnabled(37, true);
  expect(log.join(" ")).toBe("-^");
});

/** With a movie frame for each step. */
function pass(milliseconds: number, step = 10): void {
  for (let time = 0; time < milliseconds; time += step) {
    vi.advanceTimersByTime(step);
    scheduler.resolve();
  }
}

test("a held key repeats like one of a keyboard", () => {
  const button = placed(new ControlButton());
  touch(button, "1:50,50");
  // Just short of the 400 milliseconds before the first repeat.
  pass(390);
  expect(log.join(" ")).toBe("+S");
  // Now at 510: repeats came at 400, 450 and 500, which makes four with the first press.
  pass(120);
  expect(log.join(" ")).toBe("+S +S +S +S");
  touch(button, "1");
  pass(1000);
  expect(log.join(" ")).toBe("+S +S +S +S -S");
});

test("the dial of the gas goes up with it and comes down again", () => {
  const gas = placed(new ControlPedalGas("left", 83));
  expect([gas.model.angle, gas.model.viewAngle]).toEqual([-90, -90]);
  touch(gas, "1:50,50");
  // Enough for one step of 17 milliseconds, which closes a third of the gap from 0 to 100.
  pass(20);
  expect(gas.model.viewAcceleration).toBeCloseTo(100 / 3);
  // Each step leaves two thirds of the gap. After 14 steps about 0.34 of 100 is left, less than
  // the snap of 0.5, so the next step closes it.
  pass(1000);
  expect(gas.model.viewAngle).toBe(90);
  touch(gas, "1");
  pass(1000);
  expect(gas.model.viewAngle).toBe(-90);
});

test("a stick tells its way from -1 to 1, along its axes only", () => {
  const told: string[] = [];
  for (const type of ["joystickStart", "joystickChange", "joystickEnd"]) {
    stage.addEventListener(type, ({ velocityX, velocityY, angle }: StickEvent) =>
      told.push(`${type} ${velocityX} ${velocityY} ${angle}`),
    );
  }
  const stick = placed(new ControlJoystick("left", -1, false));
  // At 500 the finger is 9 half-widths to the right, which is cut to 1. At 20 it is 0.6 to the
  // left, just the knob's whole way, so -1. The heights 80 and 0 change nothing, and the end keeps
  // the last angle.
  touch(stick, "1:50,50 1:500,80 1:20,0 1");
  expect(told).toEqual([
    "joystickStart 0 0 0",
    "joystickChange 1 0 0",
    "joystickChange -1 0 180",
    "joystickEnd 0 0 180",
  ]);
});

test("a wheel turns with the finger, as far as it goes, and back by itself", () => {
  const angles: number[] = [];
  for (const type of ["rotateStart", "rotateChange", "rotateEnd"]) {
    stage.addEventListener(type, ({ angle }: GamepadRotateEvent) => angles.push(Math.round(angle)));
  }
  const wheel = placed(new ControlWheelRotate());
  // Around the middle at 50,50 the finger points to 270, 0, 90 and 0 degrees. The first move is a
  // turn of -270, taken as 90; the second would make 180 but stops at 90; the third goes back by
  // 90 to 0. What went beyond the stop is not remembered.
  touch(wheel, "1:50,25 1:75,50 1:50,75 1:75,50 1");
  expect(angles).toEqual([0, 90, 90, 0, 0]);
  expect(wheel.model.viewAngle).toBe(0);
  const loose = placed(new ControlWheelRotate("left", false));
  // The wheel stops at 90, yet its angle reads 0 because no finger holds it.
  loose.angle = 120;
  expect([loose.model.angle, loose.angle]).toEqual([90, 0]);
});
