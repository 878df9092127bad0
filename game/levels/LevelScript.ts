import type { Event } from "zovir/events";
import { trace } from "zovir/model";
import { endAlone } from "../heroes/taps";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { create } from "../symbols/create";
import { numberOf, wordsOf } from "./levelData";
import type { WorkZone } from "./WorkZone";

/** What a level does besides what its elements do by themselves: a file in `scripts`, named in the node. */
export interface Script {
  /** The names of the elements that it listens to; any when there are none. */
  readonly of?: readonly string[];
  readonly event: string;
  /** With the element that it was. */
  readonly run: (zone: WorkZone, element: PhysicsMovie) => void;
}

const scripts = import.meta.glob<Script>("./scripts/*.ts", { eager: true, import: "script" });

/** Follows the events of one level by what its node says. */
export class LevelScript {
  private readonly _scripts: readonly Script[];
  private readonly _winners: readonly string[];
  /** What friends do alone. */
  private readonly _alone: readonly string[];
  private readonly _done = new Set<PhysicsMovie>();
  private _isWon = false;

  constructor(private readonly _zone: WorkZone) {
    const { levelXml } = _zone;
    this._scripts = wordsOf(levelXml, "script").flatMap((name) => {
      const script = scripts[`./scripts/${name}.ts`];
      if (!script) trace(`There is no script "${name}".`);
      return script ?? [];
    });
    this._winners = wordsOf(levelXml, "wonBy");
    this._alone = wordsOf(levelXml, "together");
  }

  /** Something was removed or switched, has arrived, or everybody is at the exit. */
  onEvent({ type, currentTarget }: Event): void {
    const element = currentTarget as PhysicsMovie;
    const { _scripts: scripts, _zone: zone } = this;
    for (const { of, event, run } of scripts) {
      if (event === type && (!of || of.includes(element.classS))) run(zone, element);
    }
    this._done.add(element);
    if (this._isLastOf(this._alone, element)) endAlone(zone);
    if (!this._isWon && this._isLastOf(this._winners, element)) this._win();
  }

  private _isLastOf(names: readonly string[], element: PhysicsMovie): boolean {
    const isOpen = (one: PhysicsMovie): boolean =>
      names.includes(one.classS) && !this._done.has(one);
    return names.includes(element.classS) && !this._zone.physObjs.some(isOpen);
  }

  private _win(): void {
    this._isWon = true;
    const { levelXml } = this._zone;
    const untilNext = 1000 * numberOf(levelXml, "nextAfter", Number.NaN);
    const win = (): void => {
      this._zone.onCompleteLevel(true, untilNext);
      throwPetals(this._zone);
    };
    const after = numberOf(levelXml, "wonAfter");
    if (after > 0) this._zone.funcLater(win, after, []);
    else win();
  }
}

/** No sign is here from which the petals could fly: they come from the friends themselves. */
function throwPetals(zone: WorkZone): void {
  if (zone.levelComplete !== "win") return;
  for (const hero of zone.wumbas) {
    const petals = create("mc_petals");
    petals.gotoAndStop(hero.classS);
    hero.addChildExt(hero.parent!, petals, hero.x, hero.y);
  }
}
