/*
 * Shows a clip as a window with a backdrop behind it that swallows clicks. Coming on the stage
 * builds the backdrop and connects the listeners; leaving it, by whatever way, announces
 * CLOSE_EVENT and disconnects them.
 */
import { type MovieClip, type SimpleButton, Sprite } from "zovir/display";
import { Event, MouseEvent } from "zovir/events";
import { register } from "zovir/model";
import type { BaseGame } from "../sound/BaseGame";
import { Base } from "./Base";
import type { BaseScreen } from "./BaseScreen";
import { AREA } from "./Cor";

/** A window over the whole game: no click gets past it. */
export class BaseWindow extends Base {
  static readonly CLOSE_EVENT = "closeWin";
  /** When it is set, an instance of it lies behind every window. */
  static AlphaClip: (new () => Sprite) | null = null;

  readonly i_mc: MovieClip;
  readonly close_btn: SimpleButton | null;
  fon_mc: Sprite | null = null;
  myScreen: BaseScreen | null = null;
  myGame: BaseGame | null = null;
  /** How far the backdrop goes beyond the game's area, on every side. */
  fonPlus = 500;
  /**
   * Like fonPlus, it is read when the backdrop is drawn, so a change takes effect the next time
   * the window comes on the stage.
   */
  fonAlpha = 0;
  closedByMouse = false;

  static {
    register(BaseWindow, "VurArev.GameTemplate::BaseWindow");
  }

  constructor(clipClass: new () => MovieClip) {
    super();
    this.i_mc = new clipClass();
    this.addChildAt(this.i_mc, 0);
    this.close_btn = this.i_mc.getChildByName("close_btn") as SimpleButton | null;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    // The backdrop has to exist before the next step, which puts a listener on it.
    if (on) this.addBackdrop();
    else this.dispatchEvent(new Event(BaseWindow.CLOSE_EVENT));
    this.addRemEvList(this.fon_mc!, MouseEvent.CLICK, this.onFonClick, on);
    if (this.close_btn) {
      this.addRemEvList(this.close_btn, MouseEvent.CLICK, this.closeWindow, on);
    }
  }

  private addBackdrop(): void {
    this.fon_mc?.parent?.removeChild(this.fon_mc);
    this.fon_mc = BaseWindow.AlphaClip ? new BaseWindow.AlphaClip() : this.drawBackdrop();
    // Undoes the window's own offset: at x = 100 the backdrop goes to -100. A window that is moved
    // later takes its backdrop along.
    this.fon_mc.x = -this.x;
    this.fon_mc.y = -this.y;
    this.addChildAt(this.fon_mc, 0);
  }

  private drawBackdrop(): Sprite {
    const { fonPlus } = this;
    const backdrop = new Sprite();
    backdrop.useHandCursor = false;
    const { graphics } = backdrop;
    graphics.beginFill(0, this.fonAlpha);
    // With fonPlus at 500 it starts at -500, -500 and is 1000 wider and higher than the area.
    graphics.drawRect(-fonPlus, -fonPlus, AREA.width + 2 * fonPlus, AREA.height + 2 * fonPlus);
    graphics.endFill();
    return backdrop;
  }

  onFonClick(event: MouseEvent): void {
    // Stopped here, the click reaches neither the window's own btnClick nor anything that contains
    // the window.
    event.stopPropagation();
  }

  closeWindow(event: Event | null = null): void {
    // As a listener this gets an event, while a call from code passes none. It is set before
    // removeMe, so that listeners of CLOSE_EVENT can already read it.
    this.closedByMouse = event !== null;
    // The window stays invisible if it is added again, until showMe(true).
    this.showMe(false);
    this.removeMe();
  }

  showMe(visible: boolean): void {
    this.visible = visible;
  }
}
