/*
 * Steps two worlds with the same towers, one through the game's World and one in planck itself,
 * and prints the time and the memory growth of a frame for both. Both are driven through Towers,
 * so the same loops settle, wake and measure them. Settling comes first, and the case that lets
 * the boxes sleep must precede the one that wakes them in each frame.
 */
import * as planck from "planck";
import { type Body, World } from "../game/physics/engine/World";
import { measure, report, type Side, usedBytes } from "./measure";

/** Ten towers of ten boxes that have come to rest, in our world and in one of bare planck. */
const TOWERS = 10;
const FLOORS = 10;
const STEP = 1 / 48;
const ITERATIONS = 10;
const SETTLING = 24 * 10;

/**
 * Box 23 stands in tower 3 on floor 2, at x 6.5 and y 11.96. y grows downwards: the lowest boxes
 * end at 14.5, where the ground begins, and those above start with gaps of 0.02.
 */
const places = Array.from({ length: TOWERS * FLOORS }, (_, i) => ({
  x: 2 + (i % TOWERS) * 1.5,
  y: 14 - Math.floor(i / TOWERS) * 1.02,
}));
const matter = { density: 1, friction: 0.5, restitution: 0 };

interface Towers {
  frame(): void;
  /** What rests falls asleep, and then costs next to nothing. */
  wake(): void;
}

function ours(): Towers {
  const world = new World({ bounds: { left: -10, top: -7.5, right: 30, bottom: 22.5 } });
  const ignore = () => {};
  world.listener = { add: ignore, persist: ignore, remove: ignore };
  world.shouldCollide = () => true;
  const addBox = (x: number, y: number, halfWidth: number, density: number): Body => {
    const body = world.createBody({ x, y, angularDamping: 3, userData: null });
    const box = { x: 0, y: 0, halfWidth, halfHeight: 0.5, angle: 0 };
    // density follows the spread and so replaces the 1 of matter, which gives the ground its 0.
    body.addShape({ ...matter, density, box, categoryBits: 1, maskBits: 65533 });
    body.updateMass();
    return body;
  };
  addBox(10, 15, 12, 0);
  const boxes = places.map(({ x, y }) => addBox(x, y, 0.5, 1));
  return {
    frame() {
      world.step(STEP, ITERATIONS);
      world.step(STEP, ITERATIONS);
    },
    wake() {
      for (const box of boxes) box.wake();
    },
  };
}

function bare(): Towers {
  const world = new planck.World({ gravity: { x: 0, y: 10 } });
  world.createBody({ position: { x: 10, y: 15 } }).createFixture(new planck.BoxShape(12, 0.5));
  const boxes = places.map((position) => {
    const body = world.createBody({ type: "dynamic", position, angularDamping: 3 });
    body.createFixture({ shape: new planck.BoxShape(0.5, 0.5), ...matter });
    return body;
  });
  return {
    frame() {
      // planck takes the iterations for velocities and for positions separately. Two steps of 1/48
      // make a frame of 1/24 second, so the 240 settling frames are ten seconds.
      world.step(STEP, ITERATIONS, ITERATIONS);
      world.step(STEP, ITERATIONS, ITERATIONS);
    },
    wake() {
      for (const box of boxes) box.setAwake(true);
    },
  };
}

/** Median of many runs: now and then the browser tidies up in between. */
function bytesPerFrame({ drawFrame }: Side): number {
  const growth = Array.from({ length: 101 }, () => {
    const before = usedBytes();
    for (let frame = 0; frame < 10; frame++) drawFrame(frame);
    return usedBytes() - before;
  });
  // A collection in between can make a growth negative, which sorts it to the front, away from the
  // middle at index 50. The division by ten turns a run into a frame.
  return growth.sort((a, b) => a - b)[growth.length >> 1] / 10;
}

const worlds = { adapter: ours(), "planck alone": bare() };
for (const towers of Object.values(worlds)) for (let i = 0; i < SETTLING; i++) towers.frame();

for (const awake of [false, true]) {
  const sides = Object.entries(worlds).map(
    ([name, towers]): Side => ({
      name,
      drawFrame() {
        // Waking happens inside the timed frame, so its cost counts on both sides.
        if (awake) towers.wake();
        towers.frame();
      },
      finish() {},
    }),
  );
  const what = `100 boxes at rest, ${awake ? "kept awake" : "asleep"}`;
  report(what, sides, measure(sides, 10));
  const sizes = sides.map((side) => `${side.name} ${bytesPerFrame(side).toFixed(0)} bytes`);
  console.log(`  new memory a frame: ${sizes.join(", ")}`);
}
