/*
 * Checks that a stage text forgets what it is given, and which key events are passed on to it.
 */
import { expect, test } from "vitest";
import { EventDispatcher } from "../../events/EventDispatcher";
import { Keyboard } from "../../events/input/Keyboard";
import { KeyboardEvent } from "../../events/input/KeyboardEvent";
import { StageText } from "./StageText";
import { StageTextImpl } from "./StageTextImpl";

test("a stage text keeps nothing, and gets the keys but those of the clipboard", () => {
  const text = new StageText(null);
  text.text = "abc";
  expect(text.text).toBeUndefined();

  const keys = new EventDispatcher();
  const heard: string[] = [];
  const hear = (who: string) => (event: KeyboardEvent) => {
    heard.push(`${who} ${event.keyCode}`);
  };
  text.addEventListener("keyDown", hear("text"));
  // The forwarding listener has to be added before "later", as it can only stop listeners behind
  // it.
  new StageTextImpl().addListenersForASImpl(text, keys);
  keys.addEventListener("keyDown", hear("later"));
  const press = (ctrl: boolean): unknown =>
    keys.dispatchEvent(new KeyboardEvent("keyDown", true, true, 0, Keyboard.C, 0, ctrl));
  press(true);
  press(false);
  // Ctrl+C passes by the text and reaches "later". The plain C reaches the text and is stopped
  // there.
  expect(heard).toEqual([`later ${Keyboard.C}`, `text ${Keyboard.C}`]);
});
