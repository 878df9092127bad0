/*
 * Checks the lifecycle and helper methods of Base: start and end on the stage, button clicks,
 * delayed calls, fields from named children and the watch for a clip's end. A small subclass logs
 * what its two hooks receive, so that one array shows both the calls and their order.
 */
import { expect, test, vi } from "vitest";
import { type DisplayObject, SimpleButton, Sprite } from "zovir/display";
import { Event, MouseEvent } from "zovir/events";
import { Stage } from "../../playerglobal/display/Stage";
import { scheduler } from "../../playerglobal/kernel/async";
import { Base } from "./Base";
import { BaseBtn } from "./BaseBtn";

class Screen extends Base {
  readonly heard: unknown[] = [];

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.heard.push(on);
  }

  override onMyBtnClick(button: DisplayObject): void {
    super.onMyBtnClick(button);
    this.heard.push(button);
  }
}

test("an object starts when it comes on the stage and ends when it goes, each time", () => {
  const stage = new Stage();
  const screen = new Screen();
  const holder = new Sprite();
  holder.addChild(screen);
  // The holder is not on a stage yet, so being added to it starts nothing.
  expect(screen.heard).toEqual([]);
  stage.addChild(holder);
  screen.removeMe();
  holder.addChild(screen);
  stage.removeChild(holder);
  expect(screen.heard).toEqual([true, false, true, false]);
});

test("clicks on buttons anywhere within reach the object while it is on the stage", () => {
  const screen = new Screen();
  const simple = new SimpleButton();
  const own = new BaseBtn();
  const skin = new SimpleButton();
  const plain = new Sprite();
  const language = new Sprite();
  // The skin is a button inside a button: a click on it has to be reported as its outer one, own.
  own.addChild(skin);
  for (const each of [simple, own, plain]) language.addChild(each);
  screen.addChild(language);
  new Stage().addChild(screen);
  const click = () => {
    for (const each of [simple, skin, plain]) {
      each.dispatchEvent(new MouseEvent(MouseEvent.CLICK, true));
    }
  };
  click();
  screen.removeMe();
  click();
  // The plain sprite adds no entry, as no button lies between it and the screen. The second round
  // adds none either, because the click listener went with the stage.
  expect(screen.heard).toEqual([true, simple, own, false]);
});

test("a late call comes once, with its arguments, and not to an object that has left", async () => {
  const stage = new Stage();
  const objects = [new Base(), new Base()];
  const call = vi.fn();
  objects.forEach((object, i) => {
    stage.addChild(object);
    object.funcLater(call, 0.02, [i, "x"]);
  });
  // The timer of this object goes on running; its call is dropped when it fires, since the object
  // has no stage by then.
  objects[1].removeMe();
  scheduler.resolve();
  expect(call).not.toHaveBeenCalled();
  // Five waits of 20 ms leave ample time for the 20 ms delay, and would also reveal a second call.
  for (let i = 0; i < 5; i++) {
    await new Promise((resolve) => setTimeout(resolve, 20));
    scheduler.resolve();
  }
  expect(call.mock.calls).toEqual([[0, "x"]]);
});

test("named children become fields", () => {
  const screen = new Base() as Base & Record<"go_btn", DisplayObject>;
  const clip = new Sprite();
  const button = new SimpleButton();
  button.name = "go_btn";
  // This child has only the name that the runtime gives, which the pattern in Base skips; hence
  // one new field and not two.
  clip.addChild(new Sprite());
  clip.addChild(button);
  const fields = Object.keys(screen);
  screen.getMyMcsPropertiesFrom(clip);
  expect(screen.go_btn).toBe(button);
  expect(Object.keys(screen)).toHaveLength(fields.length + 1);
});

test("the end of a clip is told once", () => {
  const screen = new Base();
  const clip = { currentFrame: 1, totalFrames: 3 };
  const call = vi.fn();
  screen.addRemWaitingEnd(clip as never, call, true);
  // Frames 1 and 2 of 3 must not trigger the call. The loop leaves the clip on frame 3, where the
  // first event calls and the second finds the watch already deleted.
  for (clip.currentFrame = 1; clip.currentFrame < 3; clip.currentFrame++) {
    screen.dispatchEvent(new Event(Event.EXIT_FRAME));
    expect(call).not.toHaveBeenCalled();
  }
  screen.dispatchEvent(new Event(Event.EXIT_FRAME));
  screen.dispatchEvent(new Event(Event.EXIT_FRAME));
  expect(call).toHaveBeenCalledOnce();
});
