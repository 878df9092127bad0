/*
 * Scenery without a part in play: the constructor turns its mouse input off, and makeEditable does
 * nothing.
 */
import { register } from "zovir/model";
import { PhysicsMovie } from "../physics/PhysicsMovie";

/** Only to look at. */
export class PhysicsMovieDecor extends PhysicsMovie {
  static {
    register(PhysicsMovieDecor, "VurArev.MyPhysics::PhysicsMovieDecor");
  }

  constructor(id: string) {
    super(id);
    this.setMouseEnbl(false);
  }

  override makeEditable(): void {}
}
