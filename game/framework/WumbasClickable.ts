/*
 * Shows a clip of three heroes and lets each one greet on its own. Every hero is drawn as two
 * clips, one of them behind the others; only the front one listens for clicks, but both play the
 * greeting so that they stay together.
 */
import type { MovieClip } from "zovir/display";
import { MouseEvent } from "zovir/events";
import { register } from "zovir/model";
import { create } from "../symbols/create";
import { Base } from "./Base";

/** The three heroes, who greet when they are clicked. */
export class WumbasClickable extends Base {
  private readonly _clip = create("wumbas_clickable");

  static {
    register(WumbasClickable, "VurArev::WumbasClickable");
  }

  constructor(frame: number) {
    super();
    this.addChild(this._clip);
    this._clip.gotoAndStop(frame);
  }

  /** Each hero, and what of him lies behind the others. */
  private get heroes(): readonly (readonly [MovieClip, MovieClip])[] {
    const { wumba1, wumba1_, wumba2, wumba2_, wumba3, wumba3_ } = this._clip;
    return [
      [wumba1, wumba1_],
      [wumba2, wumba2_],
      [wumba3, wumba3_],
    ];
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    for (const [hero] of this.heroes) {
      hero.buttonMode = on;
      // Takes the hero's children out of the mouse's reach while it listens, so that it answers as
      // one piece.
      hero.mouseChildren = !on;
      this.addRemEvList(hero, MouseEvent.CLICK, this.onClickHero, on);
    }
  }

  onClickHero(event: MouseEvent): void {
    // currentTarget is the clip that holds the listener, whatever was hit inside it. Without a
    // match the list is empty and nothing plays.
    const clips = this.heroes.find(([hero]) => hero === event.currentTarget) ?? [];
    for (const clip of clips) clip.gotoAndPlay("hello");
  }
}
