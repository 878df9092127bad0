import { Sprite } from "zovir/display";
import { Event } from "zovir/events";
import { register } from "../playerglobal/kernel/register";
import { TitleScreen } from "./title/TitleScreen";

/** The area that is always in view, in the game's own units. */
const WIDTH = 650;
const HEIGHT = 500;

/** The game's first object. It keeps the game area whole, centred and as large as fits. */
export class Main extends Sprite {
  private _title!: TitleScreen;

  static {
    register(Main, "Main");
  }

  constructor() {
    super();
    if (this.stage) this.init();
    else this.addEventListener(Event.ADDED_TO_STAGE, this.init);
  }

  init(): void {
    this.removeEventListener(Event.ADDED_TO_STAGE, this.init);
    const stage = this.stage;
    if (!stage) return;
    stage.align = "TL";
    stage.scaleMode = "noScale";
    this._title = new TitleScreen();
    this.addChild(this._title);
    stage.addEventListener(Event.RESIZE, this.fit);
    this.fit();
  }

  fit(): void {
    const stage = this.stage;
    if (!stage) return;
    const { stageWidth, stageHeight } = stage;
    const scale = Math.min(stageWidth / WIDTH, stageHeight / HEIGHT);
    this.scaleX = scale;
    this.scaleY = scale;
    this.x = (stageWidth - WIDTH * scale) / 2;
    this.y = (stageHeight - HEIGHT * scale) / 2;
    this._title.fit(scale);
  }
}
