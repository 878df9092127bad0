/*
 * Plays small scenes through the public face of World and checks where bodies end up and what the
 * listener hears. The helpers build a world, fill it with boxes, balls and a static ground, and
 * run it for a number of seconds at a fixed step, so that the expected places follow from simple
 * sums. Y points down: falling raises y, and a jump has a negative speed. A scene makes its own
 * world, so no state passes from one test to another.
 */
import { describe, expect, it } from "vitest";
import { type Body, type ContactPoint, type Shape, World } from "./World";

const STEP = 1 / 48;
/**
 * With two steps of 1/48 s in a frame, 24 frames make one second of simulated time.
 */
const FRAMES_A_SECOND = 24;

function makeWorld(): World {
  return new World({ bounds: { left: -10, top: -7.5, right: 30, bottom: 22.5 } });
}

/**
 * The callback comes before both steps of its frame, so a speed set there holds for two steps of
 * gravity. A broken number of frames is rounded up: 0.2 s is 4.8 frames, which gives 5 frames and
 * 10 steps.
 */
function run(world: World, seconds: number, eachFrame?: () => void): void {
  for (let frame = 0; frame < seconds * FRAMES_A_SECOND; frame++) {
    eachFrame?.();
    world.step(STEP, 10);
    world.step(STEP, 10);
  }
}

const MATTER = {
  friction: 0.5,
  restitution: 0,
  categoryBits: 1,
  maskBits: 65535,
};

/**
 * With density 0 the box stays static, which is how grounds, walls and platforms are made here.
 */
function addBox(
  world: World,
  x: number,
  y: number,
  width: number,
  height: number,
  density = 1,
  name = "box",
): Body {
  const body = world.createBody({ x, y, angularDamping: 3, userData: name });
  const box = { x: 0, y: 0, halfWidth: width / 2, halfHeight: height / 2, angle: 0 };
  body.addShape({ ...MATTER, density, box });
  // A shape's density counts for the mass from this call on; without it the body would not fall.
  body.updateMass();
  return body;
}

function addBall(world: World, x: number, y: number, name = "ball"): Body {
  const body = world.createBody({ x, y, userData: name });
  body.addShape({ ...MATTER, density: 1, circle: { x: 0, y: 0, radius: 0.4 } });
  body.updateMass();
  return body;
}

/**
 * Its upper edge lies half a metre above y: at 9.5 by default. A ball of radius 0.4 therefore
 * rests at 9.1, and a box 1 high at 9.
 */
const addGround = (world: World, y = 10): Body => addBox(world, 10, y, 20, 1, 0, "ground");

/** Counts the reports of each kind. */
function count(world: World): Record<"add" | "persist" | "remove", number> {
  const counts = { add: 0, persist: 0, remove: 0 };
  world.listener = {
    add: () => counts.add++,
    persist: () => counts.persist++,
    remove: () => counts.remove++,
  };
  return counts;
}

describe("bodies", () => {
  it("hover when they are driven against the pull of one and a half steps", () => {
    const world = makeWorld();
    const body = addBall(world, 5, 5);
    // A step adds 10 / 48 = 0.2083 to the speed before it moves the body. The two steps run at
    // -0.1037 and 0.1047, which nearly cancel: the ball sinks about 0.005 m in 10 s.
    run(world, 10, () => body.setVelocity(0, -0.312));
    expect(Math.abs(body.y - 5) * 32).toBeLessThan(0.5);
  });

  it("are static as long as no shape has a density, and fall when one gets it", () => {
    const world = makeWorld();
    const body = addBox(world, 5, 5, 1, 1, 0);
    run(world, 1);
    expect([body.isStatic, body.mass, body.y]).toEqual([true, 0, 5]);
    body.shapes[0].density = 2;
    body.updateMass();
    run(world, 0.5);
    expect([body.isStatic, body.mass]).toEqual([false, 2]);
    expect(body.y).toBeGreaterThan(6);
  });

  it("rest in a stack, fall asleep, and wake when their ground is moved away", () => {
    const world = makeWorld();
    const ground = addGround(world);
    // The boxes start with gaps of 0.02 between them, so the stack has to settle before box i
    // rests at about 9 - i.
    const boxes = Array.from({ length: 8 }, (_, i) => addBox(world, 5, 9 - i * 1.02, 1, 1));
    run(world, 5);
    expect(boxes.every((box) => box.isSleeping)).toBe(true);
    for (const [i, box] of boxes.entries()) {
      expect(Math.abs(box.x - 5)).toBeLessThan(0.02);
      expect(Math.abs(box.y - (9 - i))).toBeLessThan(0.2);
    }
    ground.place(10, 14);
    run(world, 0.5);
    expect(boxes[0].y).toBeGreaterThan(9.5);
  });

  it("stop for good outside the world, until they are placed inside again", () => {
    const world = makeWorld();
    const lost = addBall(world, 5, 20);
    // It reaches from 25 to 55 and its middle is beyond the right bound of 30, yet static bodies
    // are passed over when leavers are frozen.
    const kept = addBox(world, 40, 5, 30, 1, 0);
    run(world, 3);
    const { y } = lost;
    run(world, 1);
    expect([lost.isFrozen, lost.y, kept.isFrozen]).toEqual([true, y, false]);
    // Three seconds of free fall would be some 45 m, so a y below 24 shows that the ball stopped
    // soon after the bound at 22.5.
    expect(y).toBeLessThan(24);
    lost.place(5, 5);
    run(world, 0.5);
    expect(lost.isFrozen).toBe(false);
    expect(lost.y).toBeGreaterThan(5.5);
  });

  it("stand still with all their contacts when they are held, whatever hits them", () => {
    const world = makeWorld();
    addGround(world);
    const hero = addBall(world, 5, 9.09);
    run(world, 1);
    const { x, y, mass } = hero;
    const counts = count(world);
    hero.hold(true);
    // It weighs 80 kg and falls about 2.7 m onto the hero, which takes some 0.73 s: the blow comes
    // within the second that follows.
    const crate = addBox(world, 4.8, 5, 2, 2, 20);
    hero.setVelocity(3, 0);
    run(world, 1);
    expect(counts.remove).toBe(0);
    expect([hero.x, hero.y, hero.mass, hero.isStatic]).toEqual([x, y, mass, false]);
    expect(hero.contacts.has(crate)).toBe(true);
    world.destroyBody(crate);
    hero.hold(false);
    hero.setVelocity(3, 0);
    run(world, 0.5);
    expect(hero.x).toBeGreaterThan(x + 0.5);
  });

  it("answer calls quietly after their end", () => {
    const world = makeWorld();
    addGround(world);
    const gone = addBall(world, 5, 9);
    const other = addBall(world, 5, 7);
    const pin = world.createRevolute(gone, other, 5, 8);
    run(world, 0.2);
    world.destroyBody(gone);
    // The second call does nothing, as the body has already left the set of members.
    world.destroyBody(gone);
    // The joint went with its body and its core is null by now, so the motor has nothing to drive.
    pin.setMotor(true);
    gone.removeShape(gone.shapes[0]);
    gone.addShape({ ...MATTER, density: 1, circle: { x: 0, y: 0, radius: 3 } });
    gone.updateMass();
    gone.place(5, 9);
    gone.hold(true);
    gone.setVelocity(1, 1);
    world.createDistance(gone, other, 5, 9, 5, 8);
    run(world, 2);
    expect([...world.bodies].length).toBe(2);
    expect(other.y).toBeCloseTo(9.1, 1);
  });
});

describe("a step", () => {
  /** Runs the order in the first contact of a falling ball. */
  function atLanding(order: (world: World, ball: Body, ground: Body) => void): [World, Body] {
    const world = makeWorld();
    const ground = addGround(world);
    const ball = addBall(world, 5, 8);
    let done = false;
    world.listener = {
      add: () => {
        // The listener is called while the world is stepping, so what the order asks for goes
        // through the queue that is emptied after the step.
        if (!done) order(world, ball, ground);
        done = true;
      },
      persist: () => {},
      remove: () => {},
    };
    run(world, 1);
    expect(done).toBe(true);
    return [world, ball];
  }

  it("lets changes of place, mass, shapes and members wait for its end", () => {
    const [, placed] = atLanding((_, ball) => ball.place(15, 2));
    expect(placed.x).toBe(15);

    // The ball becomes static at the place it was given just before, so y must be exactly 3. This
    // holds only if the queued calls run in their order.
    const [, lightened] = atLanding((_, ball) => {
      ball.place(5, 3);
      ball.shapes[0].density = 0;
      ball.updateMass();
    });
    expect([lightened.isStatic, lightened.y]).toEqual([true, 3]);

    const [, falling] = atLanding((world, _, ground) => world.destroyBody(ground));
    expect(falling.y).toBeGreaterThan(10);

    const [, bare] = atLanding((_, ball) => ball.removeShape(ball.shapes[0]));
    expect(bare.y).toBeGreaterThan(10);
  });

  it("gives a body that is made in it mass, speed and ties at once", () => {
    let thrown!: Body;
    let hanging!: Body;
    let mass = 0;
    const [world] = atLanding((place, _, ground) => {
      thrown = addBall(place, 10, 5, "thrown");
      // Read inside the step, to show that the mass is there before the body has moved from the
      // nursery to the real world.
      mass = thrown.mass;
      thrown.setVelocity(2, 0);
      hanging = addBox(place, 15, 5, 1, 1);
      // The joint is queued behind the move of the new body, and asks for the body's core only
      // when it begins. By then both cores belong to the same world.
      place.createRevolute(ground, hanging, 15, 4.5);
    });
    expect(mass).toBeCloseTo(Math.PI * 0.16);
    expect(thrown.velocityX).toBeGreaterThan(1);
    expect(thrown.x).toBeGreaterThan(10.5);
    expect(hanging.y).toBeCloseTo(5, 1);
    run(world, 2);
    expect(thrown.y).toBeCloseTo(9.1, 1);
  });

  it("may be broken off by an error of the game: the next one goes on, with all orders", () => {
    const world = makeWorld();
    addGround(world);
    const ball = addBall(world, 5, 9);
    const fail = () => {
      ball.place(15, 5);
      // Without this the listener would throw again in the next run, and no step would come to its
      // end.
      world.listener = null;
      throw new globalThis.Error("of the game");
    };
    world.listener = { add: fail, persist: fail, remove: fail };
    expect(() => run(world, 1)).toThrow("of the game");
    // The order to place the ball survived the error in the queue. The first whole step carries it
    // out, and the ball then falls from 5 to the ground at x = 15.
    run(world, 2);
    expect([ball.x, ball.y]).toEqual([15, expect.closeTo(9.1, 1)]);
  });
});

describe("contacts", () => {
  it("are reported point by point in each step, and at their end", () => {
    const world = makeWorld();
    addGround(world);
    const box = addBox(world, 5, 8.98, 1, 1);
    const counts = count(world);
    run(world, 0.25);
    // 0.25 s are 6 frames or 12 steps. The box stands on two corners, which are added in the first
    // step and persist in the other 11.
    expect(counts).toEqual({ add: 2, persist: 2 * 11, remove: 0 });
    box.place(5, 5);
    world.step(STEP, 10);
    expect(counts.remove).toBe(2);
  });

  it("tell the speed before the impact, and a normal from the first shape to the second", () => {
    const world = makeWorld();
    addGround(world);
    const box = addBox(world, 5, 5, 1, 1);
    let first: ContactPoint | null = null;
    const note = (point: ContactPoint) => {
      first ??= { ...point };
    };
    world.listener = { add: note, persist: note, remove: note };
    run(world, 2);
    // The compiler does not see that the callback assigns the variable and takes it for null,
    // hence the detour through unknown.
    const point = first as unknown as ContactPoint;
    const sign = point.shape2.body === box ? 1 : -1;
    // A fall of 4 m ends at about the root of 2 * 10 * 4, or 8.9 m/s. Which shape comes first is
    // left open, so the sign turns speed and normal to the view of the box.
    expect(point.velocityY * sign).toBeGreaterThan(8);
    expect(point.normalY * sign).toBeCloseTo(-1);
    expect(point.y).toBeCloseTo(9.5, 1);
    expect(point.friction).toBeCloseTo(0.5);
  });

  it("are reported once a step, also when a fast body is looked at several times", () => {
    const world = makeWorld();
    const ground = addGround(world);
    addBox(world, 12, 7, 0.2, 5, 0, "wall");
    const ball = addBall(world, 5, 9.09);
    run(world, 0.5);
    // That is 1.25 m in a step, more than the ball's width of 0.8 and far more than the wall's
    // 0.2. A plain step could jump across the wall.
    ball.setVelocity(60, 0);
    let reports = 0;
    const hear = ({ shape1, shape2 }: ContactPoint) => {
      if (shape1.body === ground || shape2.body === ground) reports++;
    };
    world.listener = { add: hear, persist: hear, remove: () => {} };
    for (let step = 0; step < 10; step++) {
      reports = 0;
      world.step(STEP, 10);
      expect(reports).toBeLessThan(2);
    }
    expect(ball.x).toBeLessThan(12);
  });

  // A jump rises by about v * v / 20, less a little for the steps. The platform spans 6.9 to 7.1,
  // so the hero's middle must get above 6.5 to clear it: 7.8 reaches about 6.1, 7.45 about 6.4,
  // and 6.6 only 7.0.
  it.each([
    { what: "clears it by a hand", speed: 7.8, lands: true },
    { what: "clears it by a hair", speed: 7.45, lands: true },
    { what: "ends inside", speed: 6.6, lands: false },
  ])("let a hero jump up through a platform: he $what", ({ speed, lands }) => {
    const world = makeWorld();
    addGround(world);
    const platform = addBox(world, 5, 7, 4, 0.2, 0, "platform");
    const hero = addBall(world, 5, 9.09, "hero");
    const asked: number[] = [];
    world.shouldCollide = (a: Shape, b: Shape) => {
      if (a.body !== platform && b.body !== platform) return true;
      asked.push(Math.sign(hero.velocityY));
      return hero.velocityY >= 0;
    };
    const counts = count(world);
    run(world, 0.5);
    hero.setVelocity(0, -speed);
    let [top, side] = [hero.y, 0];
    run(world, 3, () => {
      top = Math.min(top, hero.y);
      side = Math.max(side, Math.abs(hero.x - 5));
    });
    expect(top + 0.4 < 6.9).toBe(lands);
    expect(top).toBeLessThan(7.1);
    expect(hero.y).toBeCloseTo(lands ? 6.5 : 9.1, 1);
    expect(side).toBeLessThan(0.01);
    // The answer given on the way up holds while the two overlap. A hero who ends inside is not
    // asked about again and drops back through; one who got clear is asked once more, now falling,
    // and lands.
    expect(asked).toEqual(lands ? [-1, 1] : [-1]);
    // The one that ends is the contact with the ground at the jump. Passing through the platform
    // reports nothing.
    expect(counts.remove).toBe(1);
  });

  it("are judged anew when a filter changes, and not before", () => {
    const world = makeWorld();
    addGround(world);
    let isSolid = true;
    world.shouldCollide = () => isSolid;
    const boxes = [addBox(world, 5, 9, 1, 1), addBox(world, 15, 9, 1, 1)];
    run(world, 2);
    boxes[0].shapes[0].setFilter(1, 2);
    isSolid = false;
    // Kept awake, since a sleeping box would stay where it is whatever the rule says.
    run(world, 0.5, () => boxes[1].wake());
    expect(boxes[0].y).toBeGreaterThan(9.5);
    expect(boxes[1].y).toBeCloseTo(9, 1);
    // The values are the same as before; the call alone makes the old answer void, and the rule
    // now says no.
    boxes[1].shapes[0].setFilter(1, 65535);
    run(world, 0.5);
    expect(boxes[1].y).toBeGreaterThan(9.5);
  });
});

describe("joints", () => {
  it("hold a lift with a motor, and let it sink under too much weight", () => {
    const world = makeWorld();
    const frame = addGround(world, 15);
    const lift = addBox(world, 5, 10, 2, 0.2, 10);
    // The lift weighs 4 kg and pulls with 40 N, below the limit of 86. The crate of 8 kg brings
    // this to 120 N, and the motor gives way.
    world.createPrismatic(frame, lift, 5, 10, 0, -1, 86);
    run(world, 1);
    expect(lift.y).toBeCloseTo(10, 1);
    addBox(world, 5.5, 9.4, 1, 1, 8);
    run(world, 1);
    expect(lift.y).toBeGreaterThan(10.5);
    expect(lift.angle).toBeCloseTo(0, 1);
  });

  it("turn a body on a pin, and keep two bodies together", () => {
    const world = makeWorld();
    const wheel = addBox(world, 5, 5, 2, 2);
    const pin = world.createBody({ x: 5, y: 5, userData: null });
    world.createRevolute(pin, wheel, 5, 5, -0.4);
    const [lower, upper] = [addBall(world, 15, 5), addBall(world, 15, 4.9)];
    // The rod is 0.01 long, but it holds the upper ball 0.09 below its middle, so the middles stay
    // 0.1 apart.
    world.createDistance(lower, upper, lower.x, lower.y, 15, lower.y - 0.01);
    run(world, 1);
    expect(wheel.angle).toBeCloseTo(-0.4, 1);
    expect(Math.hypot(wheel.x - 5, wheel.y - 5)).toBeLessThan(0.01);
    expect(lower.y - upper.y).toBeCloseTo(0.1, 1);
  });
});

it("takes the same course each time", () => {
  const play = (): number[] => {
    const world = makeWorld();
    addGround(world);
    const bodies: Body[] = [];
    for (let i = 0; i < 30; i++) {
      const x = 4 + (i % 5) * 0.7;
      bodies.push(i % 3 ? addBox(world, x, 8 - i * 0.4, 0.6, 0.8) : addBall(world, x, 8 - i * 0.4));
    }
    run(world, 4, () => bodies[0].setVelocity(1, 0));
    return bodies.flatMap((body) => [body.x, body.y, body.angle]);
  };
  // Compared without any tolerance: a difference in the last digit fails.
  expect(play()).toEqual(play());
});

it("sees the first shape on a line that counts, but not one around the beginning", () => {
  const world = makeWorld();
  const near = addBox(world, 4, 0, 1, 1, 0);
  const far = addBox(world, 8, 0, 1, 1, 0);
  const see = (x: number, counts = (_: Shape) => true) => world.look(x, 0, 10, 0, counts);
  expect(see(0)?.shape.body).toBe(near);
  expect(see(0)?.x).toBeCloseTo(3.5, 1);
  expect(see(0, ({ body }) => body !== near)?.shape.body).toBe(far);
  // The line begins inside the near box, from 3.5 to 4.5, and so passes it over.
  expect(see(4)?.shape.body).toBe(far);
  expect(see(9)).toBe(null);
});
