/*
 * Maps mouse event types to what a field does by itself: scrolling, selecting, choosing a cursor
 * and following links. Pressing sets _isSelection, moving extends the selection while it is set,
 * and releasing inside or outside clears it. Links are found through the format of the character
 * under the pointer.
 */
import { MouseEvent } from "../../events/input/MouseEvent";
import { TextEvent } from "../../events/TextEvent";
import { parseURL } from "../../kernel/utils/url";
import { navigateToURL } from "../../services/navigateToURL";
import { URLRequest } from "../../services/URLRequest";
import { selectTo } from "./editing";
import { formatOfCharacter } from "./formatRanges";
import { caretAt, characterAt } from "./places";
import type { TextField } from "./TextField";

const Cursor = { DEFAULT: 0, TEXT: 1, LINK: 2 } as const;

/** A link that tells the program instead of opening a page. */
const EVENT_LINK = "event:";
/** Texts may come from outside: nothing that would run in the page is opened. */
const OPENED = new Set(["http:", "https:", "mailto:", "tel:"]);

type Handler = (field: TextField, event: MouseEvent) => void;

const handlers = new Map<string, Handler>([
  [MouseEvent.MOUSE_WHEEL, scroll],
  [MouseEvent.MOUSE_DOWN, startSelection],
  [MouseEvent.MOUSE_MOVE, move],
  [MouseEvent.MOUSE_UP, endSelection],
  [MouseEvent.RELEASE_OUTSIDE, endSelection],
  [MouseEvent.CLICK, followLink],
]);

/** What a field does with the pointer, before its listeners hear of it. */
export function onPointerEvent(field: TextField, event: MouseEvent): void {
  const handler = handlers.get(event._type);
  if (handler === undefined) return;
  // The handlers look up characters by position, so the lines must be up to date; events without a
  // handler return earlier and cost no layout.
  field.__layOut();
  handler(field, event);
}

function scroll(field: TextField, event: MouseEvent): void {
  if (field._mouseWheelEnabled) field.__scrollV(field._scrollV - event.delta);
}

function startSelection(field: TextField, { localX, localY }: MouseEvent): void {
  if (!field._selectable) return;
  field._isSelection = true;
  field.__changeCarretIndex(caretAt(field, localX, localY));
}

function move(field: TextField, { localX, localY }: MouseEvent): void {
  const index = characterAt(field, localX, localY);
  // The index is checked first because formatOfCharacter answers -1 with the default format, which
  // could carry a URL.
  const isLink = index >= 0 && !!formatOfCharacter(field, index)._url;
  field._cursorType = isLink ? Cursor.LINK : field._selectable ? Cursor.TEXT : Cursor.DEFAULT;
  // caretAt gives the nearest place even beside the text, so dragging out of the field still
  // extends the selection.
  if (field._isSelection) selectTo(field, caretAt(field, localX, localY));
}

function endSelection(field: TextField): void {
  field._isSelection = false;
}

function followLink(field: TextField, { localX, localY }: MouseEvent): void {
  const index = characterAt(field, localX, localY);
  if (index < 0) return;
  const { _url: url, _target: target } = formatOfCharacter(field, index);
  if (!url) return;
  // Tested before the protocols, since "event:" is not among those opened; "event:abc" dispatches
  // a bubbling LINK event with the text "abc".
  if (url.startsWith(EVENT_LINK)) {
    const text = url.slice(EVENT_LINK.length);
    // A URL that cannot be parsed yields "", which is not in the set, so nothing opens.
    field.__dispatch(new TextEvent(TextEvent.LINK, true, false, text));
  } else if (OPENED.has(parseURL(url, document.baseURI)?.protocol ?? "")) {
    navigateToURL(new URLRequest(url), target || "_blank");
  }
}
