import type { DisplayObject } from "zovir/display";
import type { Rectangle } from "zovir/geom";
import { Character } from "../creatures/Character";
import type { PhysicsWorld } from "../physics/PhysicsWorld";
import { Tip } from "./Tip";

/** In pixels: beside a friend's body, and on top of his head. */
const ARMS = 8;
const CREST = 4;
/** In pixels: what is smaller has not come up yet. */
const SPECK = 8;

const isSeen = ({ visible, alpha }: DisplayObject): boolean => visible && alpha > 0;

/** Faces, words and buttons, in pixels of the level: no sign covers them. */
export function whatToSee(
  world: PhysicsWorld,
  words: readonly Tip[] = world.getInherited(Tip),
): Rectangle[] {
  const boxes = world.buttons.filter(isSeen).map((button) => button.getBounds(world));
  for (const one of [...world.getInherited(Character), ...words].filter(isSeen)) {
    const { box } = one;
    if (one instanceof Character && one.isHero) box.inflate(ARMS, CREST);
    boxes.push(box);
  }
  return boxes.filter(({ width, height }) => width > SPECK && height > SPECK);
}

/** What stays over one of them keeps fingers off it. */
export function whatToTap(world: PhysicsWorld): Rectangle[] {
  const tools = world.physObjs.filter(({ use }) => use === "work" || use === "visit");
  return tools.filter(isSeen).map(({ box }) => box);
}
