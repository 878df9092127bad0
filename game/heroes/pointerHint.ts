import { Ladder } from "../elements/Ladder";
import { PhysicsTrampoline } from "../elements/PhysicsTrampoline";
import { Partner } from "../settings";
import type { CharacterHero } from "./CharacterHero";
import { wayOnLadder } from "./climbing";
import type { Order } from "./pointing";

/** Of the hint, in a frame. */
const FADE = 0.07;

/** What the player sees. Over things that have a use of their own, a tap is not for the hero. */
export function showHint(hero: CharacterHero, { hint, dx }: Order, isTap = false): void {
  const { objectUnderMouse, mouseBusy, mouseHelper_mc: clip, wumbas } = hero.physWorld;
  let shown = hint;
  if (mouseBusy || wumbas.some((one) => one === objectUnderMouse)) shown = "onWumba";
  else if (objectUnderMouse instanceof PhysicsTrampoline) shown = "onTrampoline";
  else if (objectUnderMouse && hint !== "ladder") shown = "";
  hero.hint = shown;
  if (!clip) return;
  clip.visible = shown !== "";
  // A finger that was lifted points nowhere: what it asked for is seen for a moment.
  if (Partner.isMobile) clip.alpha = isTap ? 1 : Math.max(0, clip.alpha - FADE);
  if (!clip.visible) return;
  if (clip.currentLabel !== shown) clip.gotoAndStop(shown);
  const isDown =
    shown === "ladder" &&
    objectUnderMouse instanceof Ladder &&
    wayOnLadder(hero, objectUnderMouse) > 0;
  clip.rotation = isDown ? 180 : 0;
  clip.scaleX = shown === "go" && dx < 0 ? -1 : 1;
}
