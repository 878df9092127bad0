/*
 * Flattens a tree of menu entries into one list of items by calling itself for each submenu with a
 * deeper indent.
 */
import { ContextMenuItem } from "../../display/menu/ContextMenuItem";
import { ContextMenuEvent } from "../../events/input/ContextMenuEvent";
import type { HTMLMenuItem } from "../services";

const INDENT = "\u2003";

/** Menus over a page have one level: what belongs to an item follows it, indented. */
export function menuItemsOf(items: readonly HTMLMenuItem[], indent = ""): ContextMenuItem[] {
  // A separator gives no item but marks the next one, so several in a row count once and a last
  // one vanishes.
  let separatorBefore = false;
  return items.flatMap(({ title, separator, enabled, subMenu, select }) => {
    if (separator) {
      separatorBefore = true;
      return [];
    }
    const item = new ContextMenuItem(indent + title, separatorBefore, enabled && !subMenu);
    separatorBefore = false;
    item.addEventListener(ContextMenuEvent.MENU_ITEM_SELECT, () => select());
    return [item, ...menuItemsOf(subMenu ?? [], indent + INDENT)];
  });
}
