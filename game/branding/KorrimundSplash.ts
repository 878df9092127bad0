/*
 * Lays the studio's film over a container and then gives way to what comes next. The constructor
 * adds the splash to the container; once listeners go on with a stage there, the parts are fitted
 * to it and the stage gets the film's frame rate. The film's last frame calls onLogoEnd, which
 * starts the timer, and the timer calls onShown, which restores the rate and hands over to
 * `onEnd`.
 */
import type { DisplayObject, DisplayObjectContainer } from "zovir/display";
import { MouseEvent, TimerEvent } from "zovir/events";
import { register } from "zovir/model";
import { Timer } from "zovir/utils";
import { Base } from "../framework/Base";
import { AREA } from "../framework/Cor";
import { settings } from "../settings";
import { BaseGame } from "../sound/BaseGame";
import { create } from "../symbols/create";

const FRAME_RATE = 40;
/** The logo has a frame rate of its own there, too. Counted from 0. */
const BEGINNING = 2;
/** The page may go on beside the stage for so many times its size. */
const BEYOND = 2;

/** The studio's logo over the whole stage. Its last picture stays a while; then `onEnd` is called. */
export class KorrimundSplash extends Base {
  readonly splash_mc = create("Korrimund_Splash");
  readonly back_mc = this.splash_mc.back_mc;
  readonly logo_mc = this.splash_mc.logo_mc;
  /** To be restored. */
  private fps = Number.NaN;
  private readonly timerShowLogo: Timer;

  static {
    register(KorrimundSplash, "KorrimundSplash");
  }

  /** `timeShowLogo` is in seconds. */
  constructor(
    container: DisplayObjectContainer,
    private readonly clickable = true,
    private readonly onEnd: (() => void) | null = null,
    background: DisplayObject | null = null,
    backAlpha = 0.7,
    timeShowLogo = 0,
  ) {
    super();
    this.timerShowLogo = new Timer(1000 * timeShowLogo, 1);
    this.back_mc.alpha = backAlpha;
    this.addChild(this.splash_mc);
    if (background) this.addChildAt(background, 0);
    container.addChild(this);
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    const { stage, logo_mc, clickable } = this;
    if (clickable) this.addRemEvList(this, MouseEvent.CLICK, this.onClickLogo, on);
    if (!stage || !on) return;
    this.buttonMode = clickable;
    this.mouseChildren = !clickable;
    const [x, y] = [stage.stageWidth / AREA.width, stage.stageHeight / AREA.height];
    // Two stage widths lie on each side: a stage 640 wide gets a back from -1280 to 1920, which is
    // 3200 wide.
    this.back_mc.x = -BEYOND * stage.stageWidth;
    this.back_mc.y = -BEYOND * stage.stageHeight;
    this.back_mc.width = (1 + 2 * BEYOND) * stage.stageWidth;
    this.back_mc.height = (1 + 2 * BEYOND) * stage.stageHeight;
    // One scale for both directions keeps the logo's shape. On a stage twice as wide as `AREA` and
    // just as high it is 1, while x doubles.
    logo_mc.scaleX = Math.min(x, y);
    logo_mc.scaleY = logo_mc.scaleX;
    logo_mc.x *= x;
    logo_mc.y *= y;
    this.fps = stage.frameRate;
    stage.frameRate = FRAME_RATE;
    logo_mc.addFrameScript(BEGINNING, () => {
      // Taken off at its first call, so the rate is set again just once.
      logo_mc.addFrameScript(BEGINNING, null);
      stage.frameRate = FRAME_RATE;
    });
    logo_mc.addFrameScript(logo_mc.totalFrames - 1, this.onLogoEnd);
  }

  onClickLogo(): void {
    BaseGame.goToLink(settings.addresses.studio);
  }

  onLogoEnd(): void {
    const { logo_mc, timerShowLogo } = this;
    logo_mc.addFrameScript(logo_mc.totalFrames - 1, null);
    logo_mc.stop();
    this.removeEventListener(MouseEvent.CLICK, this.onClickLogo);
    this.addRemTimer(timerShowLogo, TimerEvent.TIMER, this.onShown, true);
  }

  onShown(): void {
    // Has to come before removeMe, which takes the splash off its stage, and before `onEnd`, which
    // may set a rate of its own.
    if (this.stage) this.stage.frameRate = this.fps;
    this.removeMe();
    this.onEnd?.();
  }
}
