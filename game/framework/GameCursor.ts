import { BitmapData, type DisplayObjectContainer, type MovieClip } from "zovir/display";
import { MouseEvent } from "zovir/events";
import { Matrix, Point } from "zovir/geom";
import { register, Vector$any } from "zovir/model";
import { Capabilities } from "zovir/system";
import { Mouse, MouseCursor, MouseCursorData } from "zovir/ui";

/** How one view of the cursor is drawn. */
export interface CursorView {
  /** Scale, besides that of the whole clip. */
  s?: number;
  /** Where the point of the cursor lies. */
  x?: number;
  y?: number;
  /** 1: each frame of the view is a cursor of its own, named with the frame's number. */
  all?: number;
}

const SIZE = 32;
/** Players from this version on take cursors of the program. */
const NATIVE_SINCE = 10.2;
const WAITING = "wait";

/** Replaces the system's cursor by one that is drawn: each label of its clip is a view. */
export class GameCursor {
  mouse_mc: MovieClip | null = null;
  /** Shown while nothing else is asked for. */
  mouseUsualState: string | null = null;
  mouseView = "";
  playerVersion = Number.NaN;
  /** The system shows the views; otherwise the clip follows the pointer. */
  isNativeMouse = false;

  static {
    register(GameCursor, "VurArev.GameTemplate::GameCursor");
  }

  constructor(private readonly _owner: DisplayObjectContainer) {}

  /** The view "_default" holds for labels without one of their own. */
  useNativeMouse(
    clipClass: new () => MovieClip,
    scale: number,
    views: Readonly<Record<string, CursorView>>,
    usualState: string,
  ): void {
    const clip = new clipClass();
    const [platform, version] = Capabilities.version.split(" ");
    const [major, minor] = version.split(",").map(Number);
    this.mouse_mc = clip;
    this.mouseUsualState = usualState;
    this.playerVersion = major + 0.1 * minor;
    this.isNativeMouse = this.playerVersion >= NATIVE_SINCE && platform.toLowerCase() !== "mac";
    if (!this.isNativeMouse) {
      clip.scaleX = scale;
      clip.scaleY = scale;
      this._owner.addChild(clip);
      this.useSpecialMouseClip(true);
      return;
    }
    for (let frame = 1; frame <= clip.totalFrames; frame++) {
      clip.gotoAndStop(frame);
      const label = clip.currentFrameLabel ?? "";
      const { s = 1, x = 0, y = 0, all } = views[label] ?? views._default ?? {};
      this.addAnimCursor(label, clip, scale, s, x, y, all === 1);
    }
  }

  /** The system's cursor gives way to the clip, or comes back. */
  useSpecialMouseClip(on: boolean): void {
    const clip = this.mouse_mc;
    const { stage } = this._owner;
    if (!clip || !stage) return;
    const change = on ? "addEventListener" : "removeEventListener";
    stage[change](MouseEvent.MOUSE_MOVE, this.moveMouse);
    stage[change](MouseEvent.CLICK, this.anyClick);
    clip.visible = on;
    clip.mouseEnabled = false;
    clip.mouseChildren = false;
    if (on) {
      clip.startDrag(true);
      Mouse.hide();
    } else {
      clip.stopDrag();
      Mouse.show();
    }
  }

  get curMouseView(): string {
    return this.mouseView;
  }

  setMouseView(view: string, frame = 0): void {
    this.mouseView = view;
    if (this.isNativeMouse) Mouse.cursor = view ? view + (frame || "") : MouseCursor.AUTO;
    else this.mouse_mc?.gotoAndStop(view);
  }

  showWaitMouse(on = true): void {
    this.setMouseView(on ? WAITING : (this.mouseUsualState ?? ""));
  }

  /** The clip is to be seen at once, not with the next frame. */
  moveMouse(event: MouseEvent): void {
    event.updateAfterEvent();
  }

  /** A click may have brought something over the clip. */
  anyClick(): void {
    if (this.mouse_mc) this._owner.addChild(this.mouse_mc);
  }

  private addAnimCursor(
    name: string,
    clip: MovieClip,
    scale: number,
    frameScale: number,
    x: number,
    y: number,
    perFrame: boolean,
  ): void {
    const inner = clip.getChildByName("in_mc") as MovieClip | null;
    const size = scale * frameScale;
    const pictures: BitmapData[] = [];
    for (let frame = 1; frame <= (inner?.totalFrames ?? 1); frame++) {
      inner?.gotoAndStop(frame);
      const picture = new BitmapData(SIZE, SIZE, true, 0);
      picture.draw(clip, new Matrix(size, 0, 0, size, x, y));
      if (perFrame) this.addCursorFromBmp([picture], new Point(x, y), name + frame);
      else pictures.push(picture);
    }
    if (!perFrame) this.addCursorFromBmp(pictures, new Point(x, y), name);
  }

  private addCursorFromBmp(pictures: readonly BitmapData[], hotSpot: Point, name: string): void {
    const cursor = new MouseCursorData();
    const frames = new Vector$any<BitmapData>();
    frames.push(...pictures);
    cursor.data = frames;
    cursor.hotSpot = hotSpot;
    Mouse.registerCursor(name, cursor);
  }
}
