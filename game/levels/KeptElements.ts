import { type Event, TextEvent } from "zovir/events";
import { CharacterOther } from "../creatures/CharacterOther";
import { PhysicsMorph } from "../elements/PhysicsMorph";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import { SpecialAction } from "../elements/SpecialAction";
import { CharacterHero } from "../heroes/CharacterHero";
import { PhysicsMovie } from "../physics/PhysicsMovie";
import type { KeptState } from "../physics/Visit";
import { wordsOf } from "./levelData";
import type { WorkZone } from "./WorkZone";

/** In frames: who has stood somewhere for so long can begin there again. */
const RESTED = 12;

/** In pixels, from where somebody can catch him: there he would be caught again at once. */
const SAFE = 130;
/** In pixels: so much higher is another floor. */
const FLOOR = 60;

type Place = Pick<KeptState, "x" | "y" | "rotation">;

/**
 * The elements that the level's node names as `kept`: after a loss each is as it was. Switches are on,
 * creatures beaten, things found or broken; all others, and friends, are where they were.
 */
export class KeptElements {
  private readonly _elements: readonly PhysicsMovie[];
  private readonly _removed = new Set<PhysicsMovie>();
  /** Where friends last stood in safety. */
  private readonly _rests = new Map<CharacterHero, Place>();

  constructor(private readonly _zone: WorkZone) {
    const names = wordsOf(_zone.levelXml, "kept");
    this._elements = _zone.physObjs.filter(({ classS }) => names.includes(classS));
    for (const one of this._elements) {
      if (one instanceof CharacterHero) this._rests.set(one, placeOf(one));
    }
  }

  onElement({ type, currentTarget }: Event): void {
    if (type === PhysicsMovie.REMOVED_PHYSICS) this._removed.add(currentTarget as PhysicsMovie);
  }

  /** Called every frame. */
  update(): void {
    for (const one of this._elements) {
      if (!(one instanceof CharacterHero) || one.framesInState < RESTED) continue;
      if (!one.isStanding && !this._hasComeUp(one)) continue;
      if (one.myGrounds1?.aBody?.isStatic && this._isSafe(one)) this._rests.set(one, placeOf(one));
    }
  }

  /** Who walks on without a rest need not climb again either. */
  private _hasComeUp(hero: CharacterHero): boolean {
    const rest = this._rests.get(hero);
    return hero.isGoing && rest !== undefined && rest.y - hero.y > FLOOR;
  }

  private _isSafe({ x, y }: CharacterHero): boolean {
    return this._zone.getInherited(CharacterOther).every((one) => {
      const isAway = Math.abs(one.x - x) > SAFE + one.rangeX || Math.abs(one.y - y) > SAFE;
      return isAway || one.killed || one.heKills === 0;
    });
  }

  remember(): KeptState[] {
    return this._elements.map((one) => ({
      number: one.uniqueId,
      isDone: this._isDone(one),
      ...((one instanceof CharacterHero && this._rests.get(one)) || placeOf(one)),
    }));
  }

  private _isDone(one: PhysicsMovie): boolean {
    if (one instanceof PhysicsSwitcher) return one.isOn && !one.autoOn;
    if (one instanceof SpecialAction) return !one.stage;
    if (one instanceof CharacterHero) return !one.isAsleep;
    return this._removed.has(one);
  }

  /** Once the level is built and everybody listens: what was switched moves its partners again. */
  restore(states: readonly KeptState[]): void {
    for (const { number, isDone, ...place } of states) {
      const one = this._elements.find(({ uniqueId }) => uniqueId === number);
      if (!one) continue;
      if (one instanceof PhysicsSwitcher) {
        if (isDone && !one.isOn) one.changeSwitcherState();
        continue;
      }
      one.setPos(place, (place.rotation * Math.PI) / 180);
      if (one instanceof CharacterHero) this._rests.set(one, place);
      if (isDone) this._redo(one);
    }
  }

  private _redo(one: PhysicsMovie): void {
    if (one instanceof PhysicsMorph) one.break();
    else if (one instanceof SpecialAction) {
      this._zone.inventory[one.classS] = true;
      this._zone.dispatchEvent(new TextEvent("inventory", false, false, one.classS));
      one.removeMovie();
    } else if (one instanceof CharacterHero) {
      if (one.isAsleep) one.state = "stand";
    } else if (one instanceof CharacterOther) {
      // Nobody is there who would be gone with him.
      one.delKiller = 0;
      one.die(one);
    }
  }
}

const placeOf = ({ x, y, rotation }: PhysicsMovie): Place => ({ x, y, rotation });
