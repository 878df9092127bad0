/*
 * Slides the hero's picture inside a creature's clip from where he stood to where that clip puts
 * him. The start is measured once, at the call, so the hero must still be on the stage then; the
 * target is measured anew each frame, because the creature may move meanwhile.
 */
import type { DisplayObject, DisplayObjectContainer } from "zovir/display";
import { Event } from "zovir/events";
import { Point } from "zovir/geom";
import type { CharacterHero } from "../heroes/CharacterHero";
import type { CharacterOther } from "./CharacterOther";

/** In frames. */
const LENGTH = 6;

/**
 * From now on the creature's clip shows the hero, too. He begins there where he was, and is pulled over
 * to his place in it.
 */
export function snatch(hero: CharacterHero, creature: CharacterOther): void {
  const from = middleOf(hero.myMC);
  let frame = 0;
  const onFrame = (): void => {
    const caught = find(creature.myMC, "caught_mc");
    // The share of the way still to go: 1 on the first call, 0.25 on the fourth, 0 on the seventh,
    // after which the listener goes. Frames without the clip count too.
    const away = (1 - frame++ / LENGTH) ** 2;
    if (frame > LENGTH) creature.removeEventListener(Event.EXIT_FRAME, onFrame);
    if (!caught?.parent) return;
    // Back to its origin first, or the last frame's shift would be measured as part of the target.
    caught.x = 0;
    caught.y = 0;
    const there = middleOf(caught);
    const place = caught.parent.globalToLocal(Point.interpolate(from, there, away));
    const home = caught.parent.globalToLocal(there);
    caught.x = place.x - home.x;
    caught.y = place.y - home.y;
  };
  creature.addEventListener(Event.EXIT_FRAME, onFrame);
}

/** On the stage. */
function middleOf(clip: DisplayObject): Point {
  const { left, right, top, bottom } = clip.getBounds(clip.stage);
  return new Point((left + right) / 2, (top + bottom) / 2);
}

function find(container: DisplayObjectContainer, name: string): DisplayObject | null {
  for (let i = 0; i < container.numChildren; i++) {
    const child = container.getChildAt(i);
    if (child.name === name) return child;
    const inner = "numChildren" in child ? find(child as DisplayObjectContainer, name) : null;
    if (inner) return inner;
  }
  return null;
}
