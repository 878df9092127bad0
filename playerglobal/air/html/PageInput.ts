/*
 * Turns the input events of a page's sprite into calls on the HTMLPage, with places in whole
 * pixels and the modifier keys in a fixed order. Keys, focus, text and editing commands are also
 * heard on the loader. For mouse and key events the page mostly answers whether it has taken them,
 * and a taken event goes no further. Between events two things are remembered: the held key, to
 * recognise repeats, and the transfer of a drag, from its entry to its drop or exit. The open
 * option list is closed along the way when the input calls for it.
 */
import { Point } from "../../display/geometry/Point";
import { ContextMenu } from "../../display/menu/ContextMenu";
import type { Sprite } from "../../display/Sprite";
import { Event } from "../../events/Event";
import { EventPhase } from "../../events/EventPhase";
import { FocusEvent } from "../../events/input/FocusEvent";
import { KeyboardEvent } from "../../events/input/KeyboardEvent";
import { Mouse } from "../../events/input/Mouse";
import { MouseCursor } from "../../events/input/MouseCursor";
import { MouseEvent } from "../../events/input/MouseEvent";
import { NativeDragEvent } from "../../events/input/NativeDragEvent";
import { TextEvent } from "../../events/TextEvent";
import type { uint } from "../../kernel/numbers";
import type { Clipboard } from "../desktop/Clipboard";
import type { NativeDragOptions } from "../desktop/dragging";
import type { HTMLPage } from "../services";
import { menuItemsOf } from "./htmlMenu";
import { JSClipboard } from "./JSClipboard";

/**
 * The parameter type never lets handlers of different event classes stand in one table.
 */
type Handler = (event: never) => void;
/** On the page's sprite, and on the loader as well. */
type Listening = readonly [type: string, handler: Handler, alsoOnLoader?: boolean];

/**
 * First the place within the sprite, then on the screen. The tuples are spread into the page's
 * calls, so their order is part of those signatures.
 */
type Place = readonly [x: number, y: number, screenX: number, screenY: number];
type Flags = readonly [shift: boolean, control: boolean, alt: boolean, command: boolean];

export const LEFT = 0;
const MIDDLE = 1;
const RIGHT = 2;
const ESCAPE = 27;
const ENTER = 13;

/** To the next whole pixel, from the middle on upwards. */
const round = (value: number): number => Math.floor(value + 0.5) | 0;
const flagsOf = (event: MouseEvent): Flags => [
  event.shiftKey,
  event.controlKey,
  event.altKey,
  event.commandKey,
];

/** The open list of options, if there is one. */
interface OptionList {
  close(): void;
  closeSoon(): void;
}

/** Tells a web page what happens over its sprite: mouse, keys, focus and dragged things. */
export class PageInput {
  /**
   * One menu serves all openings; _openMenu replaces its items each time.
   */
  private readonly _menu = new ContextMenu();
  /**
   * Set by the first move and kept, so later moves leave Mouse.cursor alone.
   */
  private _isCursorOurs = false;
  private _heldKey: KeyboardEvent | null = null;
  /**
   * Kept across the events of one drag, so a drop effect chosen during one of them is still there
   * at the next.
   */
  private _transfer: JSClipboard | null = null;

  constructor(
    private readonly _loader: Sprite,
    private readonly _sprite: Sprite,
    private readonly _page: HTMLPage,
    private readonly _list: OptionList,
  ) {
    // The loader gets the same handlers as the sprite. The key and focus handlers therefore
    // compare target and currentTarget, or a bubbling event could be reported twice.
    for (const [type, handler, alsoOnLoader] of this._listenings()) {
      _sprite.addEventListener(type, handler);
      if (alsoOnLoader) _loader.addEventListener(type, handler);
    }
    // Menus that show only what is put into them.
    _sprite.contextMenu = this._menu;
  }

  private _listenings(): readonly Listening[] {
    const page = this._page;
    // Builds one handler for each button, as the events of the three buttons differ only in their
    // type.
    const down = (button: uint) => (event: MouseEvent) => this._mouseDown(event, button);
    const up = (button: uint) => (event: MouseEvent) => this._mouseUp(event, button);
    const command = (event: Event): void => page.command(event.type);
    const drag = (event: NativeDragEvent): void => this._drag(event);
    return [
      [MouseEvent.MOUSE_DOWN, down(LEFT)],
      [MouseEvent.MOUSE_UP, up(LEFT)],
      [MouseEvent.MIDDLE_MOUSE_DOWN, down(MIDDLE)],
      [MouseEvent.MIDDLE_MOUSE_UP, up(MIDDLE)],
      [MouseEvent.RIGHT_MOUSE_DOWN, down(RIGHT)],
      [MouseEvent.RIGHT_MOUSE_UP, up(RIGHT)],
      [MouseEvent.MOUSE_MOVE, (event: MouseEvent) => this._mouseMove(event)],
      [MouseEvent.MOUSE_OUT, () => page.mouseOut()],
      [MouseEvent.MOUSE_WHEEL, (event: MouseEvent) => this._mouseWheel(event)],
      [MouseEvent.CONTEXT_MENU, (event: MouseEvent) => this._openMenu(event)],
      [KeyboardEvent.KEY_DOWN, (event: KeyboardEvent) => this._keyDown(event), true],
      [KeyboardEvent.KEY_UP, (event: KeyboardEvent) => this._keyUp(event), true],
      [FocusEvent.FOCUS_IN, (event: FocusEvent) => this._focusIn(event), true],
      [FocusEvent.FOCUS_OUT, (event: FocusEvent) => this._focusOut(event), true],
      ...[Event.COPY, Event.CUT, Event.PASTE, Event.SELECT_ALL].map(
        (type): Listening => [type, command, true],
      ),
      [TextEvent.TEXT_INPUT, (event: TextEvent) => page.textInput(event.text ?? ""), true],
      ...[
        NativeDragEvent.NATIVE_DRAG_ENTER,
        NativeDragEvent.NATIVE_DRAG_OVER,
        NativeDragEvent.NATIVE_DRAG_EXIT,
        NativeDragEvent.NATIVE_DRAG_DROP,
        NativeDragEvent.NATIVE_DRAG_START,
        NativeDragEvent.NATIVE_DRAG_UPDATE,
        NativeDragEvent.NATIVE_DRAG_COMPLETE,
      ].map((type): Listening => [type, drag]),
    ];
  }

  private _placeOf(event: MouseEvent): Place {
    const onScreen = this._page.toScreen(new Point(event.stageX, event.stageY));
    // Halves go upwards, also below zero: 10.5 becomes 11 and -2.5 becomes -2.
    return [round(event.localX), round(event.localY), round(onScreen.x), round(onScreen.y)];
  }

  private _mouseMove(event: MouseEvent): void {
    if (!this._isCursorOurs) Mouse.cursor = MouseCursor.AUTO;
    this._isCursorOurs = true;
    const place = this._placeOf(event);
    stopIf(event, this._page.mouseMove(...place, ...flagsOf(event), event.buttonDown));
  }

  private _mouseWheel(event: MouseEvent): void {
    this._list.close();
    const place = this._placeOf(event);
    stopIf(event, this._page.mouseWheel(...place, 0, event.delta, ...flagsOf(event)));
  }

  private _mouseDown(event: MouseEvent, button: uint): void {
    // Closed before the page hears of the press. If the page opens a new list in answer, a later
    // close would take that one away.
    if (button === LEFT) this._list.close();
    const place = this._placeOf(event);
    // A press without a count is passed as a single click.
    const count = event.clickCount || 1;
    const isTaken = this._page.mouseDown(...place, button, count, ...flagsOf(event));
    // The focus is requested whether or not the page has taken the press, and before the event is
    // stopped.
    this._page.requestFocus();
    stopIf(event, isTaken);
  }

  private _mouseUp(event: MouseEvent, button: uint): void {
    stopIf(event, this._page.mouseUp(...this._placeOf(event), button, 0, ...flagsOf(event)));
  }

  private _openMenu(event: MouseEvent): void {
    // The items are asked for at each opening, since they depend on the place. When there are
    // none, the event is stopped.
    this._menu.customItems = menuItemsOf(this._page.contextMenu(...this._placeOf(event)));
    stopIf(event, this._menu.customItems.length === 0);
  }

  private _keyDown(event: KeyboardEvent): void {
    if (event.target !== event.currentTarget) return;
    // A key is repeating when it goes down again without having come up. Pressing A twice gives
    // false, then true; B then gives false and becomes the held key, so a further A counts as new.
    const isRepeat = isSameKey(this._heldKey, event);
    if (!isRepeat) this._heldKey = event.clone() as KeyboardEvent;
    const { charCode, keyCode, shiftKey, ctrlKey, altKey } = event;
    if (charCode === ESCAPE || charCode === ENTER) this._list.close();
    const flags = [shiftKey, ctrlKey, altKey, false] as const;
    if (!this._page.keyDown(charCode, keyCode, ...flags, isRepeat)) return;
    // Unlike a release, a taken key also loses its default action, so stopIf would not be enough
    // here.
    event.stopImmediatePropagation();
    event.preventDefault();
  }

  private _keyUp(event: KeyboardEvent): void {
    if (event.target !== event.currentTarget) return;
    // The release of some other key leaves the held one in place, and its repeats are still
    // recognised.
    if (isSameKey(this._heldKey, event)) this._heldKey = null;
    const { charCode, keyCode, shiftKey, ctrlKey, altKey } = event;
    stopIf(event, this._page.keyUp(charCode, keyCode, shiftKey, ctrlKey, altKey, false));
  }

  private _focusIn(event: FocusEvent): void {
    if (this._isOurs(event)) this._page.focusIn(event.direction);
  }

  private _focusOut(event: FocusEvent): void {
    if (!this._isOurs(event)) return;
    // The list itself may have taken the focus with a press that is not over yet.
    this._list.closeSoon();
    this._page.focusOut();
  }

  /** The focus moves between the page and the rest of the stage. */
  private _isOurs({ target, currentTarget, relatedObject }: FocusEvent): boolean {
    // Focus that passes between loader and sprite stays within the page, so the page is not told
    // of it. The related object is the other side of the move.
    const own: readonly unknown[] = [this._loader, this._sprite];
    return target === currentTarget && !own.includes(relatedObject);
  }

  private _drag(event: NativeDragEvent): void {
    // A drag over something inside or around the sprite is not the page's; only events aimed at
    // the listening sprite itself are passed on.
    if (event.eventPhase !== EventPhase.AT_TARGET) return;
    const { type } = event;
    const { NATIVE_DRAG_ENTER, NATIVE_DRAG_OVER, NATIVE_DRAG_COMPLETE } = NativeDragEvent;
    const { NATIVE_DRAG_DROP, NATIVE_DRAG_EXIT } = NativeDragEvent;
    const isOver = type === NATIVE_DRAG_ENTER || type === NATIVE_DRAG_OVER;
    const isEnd = type === NATIVE_DRAG_DROP || type === NATIVE_DRAG_EXIT;
    // An entry always starts a new transfer. An over event without one, for which no entry was
    // seen, makes up for it.
    if (type === NATIVE_DRAG_ENTER || (isOver && this._transfer === null)) {
      const [clipboard, options] = [event.clipboard, event.allowedActions];
      // Not writable, but meant for dragging: the page can read the data and choose a drop effect,
      // but not replace the data.
      this._transfer = new JSClipboard(
        false,
        true,
        clipboard as Clipboard | null,
        options as NativeDragOptions | null,
      );
    }
    const transfer = isOver || isEnd ? this._transfer : null;
    // The transfer outlives a single event, so the mark of the previous one must be taken off
    // before the page is called.
    if (transfer) transfer.propagationStopped = false;
    if (transfer && type === NATIVE_DRAG_OVER) {
      transfer.dragOptions = event.allowedActions as NativeDragOptions | null;
    }
    // The page gets the final action when a drag is complete, the transfer while it is over the
    // page or leaves it, and null at start and update.
    const data = type === NATIVE_DRAG_COMPLETE ? event.dropAction : transfer;
    this._page.drag(type, ...this._placeOf(event), ...flagsOf(event), data);
    if (isOver && transfer) {
      // The page answers through the transfer, so this is read after the call. If it chose "copy",
      // that becomes the action; if it has chosen nothing so far, the action is "none".
      event.dropAction = transfer.dropEffect;
      event.preventDefault();
    }
    if (transfer?.propagationStopped) event.stopPropagation();
    // Let go only after the page has been called, since a drop still needs the data.
    if (isEnd) this._transfer = null;
  }
}

function stopIf(event: Event, isTaken: boolean): void {
  if (isTaken) event.stopImmediatePropagation();
}

/**
 * The location tells apart two keys with one code, such as the left and the right Shift. With no
 * held key the comparison is false.
 */
function isSameKey(held: KeyboardEvent | null, event: KeyboardEvent): boolean {
  return held?.keyCode === event.keyCode && held.keyLocation === event.keyLocation;
}
