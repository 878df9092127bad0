import { Point } from "zovir/geom";
import type { CharacterHero } from "./CharacterHero";
import { JointMovement } from "./JointMovement";

/** In pixels. At an edge he stops a little before it. */
const THERE = { leader: 4, atEdge: 12, others: 40 };

/**
 * They come together, and then the action begins. To each of them it is an order like any other: one
 * who is told something else meanwhile, or cannot come, calls it off.
 */
export class Gathering {
  private _state: "calling" | "coming" | "moving" = "calling";
  private _isAimed = false;

  constructor(
    private readonly _leader: CharacterHero,
    private readonly _friends: readonly CharacterHero[],
    /** Also the name of the state. */
    readonly action: string,
    private readonly _x: number,
    /** The picture's side that hangs over the edge; 0: none. */
    private readonly _side: number,
  ) {}

  call(): void {
    for (const one of this._friends) {
      one.order({ do: "gather", to: new Point(this._x, one.y), gathering: this }, this._leader);
    }
    this._state = "coming";
  }

  /** Who presses the picture twice means it once, and one may aim before they are ready. */
  hears(): boolean {
    if (this._leader.physWorld.party.isSaidAgain(this._leader)) return true;
    this._isAimed = this.action === "throw_mini";
    return this._isAimed;
  }

  /** The others need not stand where he does. */
  isHere(hero: CharacterHero): boolean {
    const near = this._side === 0 ? THERE.leader : THERE.atEdge;
    return hero.isComeTo({ x: this._x }, hero === this._leader ? near : THERE.others);
  }

  /** Each frame, by whoever is there already. */
  update(): void {
    if (this._state !== "coming") return;
    if (!this._isOn) this._callOff();
    else if (this._friends.every((one) => one.isStanding && this.isHere(one))) {
      this._state = "moving";
      if (this._side !== 0) this._leader.scaleX = this._side;
      const aside = this._side === 0 ? 0 : this._x - this._leader.x;
      new JointMovement(this._leader, this.action, aside, () => this._begin());
    }
  }

  private get _isOn(): boolean {
    return this._friends.every((one) => one.gathering === this);
  }

  private _callOff(): void {
    for (const one of this._friends) if (one.gathering === this) one.end(one !== this._leader);
  }

  private _begin(): void {
    const { _leader: leader } = this;
    if (!this._isOn) {
      this._callOff();
      return;
    }
    for (const one of this._friends) one.order(null);
    if (this._side !== 0) leader.setPos({ x: this._x, y: leader.y });
    leader.state = this.action;
    leader.signs.update();
    if (this._isAimed) leader.throw_mc?.throwNow();
  }
}
