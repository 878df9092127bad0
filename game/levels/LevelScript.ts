import type { Event } from "zovir/events";
import { trace } from "zovir/model";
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

  constructor(private readonly _zone: WorkZone) {
    const { levelXml } = _zone;
    const named = wordsOf(levelXml, "script").flatMap((name) => {
      const script = scripts[`./scripts/${name}.ts`];
      if (!script) trace(`There is no script "${name}".`);
      return script ?? [];
    });
    this._scripts = [pictureScripts[backFrameOf(levelXml)] ?? [], named].flat();
  }

  /** Something was removed or switched, has arrived, or everybody is at the exit. */
  onEvent({ type, currentTarget }: Event): void {
    const element = currentTarget as PhysicsMovie;
    for (const { of, event, run } of this._scripts) {
      if (event === type && (!of || of.includes(element.classS))) run(this._zone, element);
    }
  }
}
