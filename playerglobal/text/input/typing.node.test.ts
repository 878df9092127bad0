/*
 * Drives a real browser page through Playwright and checks what typing does to a text field of the
 * running program. One desktop page serves nearly all tests, which reach into it through its
 * globals: field, the log told, and clipboard. Before each test the field's properties are reset
 * and a click gives it the focus again. The clipboard and the listeners on the field are not
 * reset, so a test has to fill or clean up what it relies on. The last test opens a phone page of
 * its own.
 */
import { type CDPSession, devices, type Page } from "playwright";
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import type { TextEvent } from "../../events/TextEvent";
import { StagePages } from "../../startup/testing/stagePage";

const PARAMS = { parent: "game", autoSize: 100 };
const DESKTOP = { viewport: { width: 650, height: 500 } };
/**
 * The viewport has to follow the spread, or the device's own size would win. It is half of the
 * desktop's in both directions, so taps use other coordinates than clicks.
 */
const PHONE = {
  ...devices["Pixel 5"],
  viewport: { width: 325, height: 250 },
  deviceScaleFactor: 1,
};

let pages: StagePages;
let page: Page;

beforeAll(async () => {
  pages = await StagePages.start("playerglobal/startup/testing/typingProgram.ts");
  page = await pages.open(DESKTOP, PARAMS);
  await page.waitForFunction("!!globalThis.field");
}, 120_000);
// If the start failed, there is nothing to close.
afterAll(() => pages?.close());

const isOpen = (on: Page): Promise<unknown> =>
  on.waitForFunction(() => document.activeElement?.tagName === "INPUT");

beforeEach(async () => {
  await page.evaluate(() => {
    Object.assign(field, {
      type: "input",
      text: "",
      multiline: false,
      restrict: null,
      maxChars: 0,
    });
    Object.assign(field, { displayAsPassword: false, wordWrap: false, height: 60 });
    // Without a focus left over from the last test, the click below has to open the input anew.
    field.stage!.focus = null;
  });
  await page.mouse.click(150, 400);
  await isOpen(page);
  // Emptied last, so that the log holds only what the test itself causes.
  await page.evaluate(() => told.splice(0));
});

/**
 * Without void, the page would try to send the whole field back as the result.
 */
const set = (values: Record<string, unknown>): Promise<void> =>
  page.evaluate((given) => void Object.assign(field, given), values);
const press = async (...keys: string[]): Promise<void> => {
  for (const key of keys) await page.keyboard.press(key);
};
/**
 * Shows text and selection in one string: "a[]b" has the caret between the letters, "[W]umbas" has
 * the W selected.
 */
const state = (): Promise<string> =>
  page.evaluate(() => {
    const { text, selectionBeginIndex: from, selectionEndIndex: to } = field;
    return `${text.slice(0, from)}[${text.slice(from, to)}]${text.slice(to)}`;
  });

test("keys write, move, select and erase", async () => {
  await page.keyboard.type("Three Wumba");
  await press("s", "ArrowLeft", "Backspace", "a");
  expect(await state()).toBe("Three Wumba[]s");
  await press("Control+ArrowLeft", "Shift+ArrowRight");
  expect(await state()).toBe("Three [W]umbas");
  await press("w", "Home", "Delete", "t", "End");
  expect(await state()).toBe("three wumbas[]");
  // The first press selects "wumbas", the second adds the space before it. Enter then leaves both
  // text and selection alone, as the field has one line.
  await press("Shift+Control+ArrowLeft", "Shift+ArrowLeft", "Enter");
  expect(await state()).toBe("three[ wumbas]");
  await press("Delete", "Control+Backspace", "Backspace");
  expect(await state()).toBe("[]");
  // A typed letter is logged three times: the letter, the field's text after "= ", and the letter
  // again.
  expect((await page.evaluate(() => told)).slice(0, 4)).toEqual(["T", "= T", "T", "h"]);
});

test("several lines, by keys and in view", async () => {
  await set({ multiline: true });
  await page.keyboard.type("one");
  await press("Enter");
  await page.keyboard.type("two");
  await press("Enter");
  await page.keyboard.type("three");
  expect(await page.evaluate(() => field.scrollV)).toBeGreaterThan(1);
  // From the end of "three", two lines up lead to the end of "one", and the view has to scroll
  // back with the caret.
  await press("ArrowUp", "ArrowUp", "!");
  expect(await page.evaluate(() => [field.text, field.scrollV])).toEqual(["one!\ntwo\nthree", 1]);
});

test("the clipboard takes texts, but no passwords", async () => {
  await page.keyboard.type("secret");
  await press("Control+z", "Control+y");
  await press("Control+a", "Control+c", "End", "Control+v", "Control+v");
  expect(await state()).toBe("secretsecretsecret[]");
  // The text has no spaces, so one jump by word selects all 18 letters, and the clipboard now
  // holds them.
  await press("Shift+Control+ArrowLeft", "Control+x");
  expect(await state()).toBe("[]");
  await set({ displayAsPassword: true });
  // The type of the input is adjusted while the program runs, not at the moment the property is
  // set.
  await page.waitForFunction("document.activeElement.type === 'password'");
  await page.keyboard.type("1234");
  // Cutting and copying do nothing in a password field. The paste therefore still brings the 18
  // letters from before, behind an untouched "1234".
  await press("Control+a", "Control+x", "Control+c", "End", "Control+v");
  expect(await state()).toBe("1234secretsecretsecret[]");
});

test("the program shares the clipboard of the system", async () => {
  await page.evaluate(() => {
    clipboard.setData("air:html", "<b>no</b>");
    clipboard.setData("air:text", "from the program");
  });
  expect(await page.evaluate(() => clipboard.formats)).toEqual(["air:text"]);
  await isOpen(page);
  await press("Control+v");
  expect(await state()).toBe("from the program[]");
  await press("Shift+Control+ArrowLeft", "Control+c");
  expect(await page.evaluate(() => clipboard.getData("air:text"))).toBe("program");
  // Copies from an element of the page itself, so that the program has no part in it.
  await page.evaluate(() => {
    const note = document.body.appendChild(document.createElement("textarea"));
    note.value = "from elsewhere";
    note.select();
    document.execCommand("copy");
    note.remove();
  });
  // The note took the focus, and the paste must not come before the input has it back.
  await isOpen(page);
  await press("Control+v");
  expect(await page.evaluate(() => clipboard.getData("air:text"))).toBe("from elsewhere");
});

test("what was typed, erased and pasted is undone word by word, and redone", async () => {
  await page.keyboard.type("One big wall");
  // Leaves "One big wa", then cuts "One " from its front. The paste and the "!" that follow make
  // "big waOne !".
  await press("Backspace", "Backspace", "Home", "Shift+Control+ArrowRight", "Control+x", "End");
  await press("Control+v", "!");
  const back: string[] = [await state()];
  // Seven steps lead back to the empty field: the "!", the paste, the cut, both presses of
  // Backspace together, and then the three words one at a time.
  for (let i = 0; i < 7; i++) {
    await press("Control+z");
    back.push(await state());
  }
  expect(back).toEqual([
    "big waOne ![]",
    "big waOne []",
    "big wa[]",
    "One []big wa",
    "One big wall[]",
    "One big []",
    "One []",
    "[]",
  ]);
  // The first press finds nothing more to undo. The two that follow redo "One " and "big ", by
  // either shortcut.
  await press("Control+z", "Control+Shift+Z", "Control+y");
  expect(await state()).toBe("One big []");
  // Typing after an undo drops what could be redone, so the second press changes nothing.
  await press("x", "Control+y");
  expect(await state()).toBe("One big x[]");
});

test("a text that cannot be edited can be copied", async () => {
  await set({ type: "dynamic", text: "level" });
  // Control+x leaves the text as it is but still copies it, which the paste into the emptied field
  // shows below.
  await press("Control+a", "Control+x", "x", "Backspace");
  expect(await state()).toBe("[level]");
  await set({ type: "input", text: "" });
  await press("Control+v");
  expect(await state()).toBe("level[]");
});

test("a listener, the limit and the restriction hold back text", async () => {
  await page.keyboard.type("xyz");
  await press("Control+a", "Control+x");
  // What follows the ^ is taken out again: capitals pass except Q, and the escaped hyphen is
  // barred too. Small letters are turned into capitals, so "a-q1bc" leaves "ABC".
  await set({ restrict: "A-Z^Q\\-", maxChars: 5 });
  await page.evaluate(() => {
    // This listener stays on the field for the tests that follow, where a typed "#" would be held
    // back as well.
    field.addEventListener("textInput", (event: TextEvent) => {
      if (event.text === "#") event.preventDefault();
    });
  });
  await page.keyboard.type("a-q1bc");
  expect(await state()).toBe("ABC[]");
  await set({ restrict: "^a-z" });
  await page.keyboard.type("#d");
  expect(await state()).toBe("ABCD[]");
  // The clipboard holds "xyz" from the cut above. With four of five letters used, only the X fits.
  await press("Control+v");
  expect(await state()).toBe("ABCDX[]");
});

test("a program that changes what is typed does not move the caret", async () => {
  await page.evaluate(() => {
    const capitalize = (): void => {
      field.text = field.text.toUpperCase();
    };
    field.addEventListener("change", capitalize);
    // Kept as a global because the call that removes the listener is a separate one and needs the
    // very same function.
    Object.assign(globalThis, { capitalize });
  });
  await page.keyboard.type("wmba");
  // The caret stands behind the W when "u" arrives. Although the listener replaces the whole text,
  // it must end up behind the new U and not at the end.
  await press("ArrowLeft", "ArrowLeft", "ArrowLeft", "u");
  expect(await state()).toBe("WU[]MBA");
  await page.evaluate("field.removeEventListener('change', capitalize)");
});

test("composed text is shown at once and arrives once", async () => {
  await page.keyboard.type("ab");
  await press("ArrowLeft");
  const cdp: CDPSession = await page.context().newCDPSession(page);
  const compose = (text: string): Promise<unknown> =>
    cdp.send("Input.imeSetComposition", { text, selectionStart: text.length, selectionEnd: 0 });
  // Typing "ab" has filled the log, and the check below compares all of it.
  await page.evaluate(() => told.splice(0));
  await compose("n");
  await compose("né");
  expect(await state()).toBe("a[né]b");
  await cdp.send("Input.insertText", { text: "née" });
  expect(await state()).toBe("anée[]b");
  // The steps "n" and "né" were shown but not logged; only the finished text counts as input. It
  // is also undone in one step.
  expect(await page.evaluate(() => told)).toEqual(["née", "= anéeb", "née"]);
  await press("Control+z");
  expect(await state()).toBe("a[]b");
  await compose("é");
  // A press of the pointer ends the composition first, so "é" lands where the caret was, and only
  // then does the caret move to the end.
  await page.mouse.click(390, 400);
  await isOpen(page);
  expect(await state()).toBe("aéb[]");
  expect((await page.evaluate(() => told)).slice(-3)).toEqual(["é", "= aéb", "é"]);
});

test("a keyboard that tells of no key but erases is heard, once for each letter", async () => {
  await page.keyboard.type("abcd");
  await press("Backspace", "ArrowLeft");
  // Erases inside the hidden input without a press of a key. The input is filled again after each
  // loss, so the next call finds something to erase.
  const erase = (): Promise<boolean> => page.evaluate(() => document.execCommand("delete"));
  await erase();
  expect(await state()).toBe("a[]c");
  await press("Shift+ArrowRight");
  await erase();
  await erase();
  expect(await state()).toBe("[]");
});

test("a phone's keyboard comes with a tap, stays below the field, and goes with it", async () => {
  // The first tap takes the whole screen, as it does in the game.
  const mobile = { orientation: "auto", maximize: true };
  const phone = await pages.open(PHONE, { ...PARAMS, mobile });
  await phone.waitForFunction("!!globalThis.field");
  // What a phone tells of the page that its keyboard leaves.
  await phone.evaluate(() => {
    // Of a viewport 250 high, 100 leaves 150 for the keyboard. NativeKeyboard takes anything under
    // 120 for a bar of the browser and would not move the page.
    const view = { scale: 1, offsetTop: 0, height: 100 };
    Object.defineProperty(window, "visualViewport", { value: view });
  });
  await phone.touchscreen.tap(100, 205);
  await isOpen(phone);
  await phone.waitForFunction(() => document.fullscreenElement);
  await phone.waitForFunction(() => {
    const { top } = document.querySelector("canvas")!.getBoundingClientRect();
    return top < -100;
  });
  const isClosed = () => phone.waitForFunction(() => document.activeElement?.tagName !== "INPUT");
  // A tap beside the field takes the focus away, and the page has to return to its place.
  await phone.touchscreen.tap(20, 20);
  await isClosed();
  const top = phone.evaluate(() => document.querySelector("canvas")!.getBoundingClientRect().top);
  expect(await top).toBe(0);
  await phone.touchscreen.tap(100, 205);
  await isOpen(phone);
  // Removing the field that is being typed in must close the input too, without another tap.
  await phone.evaluate(() => void field.parent!.removeChild(field));
  await isClosed();
});
