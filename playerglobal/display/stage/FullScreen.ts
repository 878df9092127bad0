import { FullScreenEvent } from "../../events/FullScreenEvent";
import { device } from "../../kernel/system/device";
import { isInPhoneShell } from "../../kernel/system/phoneShell";
import { Capabilities } from "../../services/Capabilities";
import { StageDisplayState } from "../constants";
import type { Stage } from "../Stage";

type PrefixedDocument = Document & {
  readonly webkitFullscreenElement?: Element | null;
  readonly webkitFullscreenEnabled?: boolean;
  webkitExitFullscreen?(): void;
};
type PrefixedElement = HTMLElement & { webkitRequestFullscreen?(): void };
type LockableOrientation = ScreenOrientation & { lock?(orientation: string): Promise<void> };

const ignore = (): void => {};

export class FullScreen {
  /** Presses take the whole screen of phones. */
  followsPresses = false;
  /** As the program was last told. */
  isOn = false;

  private _isInteractive = false;
  private _savedBodyStyle = "";

  constructor(private readonly _stage: Stage) {}

  get displayState(): string {
    if (!isFullscreen()) return StageDisplayState.NORMAL;
    return this._isInteractive
      ? StageDisplayState.FULL_SCREEN_INTERACTIVE
      : StageDisplayState.FULL_SCREEN;
  }
  /** Only asks the browser; `check` tells of the change when it has happened. */
  set displayState(state: string) {
    const enters = state !== StageDisplayState.NORMAL;
    if (!isAvailable() || isFullscreen() === enters) return;
    if (!enters) {
      leave();
      return;
    }
    const { _orientation: orientation } = this._stage;
    this._fillBody();
    this._isInteractive = state === StageDisplayState.FULL_SCREEN_INTERACTIVE;
    this._request();
    if (orientation.isTurned) lockOrientation(orientation.fixed!);
  }

  /** Notices that the browser entered or left full screen, whoever asked for it. */
  check(): void {
    const isOn = isFullscreen();
    if (isOn === this.isOn) return;
    if (!isOn) this._returnToParent();
    this.isOn = isOn;
    const event = new FullScreenEvent(FullScreenEvent.FULL_SCREEN, false, false, isOn);
    this._stage.dispatchEvent(event);
  }

  /** At the end of each press: on phones the first one takes the screen, when the program wants it. */
  onRelease(): void {
    if (!device.mobile || !this.followsPresses || isFullscreen()) return;
    this.displayState = StageDisplayState.FULL_SCREEN;
  }

  /** Browsers refuse what no press of the player has caused; then the stage stays as it was. */
  private _request(): void {
    const element = this._stage._page!.outer as PrefixedElement;
    if (element.requestFullscreen) element.requestFullscreen().catch(() => this._returnToParent());
    else element.webkitRequestFullscreen?.();
  }

  /** Elsewhere in the page the stage could be clipped or covered by what is around it. */
  private _fillBody(): void {
    const { outer } = this._stage._page!;
    const { body } = document;
    if (outer.parentElement === body) return;
    this._savedBodyStyle = body.style.cssText;
    body.style.width = "100%";
    body.style.height = "100%";
    body.style.position = "absolute";
    body.append(outer);
  }

  private _returnToParent(): void {
    const { outer, parent } = this._stage._page!;
    if (parent === null || outer.parentElement === parent) return;
    document.body.style.cssText = this._savedBodyStyle;
    parent.append(outer);
  }
}

function isFullscreen(): boolean {
  const page = document as PrefixedDocument;
  return Boolean(page.fullscreenElement ?? page.webkitFullscreenElement);
}

function isAvailable(): boolean {
  if (isInPhoneShell() || Capabilities.CONSTS.iOS) return false;
  const page = document as PrefixedDocument;
  return Boolean(page.fullscreenEnabled ?? page.webkitFullscreenEnabled);
}

function leave(): void {
  const page = document as PrefixedDocument;
  if (page.exitFullscreen) page.exitFullscreen().catch(ignore);
  else page.webkitExitFullscreen?.();
}

function lockOrientation(orientation: string): void {
  const screenOrientation = globalThis.screen?.orientation as LockableOrientation | undefined;
  try {
    screenOrientation?.lock?.(orientation).catch(ignore);
  } catch {
    // Some browsers throw instead of answering a promise.
  }
}
