import { StageOrientationEvent } from "../../events/StageOrientationEvent";
import { device } from "../../kernel/system/device";
import { Capabilities } from "../../services/Capabilities";
import { StageOrientation } from "../constants";
import type { Stage } from "../Stage";
import type { Page } from "./Page";

const { LANDSCAPE, PORTRAIT } = StageOrientation;

/** How the device is held, and how far the picture is turned to suit the program. */
export class Orientation {
  /** "landscape" or "portrait" when the program is to be seen in no other way. */
  fixed: string | null = null;
  /** Degrees by which the inner element is turned: 0, 90 or 270. */
  angle = 0;
  /** The inner element no longer fits the page. */
  isOutdated = true;

  private _last: string | null = null;
  /** Degrees by which the device is turned around the axis that leads into the picture. */
  private _spin = 0;
  /** The spin that the direction of the turn is taken from. */
  private _heldSpin = 0;
  private _hasReading = false;

  constructor(private readonly _stage: Stage) {}

  /** The page is held the other way than the program wants to be seen: it is shown turned. */
  get isTurned(): boolean {
    return this.fixed !== null && this.fixed !== deviceOrientation();
  }

  /** To be called when the window has changed its shape. */
  update(): void {
    const before = this._last;
    const after = deviceOrientation();
    if (after !== before) {
      this._last = after;
      this.isOutdated = true;
      const type = StageOrientationEvent.ORIENTATION_CHANGE;
      this._stage.__dispatch(new StageOrientationEvent(type, true, false, before, after));
    }
    if (!this.isTurned) this._heldSpin = this._spin;
  }

  /** Takes angles in degrees. */
  read({ beta, gamma }: Pick<DeviceOrientationEvent, "beta" | "gamma">): void {
    const pitch = ((beta ?? 0) * Math.PI) / 180;
    const roll = ((gamma ?? 0) * Math.PI) / 180;
    const spin = Math.atan2(Math.cos(pitch) * Math.sin(roll), Math.sin(pitch));
    this._spin = Math.trunc((spin * 180) / Math.PI);
    // While the page is shown turned, it keeps the direction that it was turned in.
    if (!this._hasReading && !this.isTurned) this._heldSpin = this._spin;
    this._hasReading = true;
  }

  /** Turns the inner element, whose sides then are those of the page the other way round. */
  apply({ outer, inner }: Page): void {
    const { _viewport: viewport, __panel, __stats } = this._stage;
    const ratio = Capabilities.__getPixelAspectRatio();
    const width = viewport.pageWidth / ratio;
    const height = viewport.pageHeight / ratio;
    const parent = outer.parentElement;
    const shareX = visibleShare(window.innerWidth, parent?.clientWidth ?? 0);
    const shareY = visibleShare(window.innerHeight, parent?.clientHeight ?? 0);
    const { style } = inner;
    if (this.isTurned) {
      this.angle = (this.fixed === LANDSCAPE) === this._heldSpin <= 0 ? 90 : 270;
      const sides = width / height;
      style.width = `${100 * sides * shareX}%`;
      style.height = `${(100 / sides) * shareY}%`;
      style.transformOrigin = "0 0";
      const [x, y] = this.angle === 90 ? [height, 0] : [0, width];
      style.transform = `translate(${x}px, ${y}px) rotate(${this.angle}deg)`;
    } else {
      this.angle = 0;
      style.width = `${100 * shareX}%`;
      style.height = `${100 * shareY}%`;
      style.transformOrigin = "";
      style.transform = "";
    }
    __panel?.setViewport(0, 0, width, height);
    __stats?.setViewport(0, 0, width, height);
    this.isOutdated = false;
  }
}

/** On phones the window also changes its shape when the keyboard opens, so the screen is asked. */
function deviceOrientation(): string {
  const type = device.mobile ? globalThis.screen?.orientation?.type : undefined;
  const isHigh = type?.startsWith("portrait") ?? window.innerHeight > window.innerWidth;
  return isHigh ? PORTRAIT : LANDSCAPE;
}

/** The bars of iOS hide a part of the page. */
function visibleShare(visible: number, length: number): number {
  return Capabilities.CONSTS.iOS && visible > 0 && visible < length ? visible / length : 1;
}
