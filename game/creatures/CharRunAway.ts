import { Point } from "zovir/geom";
import { register } from "zovir/model";
import { CharacterOther } from "./CharacterOther";

const AWAY = 70;

/** Runs off at the first fright, and counts as beaten from then on. */
export class CharRunAway extends CharacterOther {
  private _isGone = false;

  static {
    register(CharRunAway, "VurArev::CharRunAway");
  }

  override die(): void {
    if (this._isGone) return;
    this._isGone = true;
    this.go(new Point(this.x + AWAY, this.y));
    this.sayRemovePhysics();
  }
}
