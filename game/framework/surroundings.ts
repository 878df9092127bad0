import { type Bitmap, Sprite } from "zovir/display";
import { AREA } from "./Cor";

/** So much larger than the window, so that a soft edge never shows. */
const BEYOND = { scale: 0.2, offset: -10 };

/** What lies around the game's area, under everything: the level, blurred. */
class Surroundings extends Sprite {
  private _level: Bitmap | null = null;

  fit(width: number, height: number): void {
    this.scaleX = width / AREA.width + BEYOND.scale;
    this.scaleY = height / AREA.height + BEYOND.scale;
    this.x = BEYOND.offset;
    this.y = BEYOND.offset;
  }

  showLevel(picture: Bitmap): void {
    this.hideLevel();
    this._level = picture;
    this.addChild(picture);
  }

  /** The menu and the map go on beyond the area themselves. */
  hideLevel(): void {
    if (!this._level) return;
    this.removeChild(this._level);
    this._level.bitmapData?.dispose();
    this._level = null;
  }
}

export const surroundings = new Surroundings();
