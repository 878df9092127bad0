import { type Event, TextEvent } from "zovir/events";
import { PhysicsSwitcher } from "../elements/PhysicsSwitcher";
import { Tip } from "../elements/Tip";
import { CharacterHero } from "../heroes/CharacterHero";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import { PhysicsWorld } from "../physics/PhysicsWorld";
import { Prompter } from "./Prompter";
import type { WorkZone } from "./WorkZone";

/** What hints call a state. */
const WORDS: Readonly<Record<string, string>> = { fly: "jump", fly_kill: "hurt" };
/** What friends do, and what happens to them. */
const DEEDS = "go jump climb push pyramid hang throw_mini throwing hurt wake".split(" ");
/** No step forward. */
const VAIN = ["lost", "hurt"];
const SHRUG = "dontknow";

/**
 * Tells hints what happens in a level, each time with its count: "lever:1" when the first lever is
 * pulled, "push:2" when somebody pushes for the second time. What is new, and what was in vain, the
 * prompter hears, too.
 */
export class Moments {
  private readonly _prompter: Prompter;
  private readonly _counts = new Map<string, number>();
  /** Elements keep their number when others before them are gone. */
  private readonly _names = new Map<PhysicsMovie, string>();
  private readonly _shown = new Map<CharacterHero, string>();
  private readonly _standsOn = new Map<CharacterHero, PhysicsMovie | null>();
  private _isOneAlone = false;

  constructor(private readonly _zone: WorkZone) {
    const { physObjs, visit } = _zone;
    this._prompter = new Prompter(_zone);
    for (const one of physObjs) {
      const number = [...this._names.keys()].filter(({ classS }) => classS === one.classS).length;
      const name = `${one.classS}#${number + 1}`;
      this._names.set(one, name);
      if (!(one instanceof PhysicsSwitcher)) continue;
      one.addEventListener(PhysicsSwitcher.EVENT_WANTED, () => {
        this._prompter.hearVain();
        // Each time counts as the first one: players forget what they were told.
        this._tell(`${name}.wanted`, 1);
      });
    }
    this._checkHints();
    this._say("start");
    for (let i = 0; i < visit.retries; i++) this._say("lost");
    for (const type of [CharacterHero.ONE_SELECTED, "inventory"]) {
      _zone.addEventListener(type, ({ text }: TextEvent) => this._say(text));
    }
    // Before the friends hear of it: whoever of them answers stops the event.
    _zone.addEventListener(PhysicsWorld.WORLD_MOUSE_DOWN, () => this._onPress(), false, 1);
  }

  /** A hint would wait for ever for what never happens. */
  private _checkHints(): void {
    const known = new Set(["", "start", "lost", "alone", "together", ...DEEDS]);
    for (const [{ classS }, name] of this._names) known.add(classS).add(name).add(`${name}.wanted`);
    for (const { classS } of this._zone.wumbas) {
      for (const deed of DEEDS) known.add(`${classS}.${deed}`);
    }
    for (const tip of this._zone.getInherited(Tip)) {
      for (const moment of `${tip.comes} ${tip.after} ${tip.goes}`.split(/\s+/)) {
        if (!known.has(moment.replace(/:\d+$/, ""))) tip.report(`waits for "${moment}" in vain`);
      }
    }
  }

  private _onPress(): void {
    this._prompter.hearPress();
    if (this._isOneAlone) this._say("alone");
  }

  /** Something was removed or switched, or has arrived. */
  onElement({ currentTarget }: Event): void {
    const element = currentTarget as PhysicsMovie;
    if (element instanceof PhysicsSwitcher && !element.isOn) return;
    const name = this._names.get(element) ?? element.classS;
    if (!this._zone.visit.seen.has(name)) this._prompter.rest();
    this._say(element.classS);
    this._say(name);
  }

  /** Called every frame in which one can play. */
  update(): void {
    const { party, wumbas } = this._zone;
    for (const hero of wumbas) this._watch(hero);
    const isOneAlone = party.members.length === 1;
    // A tower calls them all, too, and shows nobody how he does it himself.
    const isJoint = wumbas.some((one) => one.gathering || one.isSpecialState || one.throw_mc);
    if (this._isOneAlone && !isOneAlone && !isJoint) this._say("together");
    this._isOneAlone = isOneAlone;
    this._prompter.update();
  }

  private _watch(hero: CharacterHero): void {
    const { shownAnimation: shown } = hero;
    if (shown === SHRUG || shown === "fly_kill") this._prompter.hearVain();
    const state = shown === "fly_kill" ? shown : (hero.state ?? "");
    const before = this._shown.get(hero);
    this._shown.set(hero, state);
    if (before !== undefined && before !== state) {
      const words = [WORDS[state] ?? state, ...(before === "deep_sleep" ? ["wake"] : [])];
      for (const word of words) {
        this._say(word);
        this._count(`${hero.classS}.${word}`);
      }
    }
    const ground = hero.myGrounds1;
    if (ground === this._standsOn.get(hero)) return;
    this._standsOn.set(hero, ground);
    if (ground && !(ground instanceof CharacterHero)) this._see(`on ${ground.uniqueId}`);
  }

  private _say(name: string): void {
    this._see(name);
    this._count(name);
  }

  private _count(name: string): void {
    const count = (this._counts.get(name) ?? 0) + 1;
    this._counts.set(name, count);
    this._tell(name, count);
  }

  /** What happens for the first time is a step forward; in the next try it is no more. */
  private _see(name: string): void {
    const { visit } = this._zone;
    if (visit.seen.has(name) || VAIN.includes(name)) return;
    visit.seen.add(name);
    visit.stuck = 0;
  }

  private _tell(name: string, count: number): void {
    const text = `${name}:${count}`;
    this._zone.dispatchEvent(new TextEvent(PhysicsWorld.MOMENT, false, false, text));
  }
}
