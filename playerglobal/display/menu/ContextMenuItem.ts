/*
 * A menu entry with a caption and three switches, whose values are converted when they are
 * written. Choosing its row in the menu calls click, which tells the listeners.
 */
import { convertOnWrite, text } from "../../events/conversions";
import { ContextMenuEvent } from "../../events/input/ContextMenuEvent";
import { register } from "../../kernel/register";
import { NativeMenuItem } from "./NativeMenu";

/**
 * What stands behind a tab in the caption is a note at the right end of the row.
 *
 * [Event(name="menuItemSelect", type="zovir.events.ContextMenuEvent")]
 */
export class ContextMenuItem extends NativeMenuItem {
  /**
   * Only declared: a real field would be created on each instance and could hide what
   * convertOnWrite sets up for the class.
   */
  declare caption: string;
  declare separatorBefore: boolean;
  declare enabled: boolean;
  declare visible: boolean;

  static {
    convertOnWrite<ContextMenuItem, "caption" | "separatorBefore" | "enabled" | "visible">(
      ContextMenuItem,
      { caption: text, separatorBefore: Boolean, enabled: Boolean, visible: Boolean },
    );
    register(ContextMenuItem, "zovir.ui::ContextMenuItem");
  }

  constructor(caption: string, separatorBefore = false, enabled = true, visible = true) {
    super();
    this.caption = caption;
    this.separatorBefore = separatorBefore;
    this.enabled = enabled;
    this.visible = visible;
  }

  /**
   * Only these four values are carried over; listeners added to this item are not.
   */
  clone(): ContextMenuItem {
    return new ContextMenuItem(this.caption, this.separatorBefore, this.enabled, this.visible);
  }

  /**
   * The overlay closes before it calls this, so listeners find the menu already gone.
   */
  click(): void {
    this.dispatchEvent(new ContextMenuEvent(ContextMenuEvent.MENU_ITEM_SELECT));
  }
}
