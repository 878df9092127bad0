import { Sprite } from "zovir/display";
import { Event } from "zovir/events";
import { register } from "zovir/model";
import type { CharacterHero } from "../heroes/CharacterHero";
import { MATERIAL } from "../physics/GameSettings";
import type { Use } from "../physics/PhysicsMovie";
import { Cell } from "./Cell";

/** In metres per second. */
const SPEED = 3.5;
/** In metres per second: faster it falls. */
const FALLS = 1.5;
/** In frames: who gets no further for so long gives up. Until then a gate has opened. */
const PATIENCE = 48;
/** In seconds. */
const SETTLES = 0.5;
/** In frames: so often those inside try it, and for so long. */
const FIDGETS = { every: 84, for: 22 };
/** In pixels and degrees: so far they lift it, so much it rocks, and so far their feet look out. */
const LIFTED = { y: -14, rocks: 3, feet: 9 };

/** A cage that has feet: those inside carry it to the left when it is tapped. */
export class CarriedCell extends Cell {
  /** Where in it each of them stands. */
  private readonly _places = new Map<CharacterHero, number>();
  /** Frames without a step; NaN: it stands. */
  private _stuck = Number.NaN;
  private _farthest = 0;
  /** In frames, since they last tried it. */
  private _idle = 0;

  static {
    register(CarriedCell, "VurArev::CarriedCell");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onEnterFrame, on);
  }

  override lateInit(): void {
    super.lateInit();
    this.putDown();
    this.setMouseEnbl(true);
    // Between its bars, too.
    const { x, y, width, height } = this.myMC.getBounds(this.myMC);
    const area = new Sprite();
    area.graphics.beginFill(0, 0);
    area.graphics.drawRect(x, y, width, height);
    this.myMC.addChild(area);
    // Who presses them means the cage.
    for (const one of this.carriers) one.setMouseEnbl(false);
  }

  private get carriers(): CharacterHero[] {
    return this.physWorld.wumbas.filter((one) => !one.enableMovement);
  }

  override get use(): Use {
    return this.state === "broken" ? "" : "press";
  }

  override mouseDown(): void {
    this._stuck = 0;
    this._farthest = this.x;
    this.changeDensity(MATERIAL.density);
    for (const one of this.carriers) {
      one.scaleX = -1;
      this._places.set(one, one.x - this.x);
    }
  }

  private onEnterFrame(): void {
    if (this.state === "whole") this.comeToFront();
    if (Number.isNaN(this._stuck)) {
      if (this.state === "whole") this.fidget();
      return;
    }
    this._stuck = this.x < this._farthest - 1 ? 0 : this._stuck + 1;
    this._farthest = Math.min(this.x, this._farthest);
    const goesOn = this.state === "whole" && this._stuck < PATIENCE && this.velocityY < FALLS;
    this.showSteps(goesOn);
    if (!goesOn) {
      this._stuck = Number.NaN;
      // A gate that opens may have lifted it a little.
      if (this.velocityY < FALLS) this.funcLater(() => this.putDown(), SETTLES, []);
      return;
    }
    this.setPos(null, 0);
    // A gate that opens must not take it along.
    this.setVelocity(-SPEED, Math.max(0, this.velocityY));
  }

  /** Nobody else can move it. */
  private putDown(): void {
    if (Number.isNaN(this._stuck)) this.changeDensity(0);
  }

  /** One sees that it has feet. */
  private fidget(): void {
    this._idle = (this._idle + 1) % FIDGETS.every;
    const left = FIDGETS.every - this._idle;
    if (left <= FIDGETS.for) this.lift(left > 1, Math.sin(left));
  }

  private showSteps(on: boolean): void {
    this.lift(on, Math.sin(this.x / 5));
    for (const one of this.carriers) {
      one.state = on ? "go" : "stand";
      one.setPos({ x: this.x + this._places.get(one)!, y: one.y });
    }
  }

  private lift(on: boolean, step: number): void {
    this.myMC.y = on ? LIFTED.y + step : 0;
    this.myMC.rotation = on ? LIFTED.rocks * step : 0;
    for (const one of this.carriers) {
      one.showAnimation(on ? "go" : "stand");
      one.myMC.y = on ? LIFTED.feet : 0;
    }
  }

  /** Whoever is pointed at comes before the others, but not out of the cage. */
  private comeToFront(): void {
    const { parent } = this;
    const depth = parent?.getChildIndex(this) ?? 0;
    if (this.carriers.some((one) => parent!.getChildIndex(one) > depth)) parent!.addChild(this);
  }
}
