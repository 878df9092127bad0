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

function isFullscreen(): boolean {
  const page = document as PrefixedDocument;
  return Boolean(page.fullscreenElement ?? page.webkitFullscreenElement);
}

export function isFullscreenAvailable(): boolean {
  const page = document as PrefixedDocument;
  return Boolean(page.fullscreenEnabled ?? page.webkitFullscreenEnabled);
}

export function getDisplayState(stage: Stage): string {
  if (!isFullscreen()) return StageDisplayState.NORMAL;
  return stage.__fullscreenInteractive
    ? StageDisplayState.FULL_SCREEN_INTERACTIVE
    : StageDisplayState.FULL_SCREEN;
}

/** Only asks the browser; the stage tells of the change when it has happened. */
export function setDisplayState(stage: Stage, value: string): void {
  const state = String(value);
  const enters = state !== StageDisplayState.NORMAL;
  if (!stage.__allowFullscreen || isFullscreen() === enters) return;
  if (isInPhoneShell() || Capabilities.CONSTS.iOS) return;
  if (!enters) {
    leaveFullscreen();
    return;
  }
  fillBody(stage);
  stage.__fullscreenInteractive = state === StageDisplayState.FULL_SCREEN_INTERACTIVE;
  requestFullscreen(stage);
  if (stage.__isNeedFixedOrientationCalc()) lockOrientation(stage.__fixedOrientation!);
}

function leaveFullscreen(): void {
  const page = document as PrefixedDocument;
  if (page.exitFullscreen) page.exitFullscreen().catch(ignore);
  else page.webkitExitFullscreen?.();
}

/** Browsers refuse what no press of the player has caused; then the stage stays as it was. */
function requestFullscreen(stage: Stage): void {
  const element = stage.__body as PrefixedElement;
  if (element.requestFullscreen) element.requestFullscreen().catch(() => returnToParent(stage));
  else element.webkitRequestFullscreen?.();
}

const ignore = (): void => {};

function lockOrientation(orientation: string): void {
  const screenOrientation = globalThis.screen?.orientation as LockableOrientation | undefined;
  try {
    screenOrientation?.lock?.(orientation).catch(ignore);
  } catch {
    // Some browsers throw instead of answering a promise.
  }
}

/** Elsewhere in the page the stage could be clipped or covered by what is around it. */
function fillBody(stage: Stage): void {
  const { body } = document;
  if (stage.__body!.parentElement === body) return;
  stage.__savedBodyStyle = body.style.cssText;
  body.style.width = "100%";
  body.style.height = "100%";
  body.style.position = "absolute";
  body.append(stage.__body!);
}

function returnToParent(stage: Stage): void {
  const parent = stage.__parentElement;
  if (parent === null || stage.__body!.parentElement === parent) return;
  document.body.style.cssText = stage.__savedBodyStyle;
  parent.append(stage.__body!);
}

/** Notices that the browser entered or left full screen, whoever asked for it. */
export function checkFullscreen(stage: Stage): void {
  const isFull = isFullscreen();
  if (isFull === stage.__fullscreen) return;
  if (!isFull) returnToParent(stage);
  stage.__fullscreen = isFull;
  stage.dispatchEvent(new FullScreenEvent(FullScreenEvent.FULL_SCREEN, false, false, isFull));
}

/** On phones the first press takes the whole screen, when the program wants that. */
export function gotoFullscreen(stage: Stage): void {
  if (!device.mobile || !stage.__maximize || isFullscreen()) return;
  stage.displayState = StageDisplayState.FULL_SCREEN;
}
