/*
 * Lets the three friends dance side by side and then leap onto each other, until they stand as a
 * tower. Each is a chain of clips, for dancing, crouching, flying and standing, and each clip
 * begins in the frame in which the one before it ends. The times of both leaps drive all of this:
 * they also set when those below give way, and whoever stands on top follows that motion.
 */
import { Clip, type Layer } from "../../compiler/characters/Clip";
import { put } from "../../compiler/clips";
import { Actor } from "../../compiler/figure/Actor";
import { ease, hold, type Key, keys, sway, together } from "../../compiler/figure/motions";
import { join, type Motion, type Pose } from "../../compiler/figure/Pose";
import { inFrames } from "../../compiler/layers";
import { BEAT, dance, END, FIRST, GROUND, hops } from "./dancing";

/* They dance, and end as a tower. */

const SCALE = 0.42;

const big = new Actor("heroes/big");
const slim = new Actor("heroes/slim");
const mini = new Actor("heroes/mini");

const bigDances = dance(
  big,
  together(
    hold(big.pose("victory")),
    sway(2 * BEAT, { armN: { turn: 24 }, armF: { turn: 24 } }),
    sway(2 * BEAT, { crest: { turn: 7 } }, 4),
  ),
  together(hops(11), sway(2 * BEAT, { it: { turn: 6, x: 8 } })),
);

const slimDances = dance(
  slim,
  together(
    hold(slim.pose("mast")),
    sway(2 * BEAT, { armN: { turn: 18 }, armF: { turn: 18 } }),
    sway(2 * BEAT, { forearmN: { turn: 24 }, forearmF: { turn: 24 } }, 3),
    sway(2 * BEAT, { crest: { turn: 10 } }, 5),
  ),
  together(hops(8), sway(2 * BEAT, { it: { turn: -9, x: -12 } })),
);

/** He turns head over heels around his belly, so high above his soles. */
function rolled(turn: number, belly: number): Pose {
  // A figure turns around its soles, so this shift brings the belly back to its place. With a turn
  // of 180 and a belly at 62, x is 0 and y is -124: he is upside down, with his soles 124 above
  // the ground.
  const angle = (turn / 180) * Math.PI;
  return { it: { turn, x: -belly * Math.sin(angle), y: belly * (Math.cos(angle) - 1) } };
}

const BELLY = 62;
/** The last of his hops is a somersault. */
const spin: Motion = (frame) =>
  rolled(360 * ease.both(Math.max(0, (frame - 1 - 3 * BEAT) / BEAT)), BELLY);
const waves = together(
  hold(mini.pose("ride")),
  sway(BEAT, { armN: { turn: 16 }, armF: { turn: -16 } }),
);
const miniDances = dance(mini, waves, together(hops(44), spin));

/**
 * Only his arms move, for somebody will stand on him: hops of his own would not reach the one
 * above, who follows the jolts alone.
 */
const slimCheers = dance(
  slim,
  together(hold(slim.pose("carry")), sway(2 * BEAT, { armN: { turn: 20 }, armF: { turn: 20 } })),
  hold({}),
);
const miniCheers = dance(mini, waves, hops(18));

interface Place {
  readonly x: number;
  readonly y: number;
}

interface Leap {
  /** When he stops dancing, when he leaves the ground, and when he stands on the others. */
  readonly crouches: number;
  readonly off: number;
  readonly lands: number;
  /**
   * The pose in which the flight ends. It has to be the one that the next clip holds, or he would
   * twitch as he lands.
   */
  readonly last: string;
  readonly turn: number;
}

const SLIM: Leap = { crouches: 249, off: 260, lands: 278, last: "carry", turn: 0 };
/**
 * He crouches 266 frames after FIRST, which is seven whole dances of 38, so his somersault is just
 * complete. He must land after SLIM has landed, on whom he comes to stand.
 */
const MINI: Leap = { crouches: 268, off: 284, lands: 306, last: "ride", turn: -360 };
const SOFT: Pose = { it: { scaleX: 1.1, scaleY: 0.86 } };

/** Whoever stands below feels a landing, the lowest one last. */
function jolts(...landings: readonly number[]): Motion {
  // A jolt takes 10 frames, so landings have to be given in order and further apart than that.
  return keys(
    ...landings.flatMap((at): Key[] => [
      [at, {}],
      [at + 3, { it: { scaleX: 1.06, scaleY: 0.92 } }, ease.out],
      [at + 10, {}, ease.over],
    ]),
  );
}

/** Who stands on somebody so tall goes down with him. */
function on(below: Motion, height: number): Motion {
  // At a scaleY of 0.92, somebody 94.08 tall lowers whoever is on him by about 7.5. A pose without
  // a scale lowers nobody.
  return (frame) => ({ it: { y: height * (1 - (below(frame).it?.scaleY ?? 1)) } });
}

const bigGives = jolts(SLIM.lands + 1, MINI.lands + 3);
const slimGives = jolts(SLIM.lands, MINI.lands + 1);
const heights = { big: 224 * SCALE, slim: 286 * SCALE };
const onBig = on(bigGives, heights.big);
const onSlim = together(onBig, on(slimGives, heights.slim));

function shown(clip: Clip, from: number, to: number, { x, y }: Place, motion?: Motion): Layer[] {
  // The frame "to" is no longer shown, so that the next clip can begin in it without both being
  // seen. Hence END + 1 for those who stay.
  return inFrames(from, to - 1, put(clip, { x, y, scale: SCALE, motion }));
}

/** He crouches and leaps in a bow onto whoever waits below. */
function leaps(figure: Actor, leap: Leap, start: Place, end: Place): Layer[] {
  const { crouches, off, lands, turn } = leap;
  const [stand, jump, last] = ["stand", "jump", leap.last].map((name) => figure.pose(name));
  const length = lands - off;
  const flight = new Clip({
    frames: length,
    layers: figure.layers(
      keys([1, stand], [4, jump, ease.out], [length - 5, jump], [length + 1, last]),
    ),
  });
  const crouch = new Clip({ layers: figure.layers(hold(stand)) });
  const flies: Motion = (frame) => {
    const share = (frame - off) / length;
    // The bow is highest halfway, at 80. There SLIM has done only a quarter of his 75 units to the
    // side, but is already about 127 up.
    const bow = 4 * 80 * share * (1 - share);
    // Up first, so that he passes nobody too closely.
    const [x, y] = [(end.x - start.x) * share ** 2, (end.y - start.y) * share - bow];
    // This motion is in units of the scene, outside the scaling, so the belly is scaled here,
    // unlike in the somersault of the dance.
    return join([{ it: { x, y } }, rolled(turn * ease.both(share), BELLY * SCALE)]);
  };
  const bends = keys([crouches, {}], [crouches + 5, SOFT, ease.out], [off, {}]);
  return [
    ...shown(crouch, crouches, off, start, bends),
    ...shown(flight, off, lands, start, flies),
  ];
}

const places = {
  big: { x: 202, y: GROUND },
  slim: { x: 130, y: GROUND },
  mini: { x: 268, y: GROUND },
  onBig: { x: 205, y: GROUND - heights.big },
  onSlim: { x: 207, y: GROUND - heights.big - heights.slim },
};
const bigCarries = new Clip({ layers: big.layers(hold(big.pose("carry"))) });

export const friends: readonly Layer[] = [
  ...shown(bigDances, FIRST, SLIM.crouches, places.big),
  ...shown(bigCarries, SLIM.crouches, END + 1, places.big, bigGives),
  ...shown(slimDances, FIRST, SLIM.crouches, places.slim),
  ...leaps(slim, SLIM, places.slim, places.onBig),
  ...shown(slimCheers, SLIM.lands, END + 1, places.onBig, together(onBig, slimGives)),
  ...shown(miniDances, FIRST, MINI.crouches, places.mini),
  ...leaps(mini, MINI, places.mini, places.onSlim),
  ...shown(miniCheers, MINI.lands, END + 1, places.onSlim, onSlim),
];
