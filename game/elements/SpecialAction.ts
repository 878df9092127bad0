/*
 * Tests in each frame whether a hero touches the element, tells that hero what he took, and
 * removes it.
 */
import { Event } from "zovir/events";
import { register } from "zovir/model";
import { PhysicsMovie, type Use } from "../physics/PhysicsMovie";

/** Lies there until a hero takes it. */
export class SpecialAction extends PhysicsMovie {
  static {
    register(SpecialAction, "VurArev::SpecialAction");
  }

  override get operable(): boolean {
    return true;
  }

  override get use(): Use {
    return "work";
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEF, on);
  }

  onEF(): void {
    // When two touch it in the same frame, only the one who comes first in the list gets it.
    const finder = this.physWorld.wumbas.find((hero) => this.hitTestObject(hero.myMC));
    if (!finder) return;
    finder.tookAction(this.classS, this);
    this.removeMovie();
  }
}
