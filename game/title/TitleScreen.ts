import { type DisplayObject, type MovieClip, SimpleButton, Sprite } from "zovir/display";
import { MouseEvent } from "zovir/events";
import { getDefinitionByName } from "zovir/utils";
import { register } from "../../playerglobal/kernel/register";
import { SoundSwitches } from "./SoundSwitches";

interface TitleClip extends MovieClip {
  logo_mc: MovieClip;
  lang_en: MovieClip & { credits_btn: SimpleButton; moregames_btn: SimpleButton };
  lang_fr: MovieClip;
  like_btn: SimpleButton;
  play3wumbas2_btn: SimpleButton;
  fostik_txt: Sprite;
}

/** From the corner inwards: each button, and its size as drawn. */
type Row = readonly (readonly [button: DisplayObject, size: number])[];

const WIDTH = 650;
/** Between the buttons of a row; the first one is a little further away from the edge. */
const GAP = 9.5;
const MARGIN = 12.5;
const ROW_Y = 464;
const LOWEST = 498;
/** What a thumb needs, in pixels of the page. */
const THUMB = 44;
/** Larger ones would reach Big's feet. */
const LARGEST = 72;

/** The menu of the first part, with the sound switches in its lower corners. */
export class TitleScreen extends Sprite {
  private _switches!: SoundSwitches;
  private _left!: Row;
  private _right!: Row;

  static {
    register(TitleScreen, "TitleScreen");
  }

  constructor() {
    super();
    const Clip = getDefinitionByName("screenMenu1") as new () => TitleClip;
    const clip = new Clip();
    // These lead to pages that are not there yet.
    for (const absent of [clip.lang_fr, clip.like_btn, clip.play3wumbas2_btn, clip.fostik_txt]) {
      absent.visible = false;
    }
    this.addChild(clip);
    clip.logo_mc.gotoAndPlay("start");
    this._switches = new SoundSwitches();
    this.addChild(this._switches);
    this._left = [
      [this._switches.music, 47],
      [clip.lang_en.credits_btn, 34],
    ];
    this._right = [
      [this._switches.sound, 47],
      [clip.lang_en.moregames_btn, 34],
    ];
    this.addEventListener(MouseEvent.CLICK, this.onClick);
  }

  /** On small screens the small buttons grow until a thumb finds them; the scale is the title's. */
  fit(scale: number): void {
    const thumb = Math.min(THUMB / scale, LARGEST);
    layOut(this._left, thumb, (x) => x);
    layOut(this._right, thumb, (x) => WIDTH - x);
  }

  onClick(event: MouseEvent): void {
    if (event.target instanceof SimpleButton) this._switches.click();
  }
}

function layOut(row: Row, smallest: number, fromCorner: (x: number) => number): void {
  let edge = MARGIN;
  for (const [button, drawn] of row) {
    const size = Math.max(drawn, smallest);
    button.scaleX = size / drawn;
    button.scaleY = size / drawn;
    button.x = fromCorner(edge + size / 2);
    button.y = Math.min(ROW_Y, LOWEST - size / 2);
    edge += size + GAP;
  }
}
