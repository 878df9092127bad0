import { XML } from "zovir/xml";
import { Thought } from "../elements/Thought";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { CharacterHero } from "./CharacterHero";

/* An order leads nowhere: that has to be seen. */

const SHRUG = "dontknow";

/** He cannot do it, and may say why. Those who stand or hang on each other all shake their heads. */
export function refuse(hero: CharacterHero, reason = ""): void {
  if (reason) say(hero, reason);
  if (hero.isSpecialState) showAnew(hero, `${hero.state}_no`, 1);
  else if (hero.isStanding) showAnew(hero, SHRUG, hero.traits.shrugsAt);
}

/** For a moment, in a cloud over its head. */
export function say({ classS, physWorld: world }: PhysicsMovie, text: string): void {
  for (const said of world.getInherited(Thought)) if (said.text === text) said.removeMovie();
  const node = new XML(`<thought about="${classS}" text="${text}"/>`);
  const words = world.addPhysMovie(node, undefined, true);
  if (words) words.myAddMeInXml = false;
}

/** Who shows it still begins anew, or it would look as if he had not heard. */
function showAnew(hero: CharacterHero, label: string, frame: number): void {
  hero.showAnimation(label);
  hero.ani_mc.get_inner_mc()?.gotoAndPlay(frame);
}
