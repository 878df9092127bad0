/*
 * Drives ContextMenu through DOM events and checks what the page shows and which listeners are
 * called. Menus are opened by rightClick, rows are found by their text, and presses and releases
 * are sent to them by fire. All menus share one overlay, so each test has to leave it closed for
 * the next.
 */
import { afterEach, expect, test, vi } from "vitest";
import { MouseEvent } from "../../events/input/MouseEvent";
import { Error } from "../../kernel/errors/Error";
import { Capabilities } from "../../services/Capabilities";
import { ContextMenu } from "./ContextMenu";
import { ContextMenuItem } from "./ContextMenuItem";

/**
 * The events bubble, because the overlay listens on whole rows, on the document and on the window.
 */
function fire(target: EventTarget, type: string): boolean {
  const Kind = type.startsWith("touch") ? globalThis.TouchEvent : globalThis.MouseEvent;
  return target.dispatchEvent(new Kind(type, { bubbles: true, cancelable: true }));
}

/** Opens the menu as a right click does, with the button let go over the page. */
function rightClick(menu: ContextMenu): globalThis.MouseEvent {
  const base = new globalThis.MouseEvent("contextmenu", {
    clientX: 5,
    clientY: 5,
    cancelable: true,
  });
  const event = new MouseEvent(MouseEvent.CONTEXT_MENU, true, true);
  // The menu takes its position from the browser's event, and the tests read there whether the
  // default was prevented.
  event._base = base;
  menu.show(event);
  fire(document.body, "mouseup");
  return base;
}

/**
 * The first match in document order is the outermost one: for a lone row without a note that is
 * the whole menu, otherwise the row or one of its two pieces.
 */
const rowOf = (caption: string): HTMLElement => {
  const label = [...document.querySelectorAll("div")].find((each) => each.textContent === caption);
  if (!label) throw new Error(`No row says "${caption}".`);
  return label;
};

// Both are needed: a release outside closes the menu only after a new press has begun.
afterEach(() => {
  fire(document.body, "pointerdown");
  fire(document.body, "mouseup");
});

test.each(["mouseup", "touchend"])(
  "a row is chosen by %s, and only if it is enabled",
  (release) => {
    const chosen: string[] = [];
    const menu = new ContextMenu();
    menu.customItems = [
      new ContextMenuItem("<b>Quality\tHigh\tCtrl+Q"),
      new ContextMenuItem("Off", true, false),
    ];
    for (const item of menu.customItems) {
      item.addEventListener("menuItemSelect", () => chosen.push(item.caption));
    }
    const opened = vi.fn();
    menu.addEventListener("menuSelect", opened);
    expect(rightClick(menu).defaultPrevented).toBe(true);
    expect([opened.mock.calls.length, ContextMenu.isOpened]).toEqual([1, true]);

    // The markup is found as plain text, and the middle piece "High" is not shown at all.
    fire(rowOf("<b>Quality"), release);
    expect(chosen, "the release of the press that opened the menu").toEqual([]);
    fire(document.body, "pointerdown");
    // A disabled row neither reports a choice nor closes the menu.
    fire(rowOf("Off"), release);
    expect([chosen, ContextMenu.isOpened]).toEqual([[], true]);
    // The note belongs to the same row, so a release over it chooses the item, whose caption still
    // has its tabs.
    fire(rowOf("Ctrl+Q"), release);
    expect([chosen, ContextMenu.isOpened]).toEqual([["<b>Quality\tHigh\tCtrl+Q"], false]);

    rightClick(menu);
    fire(document.body, "pointerdown");
    fire(document.body, release);
    expect(ContextMenu.isOpened).toBe(false);
  },
);

test("it opens in the window, however far down the page that is", () => {
  const [filler, menu] = [document.createElement("div"), new ContextMenu()];
  filler.style.height = "5000px";
  document.body.append(filler);
  const { cssText } = document.body.style;
  document.body.style.cssText = "position:relative;height:100%";
  menu.customItems = [new ContextMenuItem("far down")];
  window.scrollTo(0, 3000);
  rightClick(menu);
  const { top, bottom } = rowOf("far down").getBoundingClientRect();
  // The page is put back before the check, since a failing one throws and would leave the changes
  // to later tests.
  document.body.style.cssText = cssText;
  filler.remove();
  expect([top >= 0, bottom <= window.innerHeight]).toEqual([true, true]);
});

test("nothing opens without items, nor on a phone; the browser's menu stays away all the same", () => {
  const menu = new ContextMenu();
  const opened = vi.fn();
  menu.addEventListener("menuSelect", opened);
  expect(rightClick(menu).defaultPrevented).toBe(true);
  // From here on there is an item, so only the phone setting can keep the menu shut.
  menu.customItems?.push(new ContextMenuItem("a"));
  const { mobile } = Capabilities.CONSTS;
  Object.assign(Capabilities.CONSTS, { mobile: true });
  expect(rightClick(menu).defaultPrevented).toBe(true);
  Object.assign(Capabilities.CONSTS, { mobile });
  expect([opened.mock.calls.length, ContextMenu.isOpened]).toEqual([0, false]);
});

test("a copy shares the items, not their list", () => {
  const menu = new ContextMenu();
  menu.customItems?.push(new ContextMenuItem("a"));
  const copy = menu.clone();
  copy.customItems?.push(new ContextMenuItem("b"));
  // The built-in items are one object for all menus, so the change shows in the first menu too,
  // while its own list keeps one item.
  copy.builtInItems.quality = true;
  expect(copy.customItems?.[0]).toBe(menu.customItems?.[0]);
  expect([menu.customItems?.length, menu.builtInItems.quality]).toEqual([1, true]);
});
