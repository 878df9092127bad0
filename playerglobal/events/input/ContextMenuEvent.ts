import { interactive } from "../conversions";
import { valueEvent } from "../valueEvent";

/** Of a menu that opened, or of an item that was chosen. */
export const ContextMenuEvent = valueEvent(
  "zovir.events::ContextMenuEvent",
  { MENU_ITEM_SELECT: "menuItemSelect", MENU_SELECT: "menuSelect" },
  [
    ["mouseTarget", interactive, null, "variable"],
    ["contextMenuOwner", interactive, null, "variable"],
    ["isMouseTargetInaccessible", Boolean, false, "unset"],
  ],
);
export type ContextMenuEvent = InstanceType<typeof ContextMenuEvent>;
