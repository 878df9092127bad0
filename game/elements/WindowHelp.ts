import type { DisplayObject, MovieClip, SimpleButton } from "zovir/display";
import { Event } from "zovir/events";
import { register } from "zovir/model";
import { TextField } from "zovir/text";
import { forPointer } from "../framework/Texts";
import { play } from "../sound/play";
import { Tip } from "./Tip";

const CLICKS = ["select", "action", "end_action"];
/** In seconds after the window is closed: the tap that closed it must not move the heroes. */
const RELEASE = 0.1;

/** Opens when one comes to its level, and shows one of the things that friends can do together. */
export class WindowHelp extends Tip {
  /** Which, from 1 to 3. */
  subHelp = 0;
  override objInfoParams: string[] = [...this.objInfoParams, "subHelp"];
  exit_btn!: SimpleButton;
  go_btn!: SimpleButton;
  all_mc!: MovieClip;
  private _film: MovieClip | null = null;
  private _wasShown = false;

  static {
    register(WindowHelp, "VurArev::WindowHelp");
  }

  constructor(id: string) {
    super(id);
    this.setMouseEnbl(true);
    this.getMyMcsPropertiesFrom(this.myMC);
    this.go_btn.visible = false;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
  }

  /** There is no level in which it waits. */
  override createMyObject(): void {
    this.vis = 1;
    super.createMyObject();
  }

  private initAnim(): void {
    if (this._film) return;
    for (let i = 1; i <= 3; i++) {
      const film = this.all_mc.getChildByName(`anim${i}_mc`) as MovieClip | null;
      if (!film) continue;
      film.stop();
      film.visible = i === this.subHelp;
      if (film.visible) this._film = film;
    }
    if (this._film) speakToPointer(this._film);
    else this.report(`has no help ${this.subHelp}`);
  }

  override show(on: boolean, hideOthers = true): void {
    if (on && this._wasShown) return;
    super.show(on, hideOthers);
    if (on) this.open();
    else {
      this._film?.stop();
      this.funcLater(() => this.release(), RELEASE, []);
    }
  }

  private open(): void {
    this._wasShown = true;
    this.initAnim();
    const film = this._film;
    if (!film) {
      this.go_btn.visible = true;
    } else {
      film.gotoAndPlay(2);
      film.addFrameScript(film.totalFrames - 1, () => {
        film.addFrameScript(film.totalFrames - 1, null);
        this.go_btn.visible = true;
      });
    }
    this.parent?.setChildIndex(this, this.parent.numChildren - 1);
    this.physWorld.mouseWindow = true;
  }

  private release(): void {
    this.physWorld.mouseWindow = false;
  }

  override onMDown(): void {}

  override onMyBtnClick(button: DisplayObject): void {
    super.onMyBtnClick(button);
    if (button !== this.go_btn && button !== this.exit_btn) return;
    this.show(false, false);
    this.setMouseEnbl(false);
  }

  onEF(): void {
    // The window may have been closed at such a frame.
    if (!this.visible) return;
    if (CLICKS.includes(this._film?.currentFrameLabel ?? "")) play("click_sound vol=1");
  }

  /** The open window would cover the middle of the level. */
  override makeEditable(): void {
    super.makeEditable();
    this.visible = false;
  }

  protected override setColor(): void {}

  protected override showCool(): void {}
}

function speakToPointer(clip: MovieClip): void {
  for (let i = 0; i < clip.numChildren; i++) {
    const child = clip.getChildAt(i);
    if (child instanceof TextField) child.text = forPointer(child.text);
  }
}
