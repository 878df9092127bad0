import { StageOrientationEvent } from "../../events/StageOrientationEvent";
import { device } from "../../kernel/system/device";
import { Capabilities } from "../../services/Capabilities";
import { StageOrientation } from "../constants";
import { setPublicScope } from "../engine/dirty";
import type { Stage } from "../Stage";

/** The page is held the other way than the program wants to be seen: it is shown turned. */
export function isTurned(stage: Stage): boolean {
  return stage.__fixedOrientation !== null && stage.__fixedOrientation !== deviceOrientation();
}

/** On phones the window also changes its shape when the keyboard opens, so the screen is asked. */
function deviceOrientation(): string {
  const type = device.mobile ? globalThis.screen?.orientation?.type : undefined;
  const isHigh = type?.startsWith("portrait") ?? window.innerHeight > window.innerWidth;
  return isHigh ? StageOrientation.PORTRAIT : StageOrientation.LANDSCAPE;
}

export function onWindowResize(stage: Stage): void {
  setPublicScope(1);
  const before = stage.__lastOrientation;
  const after = deviceOrientation();
  if (after !== before) {
    stage.__lastOrientation = after;
    stage.__forceUpdateBodyTransform = true;
    const type = StageOrientationEvent.ORIENTATION_CHANGE;
    stage.__dispatch(new StageOrientationEvent(type, true, false, before, after));
  }
  if (!stage.__isNeedFixedOrientationCalc()) stage.__lastOrientationDeviceSpin = stage.__deviceSpin;
  stage.__resetAutoSize();
}

/** Angles in degrees; how far the device is turned around the axis that leads into the picture. */
export function onWindowOrientation(stage: Stage, reading: DeviceOrientationEvent | null): void {
  const beta = ((reading?.beta ?? 0) * Math.PI) / 180;
  const gamma = ((reading?.gamma ?? 0) * Math.PI) / 180;
  const spin = Math.atan2(Math.cos(beta) * Math.sin(gamma), Math.sin(beta));
  stage.__deviceSpin = Math.trunc((spin * 180) / Math.PI);
  // While the page is shown turned, it keeps the direction that it was turned in.
  if (!stage.__deviceSpinInited && !stage.__isNeedFixedOrientationCalc()) {
    stage.__lastOrientationDeviceSpin = stage.__deviceSpin;
  }
  stage.__deviceSpinInited = true;
}

/** Turns the inner element, whose sides then are those of the page the other way round. */
export function updateBodyTransform(stage: Stage): void {
  const ratio = Capabilities.__getPixelAspectRatio();
  const width = stage.__pageWidth / ratio;
  const height = stage.__pageHeight / ratio;
  const parent = stage.__body?.parentElement ?? null;
  const shareX = visibleShare(window.innerWidth, parent?.clientWidth ?? 0);
  const shareY = visibleShare(window.innerHeight, parent?.clientHeight ?? 0);
  const { style } = stage.__bodyInternal!;
  const matrix = stage.__bodyInternalTransform.__identity();
  if (stage.__isNeedFixedOrientationCalc()) {
    const clockwise =
      (stage.__fixedOrientation === StageOrientation.LANDSCAPE) ===
      stage.__lastOrientationDeviceSpin <= 0;
    const [angle, x, y] = clockwise ? [90, height, 0] : [270, 0, width];
    const sides = width / height;
    style.width = `${100 * sides * shareX}%`;
    style.height = `${(100 / sides) * shareY}%`;
    style.transformOrigin = "0 0";
    style.transform = `translate(${x}px, ${y}px) rotate(${angle}deg)`;
    matrix.__rotate((angle * Math.PI) / 180).__translate(x * ratio, y * ratio);
    matrix.invert();
  } else {
    style.width = `${100 * shareX}%`;
    style.height = `${100 * shareY}%`;
    style.transformOrigin = "";
    style.transform = "";
  }
  stage.__panel?.setViewport(0, 0, width, height);
  stage.__stats?.setViewport(0, 0, width, height);
  stage.__forceUpdateBodyTransform = false;
}

/** The bars of iOS hide a part of the page. */
function visibleShare(visible: number, length: number): number {
  return Capabilities.CONSTS.iOS && visible > 0 && visible < length ? visible / length : 1;
}
