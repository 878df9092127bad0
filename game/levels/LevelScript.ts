import type { Event } from "zovir/events";
import { trace } from "zovir/model";
import { endAlone } from "../heroes/taps";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { backFrameOf, wordsOf } from "./levelData";
import { pictureScripts } from "./pictureScripts";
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

/** Follows the events of one level by its picture, and by what its node says. */
export class LevelScript {
  private readonly _scripts: readonly Script[];
  /** What friends do alone. */
  private readonly _alone: readonly string[];
  private readonly _done = new Set<PhysicsMovie>();

  constructor(private readonly _zone: WorkZone) {
    const { levelXml } = _zone;
    const named = wordsOf(levelXml, "script").flatMap((name) => {
      const script = scripts[`./scripts/${name}.ts`];
      if (!script) trace(`There is no script "${name}".`);
      return script ?? [];
    });
    this._scripts = [pictureScripts[backFrameOf(levelXml)] ?? [], named].flat();
    this._alone = wordsOf(levelXml, "together");
  }

  /** Something was removed or switched, has arrived, or everybody is at the exit. */
  onEvent({ type, currentTarget }: Event): void {
    const element = currentTarget as PhysicsMovie;
    for (const { of, event, run } of this._scripts) {
      if (event === type && (!of || of.includes(element.classS))) run(this._zone, element);
    }
    this._done.add(element);
    if (this._isLastOf(this._alone, element)) endAlone(this._zone);
  }

  private _isLastOf(names: readonly string[], element: PhysicsMovie): boolean {
    const isOpen = (one: PhysicsMovie): boolean =>
      names.includes(one.classS) && !this._done.has(one);
    return names.includes(element.classS) && !this._zone.physObjs.some(isOpen);
  }
}
