import { Bitmap, BitmapData, type MovieClip } from "zovir/display";
import { libraryReady, whenLibraryReady } from "zovir/model";
import type { XML } from "zovir/xml";
import { AREA } from "../framework/Cor";
import { libraryOf } from "../levels/levelData";
import { paintLevel } from "../levels/paintLevel";

/** The large picture of a level on the map; each one is a bitmap that goes with the next one. */
export class MapPicture {
  private _bitmap: Bitmap | null = null;
  private _node: XML | null = null;

  constructor(private readonly _clip: MovieClip) {
    _clip.stop();
  }

  /** Shows the plain ground of the frame, and on it the level, as soon as its drawings are there. */
  show(frame: number, node: XML | null): void {
    this.clear();
    this._clip.gotoAndStop(frame);
    this._node = node;
    if (node === null) return;
    const library = libraryOf(node);
    if (libraryReady(library)) this._paint(node);
    else {
      whenLibraryReady(library).then(() => {
        if (this._node === node) this._paint(node);
      });
    }
  }

  clear(): void {
    this._node = null;
    this._bitmap?.parent?.removeChild(this._bitmap);
    this._bitmap?.bitmapData?.dispose();
    this._bitmap = null;
  }

  private _paint(node: XML): void {
    const place = this._clip.getChildByName("picture_mc") as MovieClip;
    const picture = new BitmapData(AREA.width, AREA.height, false);
    const level = paintLevel(node);
    picture.draw(level, null, null, null, null, true);
    // Its clips would play on, though nobody sees them.
    level.stopAllMovieClips();
    this._bitmap = new Bitmap(picture, "auto", true);
    place.addChild(this._bitmap);
  }
}
