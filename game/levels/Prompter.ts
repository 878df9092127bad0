import { XML } from "zovir/xml";
import { Thought } from "../elements/Thought";
import { Tip } from "../elements/Tip";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { WorkZone } from "./WorkZone";

/** Frames in a second. */
const SECOND = 24;
/**
 * In seconds without anything new: then one gets help, and after so many more the next. So long a friend
 * who could think of it may be busy.
 */
const PATIENCE = { first: 25, next: 12, thinker: 5 };
/** Who taps is busy, and who taps in vain needs help sooner; in seconds. */
const COSTS = { press: 3, vain: 5, lost: 9 };

/**
 * Helps who is stuck, a little more each time: a friend thinks of what matters, then one reads a hint
 * about it, then the level's next one.
 */
export class Prompter {
  private _told: Tip | null = null;
  /** Since the last thing was achieved. */
  private readonly _said = new Set<Tip>();
  /** A press in vain counts once, whoever shrugs. */
  private _isPressNew = false;

  constructor(private readonly _zone: WorkZone) {
    if (_zone.visit.retries > 0) _zone.visit.stuck += COSTS.lost;
  }

  hearPress(): void {
    this._zone.visit.stuck += COSTS.press;
    this._isPressNew = true;
  }

  hearVain(): void {
    if (this._isPressNew) this._zone.visit.stuck += COSTS.vain;
    this._isPressNew = false;
  }

  /** Something was achieved: help is needed again when it is needed again. */
  rest(): void {
    this._told?.show(false);
    this._told = null;
    this._said.clear();
  }

  /** Called every frame in which one can play. */
  update(): void {
    const { visit, levelComplete } = this._zone;
    if (levelComplete) return;
    visit.stuck += 1 / SECOND;
    const open = this._zone.getInherited(Tip).filter((tip) => tip.waits);
    const told = this._told;
    if (told && !(open.includes(told) && told.isTrue)) {
      told.show(false);
      this._told = null;
      // The friend is chosen, as the hint asked, and now has a picture over his head: the next hint speaks of that.
      const isNext = (one: Tip): boolean => one.picture === "1" && one.subject === told.subject;
      const more = open.find((one) => isNext(one) && one.isTrue);
      if (more) this._tell(more);
    }
    if (visit.stuck >= PATIENCE.first) this._help(open.filter(({ isTrue }) => isTrue));
  }

  private _help(hints: readonly Tip[]): void {
    let next = hints.find((one) => !this._said.has(one));
    if (!next) {
      this._said.clear();
      next = hints.find((one) => one !== this._told);
    }
    if (!next) return;
    const { visit } = this._zone;
    const { subject } = next;
    if (subject && !visit.remembered.has(subject.uniqueId)) {
      const friend = this._thinker(subject);
      if (!friend && visit.stuck < PATIENCE.first + PATIENCE.thinker) return;
      visit.remembered.add(subject.uniqueId);
      if (friend) think(friend, subject);
      else this._tell(next);
    } else this._tell(next);
    visit.stuck = PATIENCE.first - PATIENCE.next;
  }

  private _tell(hint: Tip): void {
    this._said.add(hint);
    if (hint.isSilent) return;
    if (this._told !== hint) this._told?.show(false);
    this._told = hint;
    hint.show(true);
  }

  /** The nearest friend who has nothing else to do. */
  private _thinker(subject: PhysicsMovie): CharacterHero | undefined {
    const away = ({ x, y }: CharacterHero): number => Math.hypot(x - subject.x, y - subject.y);
    return this._zone.wumbas
      .filter((one) => one !== subject && one.Visible && one.isStanding && !one.isAsleep)
      .sort((a, b) => away(a) - away(b))[0];
  }
}

/** He turns to it and has its picture in mind. */
function think(friend: CharacterHero, subject: PhysicsMovie): void {
  const { classS, physWorld: world } = friend;
  friend.scaleX = subject.x < friend.x ? -1 : 1;
  const cloud = world.addPhysMovie(new XML(`<thought about="${classS}"/>`), undefined, true);
  if (!(cloud instanceof Thought)) return;
  cloud.myAddMeInXml = false;
  cloud.thinkOf(subject);
}
