/** A program for tests of the page: marks in the corners, and objects that write down their events. */
import "../asc";
import "../stage";
import { Shape } from "../../display/Shape";
import { Sprite } from "../../display/Sprite";
import type { Stage } from "../../display/Stage";
import type { Event } from "../../events/Event";
import { MouseEvent } from "../../events/input/MouseEvent";
import { register } from "../../kernel/register";

declare global {
  /** Who got which event, with what the tests ask of it. */
  var eventLog: string[];
  var stage: Stage;
  var createStage: typeof import("../createStage").createStage;
}
globalThis.eventLog = [];

const TYPES = [
  ..."mouseDown mouseUp click doubleClick releaseOutside mouseOver mouseOut rollOver rollOut".split(
    " ",
  ),
  ..."rightMouseDown rightMouseUp rightClick contextMenu mouseWheel mouseLeave".split(" "),
  ..."touchBegin touchEnd touchTap keyDown keyUp focusIn focusOut mouseFocusChange".split(" "),
  ..."resize fullScreen orientationChange activate deactivate".split(" "),
];

/**
 * Joins the fields of several event classes as optional ones, so that describe can read them after
 * looking at the type alone.
 */
interface Told extends Event {
  readonly delta?: number;
  readonly clickCount?: number;
  readonly touchPointID?: number;
  readonly keyCode?: number;
  readonly charCode?: number;
  readonly fullScreen?: boolean;
  readonly afterOrientation?: string;
  readonly relatedObject?: { readonly name: string } | null;
}

/**
 * Gives the part of a log entry behind the type, with its leading space. A first press on A is
 * logged as "A: mouseDown 1", and rolling over it from P as "A: rollOver (P)". Types without
 * details give an empty text.
 */
function describe(event: Told): string {
  const { type } = event;
  if (type === "mouseWheel") return ` ${event.delta}`;
  if (type === "mouseDown") return ` ${event.clickCount}`;
  if (type.startsWith("touch")) return ` ${event.touchPointID}`;
  if (type.startsWith("key")) return ` ${event.keyCode} ${event.charCode}`;
  if (type === "fullScreen") return ` ${event.fullScreen}`;
  if (type === "orientationChange") return ` ${event.afterOrientation}`;
  return event.relatedObject ? ` (${event.relatedObject.name})` : "";
}

function listen(object: Sprite | Stage): void {
  for (const type of TYPES) {
    object.addEventListener(type, (event) => {
      // Events that bubble also reach the listeners of the parent and the stage. Only the target
      // writes them down, so one event makes one entry.
      if (event.target !== object) return;
      globalThis.eventLog.push(`${object.name}: ${type}${describe(event as Told)}`);
    });
  }
}

function box(name: string, x: number, color: number): Sprite {
  const sprite = new Sprite();
  sprite.name = name;
  sprite.graphics.beginFill(color);
  sprite.graphics.drawRect(0, 0, 100, 100);
  sprite.x = x;
  sprite.y = 200;
  listen(sprite);
  return sprite;
}

export class Main extends Sprite {
  static {
    register(Main, "Main");
  }

  constructor() {
    super();
    const stage = this.stage!;
    globalThis.stage = stage;
    stage.name = "stage";
    listen(stage);
    // Main has no listeners of its own, so an event with Main as its target would be missing from
    // the log.
    this.mouseEnabled = false;
    // Each mark is 20 wide and high, so those at 630 and 480 end exactly at 650 and 500, the far
    // edges of the stage.
    for (const [x, y, color] of [
      [0, 0, 0xff0000],
      [630, 0, 0x00ff00],
      [0, 480, 0x0000ff],
      [630, 480, 0xff00ff],
    ]) {
      const mark = new Shape();
      mark.graphics.beginFill(color);
      mark.graphics.drawRect(x, y, 20, 20);
      this.addChild(mark);
    }
    const a = box("A", 100, 0x808080);
    a.doubleClickEnabled = true;
    a.buttonMode = true;
    const parent = new Sprite();
    parent.name = "P";
    listen(parent);
    // C stands inside P, which draws nothing itself, so that the tests can see events pass between
    // a parent and its child.
    parent.addChild(box("C", 300, 0xc0c0c0));
    this.addChild(a);
    this.addChild(parent);
    // A stands at x 100, so a press at 130 on an unscaled stage gives localX 30 and stageX 130.
    a.addEventListener(MouseEvent.MOUSE_DOWN, (event: MouseEvent) => {
      Object.assign(globalThis, { pressedAt: [event.localX, event.localY, event.stageX] });
    });
  }
}
