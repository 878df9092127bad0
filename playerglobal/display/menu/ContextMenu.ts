import { ContextMenuEvent } from "../../events/input/ContextMenuEvent";
import { Mouse } from "../../events/input/Mouse";
import type { MouseEvent } from "../../events/input/MouseEvent";
import { register } from "../../kernel/register";
import { Capabilities } from "../../services/Capabilities";
import type { URLRequest } from "../../services/URLRequest";
import { currentStage } from "../currentStage";
import { extras } from "../extras";
import type { ContextMenuItem } from "./ContextMenuItem";
import { MenuOverlay } from "./MenuOverlay";
import { NativeMenu } from "./NativeMenu";

/** The player has no items of its own: programs may set these, and nothing comes of it. */
export class ContextMenuBuiltInItems {
  forwardAndBack = false;
  loop = false;
  play = false;
  print = false;
  quality = false;
  rewind = false;
  save = false;
  zoom = false;

  static {
    register(ContextMenuBuiltInItems, "zovir.ui::ContextMenuBuiltInItems");
  }
}

export class ContextMenuClipboardItems {
  clear = false;
  copy = false;
  cut = false;
  paste = false;
  selectAll = false;

  static {
    register(ContextMenuClipboardItems, "zovir.ui::ContextMenuClipboardItems");
  }
}

/** All menus share them, and the element in the page: one menu is open at a time. */
const shared = {
  overlay: new MenuOverlay(),
  builtInItems: new ContextMenuBuiltInItems(),
  clipboardItems: new ContextMenuClipboardItems(),
};

/** Items behind the program's own while the player runs in debug mode. */
export const debugMenu = {
  items: null as ((isFirst: boolean) => ContextMenuItem[]) | null,
};

/**
 * The menu of a right click.
 *
 * [Event(name="menuSelect", type="zovir.events.ContextMenuEvent")]
 */
export class ContextMenu extends NativeMenu {
  builtInItems!: ContextMenuBuiltInItems;
  clipboardItems!: ContextMenuClipboardItems;
  clipboardMenu!: boolean;
  customItems!: ContextMenuItem[] | null;
  link!: URLRequest | null;

  static {
    const fields = ContextMenu.prototype;
    fields.clipboardMenu = false;
    fields.link = null;
    register(ContextMenu, "zovir.ui::ContextMenu");
  }

  static get isSupported(): boolean {
    return Mouse.supportsCursor;
  }

  static get isOpened(): boolean {
    return shared.overlay.opened;
  }

  constructor() {
    super();
    this.builtInItems = shared.builtInItems;
    this.clipboardItems = shared.clipboardItems;
    this.customItems = [];
  }

  clone(): ContextMenu {
    const copy = new ContextMenu();
    copy.link = this.link;
    copy.clipboardMenu = this.clipboardMenu;
    copy.customItems = [...(this.customItems ?? [])];
    return copy;
  }

  /** There are none to hide. */
  hideBuiltInItems(): void {}

  /** Phones have no room for a menu, but a long touch must not open the browser's there either. */
  show(event: MouseEvent): void {
    const source = event?._base as globalThis.MouseEvent | null;
    if (!source) return;
    event.preventDefault();
    if (Capabilities.CONSTS.mobile) return;
    const items = [...(this.customItems ?? [])];
    if (Capabilities.isDebugger) items.push(...(debugMenu.items?.(items.length === 0) ?? []));
    if (items.length === 0) return;
    const stage = currentStage.current;
    const isFullScreen = stage !== null && stage.displayState !== "normal";
    const parent = (isFullScreen && stage.body) || document.body;
    const ratio = Capabilities.__getPixelAspectRatio();
    shared.overlay.open(parent, items, source.clientX * ratio, source.clientY * ratio);
    this.dispatchEvent(new ContextMenuEvent(ContextMenuEvent.MENU_SELECT));
  }
}

extras.contextMenu = {
  create: () => new ContextMenu(),
  get isOpen() {
    return ContextMenu.isOpened;
  },
};
