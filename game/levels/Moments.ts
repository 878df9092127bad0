import { type Event, TextEvent } from "zovir/events";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import { CharacterHero } from "../heroes/CharacterHero";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { PhysicsWorld } from "../physics/PhysicsWorld";
import type { WorkZone } from "./WorkZone";

/** Frames in a second. */
const SECOND = 24;
/** What hints call a state. */
const WORDS: Readonly<Record<string, string>> = { fly: "jump", fly_kill: "hurt" };

/**
 * Tells hints what happens in a level, each time with its count: "lever:1" when the first lever is
 * pulled, "push:2" when somebody pushes for the second time, "lost:1" in the second try, "pause:20"
 * when nothing new has happened for 20 seconds.
 */
export class Moments {
  private readonly _counts = new Map<string, number>();
  /** Elements keep their number when others before them are gone. */
  private readonly _names = new Map<PhysicsMovie, string>();
  private readonly _shown = new Map<CharacterHero, string>();
  private readonly _standsOn = new Map<CharacterHero, PhysicsMovie | null>();
  private readonly _reached = new Set<string>();
  private _quiet = 0;
  private _isOneAlone = false;

  constructor(private readonly _zone: WorkZone) {
    const { physObjs, visit } = _zone;
    for (const one of physObjs) {
      const number = [...this._names.keys()].filter(({ classS }) => classS === one.classS).length;
      const name = `${one.classS}#${number + 1}`;
      this._names.set(one, name);
      if (!(one instanceof PhysicsSwitcher)) continue;
      // However often: who has been told how forgets it.
      one.addEventListener(PhysicsSwitcher.EVENT_WANTED, () => this._tell(`${name}.wanted`, 1));
    }
    for (let i = 0; i < visit.retries; i++) this._say("lost");
    for (const type of [CharacterHero.ONE_SELECTED, "inventory"]) {
      _zone.addEventListener(type, ({ text }: TextEvent) => this._say(text));
    }
    // Before the friends hear of it: the one who answers keeps it for himself.
    const { WORLD_MOUSE_DOWN } = PhysicsWorld;
    _zone.addEventListener(
      WORLD_MOUSE_DOWN,
      () => this._isOneAlone && this._say("alone"),
      false,
      1,
    );
  }

  /** Something was removed or switched, or has arrived. */
  onElement({ currentTarget }: Event): void {
    const element = currentTarget as PhysicsMovie;
    if (element instanceof PhysicsSwitcher && !element.isOn) return;
    this._say(element.classS);
    this._say(this._names.get(element) ?? element.classS);
  }

  /** Called every frame in which one can play. */
  update(): void {
    const { party, wumbas } = this._zone;
    for (const hero of wumbas) this._watch(hero);
    const isOneAlone = party.members.length === 1;
    if (this._isOneAlone && !isOneAlone) this._say("together");
    this._isOneAlone = isOneAlone;
    this._quiet++;
    if (this._quiet % SECOND === 0) this._tell("pause", this._quiet / SECOND);
  }

  private _watch(hero: CharacterHero): void {
    const state = hero.shownAnimation === "fly_kill" ? "fly_kill" : (hero.state ?? "");
    const before = this._shown.get(hero);
    this._shown.set(hero, state);
    if (before !== undefined && before !== state) {
      const words = [WORDS[state] ?? state, ...(before === "deep_sleep" ? ["wake"] : [])];
      for (const word of words) {
        this._say(word);
        this._say(`${hero.classS}.${word}`);
      }
    }
    const ground = hero.myGrounds1;
    if (ground === this._standsOn.get(hero)) return;
    this._standsOn.set(hero, ground);
    const place = `${hero.classS} ${ground?.uniqueId}`;
    if (!this._reached.has(place)) this._quiet = 0;
    this._reached.add(place);
  }

  /** What happens for the first time is a step forward. */
  private _say(name: string): void {
    const count = (this._counts.get(name) ?? 0) + 1;
    this._counts.set(name, count);
    if (count === 1) this._quiet = 0;
    this._tell(name, count);
  }

  private _tell(name: string, count: number): void {
    const text = `${name}:${count}`;
    this._zone.dispatchEvent(new TextEvent(PhysicsWorld.MOMENT, false, false, text));
  }
}
