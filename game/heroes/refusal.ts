import { XML } from "zovir/xml";
import { Thought } from "../elements/Thought";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";
import type { Plan } from "./Plan";
import { floorOf, HIGHEST, isOnOtherFloor } from "./ways";

/* An order leads nowhere: that has to be seen, and from all whom it was for. */

const SHRUG = "dontknow";
/** In pixels: friends who are so near to where they were sent have come. */
const THERE = 60;

/** He cannot do it, and may say why. Those who stand or hang on each other all shake their heads. */
export function refuse(hero: CharacterHero, reason = ""): void {
  if (reason) say(hero, reason);
  if (hero.isSpecialState) showAnew(hero, `${hero.state}_no`, 1);
  else shrug(hero);
}

/** Where his friends could not go on he has not got there either. One of them says why, if it can be said. */
export function endWay(hero: CharacterHero, isDone: boolean, plan: Plan | null): void {
  const isVain = friendsOf(hero).some((one) => one.shownAnimation === SHRUG) && hasFailed(hero);
  if (!isDone || isVain) shrug(hero);
  if (isDone || !plan || !isLast(hero, plan) || !isTooHigh(hero, plan)) return;
  const away = ({ x, y }: CharacterHero): number => Math.hypot(x - plan.aim.x, y - plan.aim.y);
  const failed = [hero, ...friendsOf(hero).filter(hasFailed)];
  say(failed.sort((a, b) => away(a) - away(b))[0], "#tooHigh3");
}

/** What one can use any of them may still get; to a place they follow the first. */
function isLast(hero: CharacterHero, plan: Plan): boolean {
  if (isForUse(plan)) return !friendsOf(hero).some(canStillUse);
  return plan.leader === null || plan.leader === hero;
}

/** He was sent to a floor to which no jump leads from here, or to what hangs over him. */
function isTooHigh(hero: CharacterHero, { aim, task }: Plan): boolean {
  // A ladder leads there, and something else bars it.
  if (task.do === "climb") return false;
  const floor = floorOf(hero, aim);
  const isUnder = hero.isComeTo(aim, THERE);
  return hero.y + hero.radius - (floor?.soles ?? (isUnder ? aim.y : Number.NaN)) > HIGHEST;
}

/** For a moment, in a cloud over its head. */
export function say({ classS, physWorld: world }: PhysicsMovie, text: string): void {
  for (const said of world.getInherited(Thought)) if (said.text === text) said.removeMovie();
  const node = new XML(`<thought about="${classS}" text="${text}"/>`);
  const words = world.addPhysMovie(node, undefined, true);
  if (words) words.myAddMeInXml = false;
}

/** Who were told the same. */
function friendsOf(hero: CharacterHero): CharacterHero[] {
  const { party } = hero.physWorld;
  return party.has(hero) ? party.members.filter((one) => one !== hero) : [];
}

/** Together, and in front of those who do not: the small ones before the tall ones. */
function shrug(hero: CharacterHero): void {
  const friends = friendsOf(hero);
  if (!hero.isStanding || friends.some(canStillUse)) return;
  for (const one of [hero, ...friends.filter(hasFailed)]) showAnew(one, SHRUG, one.traits.shrugsAt);
  const seen = hero.physWorld.wumbas.filter((one) => one.shownAnimation === SHRUG);
  for (const one of seen.sort((a, b) => b.traits.height - a.traits.height)) one.moveForwardLayer();
}

/** Who shows it still begins anew, or it would look as if he had not heard. */
function showAnew(hero: CharacterHero, label: string, frame: number): void {
  hero.showAnimation(label);
  hero.ani_mc.get_inner_mc()?.gotoAndPlay(frame);
}

/** He pulls the lever, or is on his way to it. */
const canStillUse = ({ plan, shownAnimation }: CharacterHero): boolean =>
  shownAnimation === "lever" || (plan !== null && isForUse(plan));

const isForUse = ({ errand }: Plan): boolean => errand.do === "use";

/** He has come to stand elsewhere, or at what none of them can use. */
function hasFailed(hero: CharacterHero): boolean {
  const { isStanding, joinedPlan, plan } = hero;
  if (!joinedPlan || !isStanding || plan) return false;
  const { aim } = joinedPlan;
  return isForUse(joinedPlan) || !hero.isComeTo(aim, THERE) || isOnOtherFloor(hero, aim);
}
