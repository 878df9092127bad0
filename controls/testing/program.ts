/**
 * A page with controls over or beside a game, for tests and for looking at. Its address says which:
 * `?set=keys&mode=window`.
 */
import "../../playerglobal/startup/asc";
import "../../playerglobal/startup/assets";
import "../../playerglobal/startup/stage";
import "../../playerglobal/classes";
import "../../game/symbols/classes";
import { Sprite, type Stage } from "zovir/display";
import { Event, type KeyboardEvent } from "zovir/events";
import { Point } from "zovir/geom";
import { register } from "zovir/model";
import { TextField } from "zovir/text";
import type { GamepadEvent } from "../events/GamepadEvent";
import { Gamepad } from "../Gamepad";
import { Logo } from "../sdk/Logo";
import { MoreGames } from "../sdk/MoreGames";
import { Varnok } from "../sdk/Varnok";
import type { BaseControl } from "../touch/BaseControl";
import { ControlArrows } from "../touch/ControlArrows";
import { ControlButton } from "../touch/ControlButton";
import { ControlCamera } from "../touch/ControlCamera";
import { ControlCheckBox } from "../touch/ControlCheckBox";
import { ControlJoystick } from "../touch/ControlJoystick";
import { ControlPedal } from "../touch/ControlPedal";
import { ControlPedalBrake } from "../touch/ControlPedalBrake";
import { ControlPedalGas } from "../touch/ControlPedalGas";
import { ControlShooterFire } from "../touch/ControlShooterFire";
import { ControlWheelRotate } from "../touch/ControlWheelRotate";

declare global {
  /** What the game on the stage has heard. */
  var heard: string[];
  // Tests reach the controls through this, to find where to touch.
  var gamepad: typeof Gamepad;
  var field: TextField;
  /** The publisher's own, in the corners of an area of 650 x 500. */
  var buttons: readonly Sprite[];
  /** The tests' own, which the page calls. */
  var whenStarted: ((stage: Stage) => void) | undefined;
  /** Lets the page hear of touches and of its size: browsers tell it with the next frame. */
  function follow(): Promise<void>;
}
globalThis.heard = [];
globalThis.gamepad = Gamepad;
// The frame has to come first, for the clock's step of no length to find the touches there. The
// stage is reached through the field, so this works only once Main has put the field on it.
globalThis.follow = async () => {
  await new Promise(requestAnimationFrame);
  globalThis.field.stage!._clock.advance(0, false);
};

/**
 * Functions, so that only the controls of the chosen set are made. The name in the address must be
 * one of these keys.
 */
const sets: Readonly<Record<string, () => BaseControl[]>> = {
  keys: () => [
    new ControlArrows(),
    new ControlButton("right", 65),
    new ControlCheckBox("right", 32),
    new ControlShooterFire("right"),
  ],
  sticks: () => [
    new ControlJoystick(),
    new ControlJoystick("left", -1, true, true, true),
    new ControlCamera("right"),
  ],
  driving: () => [
    new ControlPedal("left"),
    new ControlPedalGas("left"),
    new ControlWheelRotate("right"),
    new ControlWheelRotate("right", true, true),
  ],
  pedals: () => [new ControlPedalBrake(), new ControlPedalGas("right"), new ControlPedal("left")],
  none: () => [],
};

/**
 * The stage's events that go into the heard list. Resize is left out here, because Main listens
 * for it later.
 */
const TYPES = [
  ..."keyDown keyUp mouseDown mouseUp click touchBegin touchEnd viewport".split(" "),
  ..."joystickStart joystickEnd cameraStart cameraEnd rotateStart rotateEnd".split(" "),
];

/**
 * Notes each event by its type, with the key code if there is one: "keyDown 65" from the stage,
 * "field keyDown 65" from the field, plain "click" from a mouse.
 */
function listen(object: Stage | TextField, types: readonly string[], name = ""): void {
  for (const type of types) {
    object.addEventListener(type, (event: Event) => {
      const { keyCode } = event as KeyboardEvent;
      globalThis.heard.push(name + (keyCode ? `${type} ${keyCode}` : type));
    });
  }
}

/**
 * The game of the demo: it reads the set and the mode from the address, starts the gamepad with
 * them, and paints the area that the viewport event reports.
 */
export class Main extends Sprite {
  static {
    register(Main, "Main");
  }

  constructor() {
    super();
    // The painted area is no target for the mouse itself; the field and the buttons on it still
    // can be.
    this.mouseEnabled = false;
    const stage = this.stage!;
    // Both viewport listeners are in place before the gamepad starts, so an event sent during its
    // start is heard and drawn.
    listen(stage, TYPES);
    stage.addEventListener("viewport", (event: GamepadEvent) => this._draw(event));
    // An address without a query gives the set "none" and the mode "auto".
    const { set = "none", mode = "auto" } = Object.fromEntries(
      new URLSearchParams(location.search),
    );
    // Any mode but "auto" gets a fixed area of 650 x 500, the same numbers by which the two
    // buttons below are placed.
    const size = mode === "auto" ? "auto" : new Point(650, 500);
    Gamepad.initialize(stage, size, sets[set](), "DEVELOPER", mode);
    // Added only now, so a resize during the gamepad's start is not noted.
    listen(stage, [Event.RESIZE]);

    globalThis.field = new TextField();
    listen(globalThis.field, ["keyDown", "keyUp"], "field ");
    // Made with whichever set, so the page can reach them, but shown only where no controls are.
    globalThis.buttons = [new Logo(650, 500, Varnok), new MoreGames(650, 500, Varnok)];
    this.addChild(globalThis.field);
    if (set === "none") for (const button of globalThis.buttons) this.addChild(button);
  }

  /**
   * Clears first, or the areas of earlier sizes would stay visible under the new one.
   */
  private _draw({ data }: GamepadEvent): void {
    const { graphics } = this;
    graphics.clear();
    graphics.beginFill(0x80c0ff);
    graphics.drawRect(data.x, data.y, data.width, data.height);
  }
}
