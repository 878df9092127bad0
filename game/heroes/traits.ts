export const WUMBA_BIG = "wumbaBig";
export const WUMBA_SLIM = "wumbaSlim";
export const WUMBA_MINI = "wumbaMini";

export interface Traits {
  /** In kilograms: what is lighter he can push. */
  readonly maxPushMass: number;
  readonly restitution: number;
  /** From his middle to the top of his head, and to the sides of his body, in pixels. */
  readonly height: number;
  readonly half: number;
  /** His voice and his steps: a part of the sounds' names. */
  readonly sound: number;
  /** The frame of "dontknow" with which he begins when he is asked: no time to scratch his head. */
  readonly shrugsAt: number;
}

export const TRAITS: Readonly<Record<string, Traits>> = {
  [WUMBA_BIG]: {
    maxPushMass: Number.POSITIVE_INFINITY,
    restitution: 0,
    height: 44,
    half: 18,
    sound: 2,
    shrugsAt: 36,
  },
  [WUMBA_SLIM]: { maxPushMass: 300, restitution: 0.2, height: 64, half: 11, sound: 1, shrugsAt: 8 },
  [WUMBA_MINI]: {
    maxPushMass: 100,
    restitution: 0.4,
    height: 20,
    half: 14,
    sound: 3,
    shrugsAt: 31,
  },
};

/** What the hints at the pointer say. */
export const mouseTips: Readonly<Record<string, string>> = {
  up: "jump",
  right: "jump right",
  left: "jump left",
  ladder: "climb",
  go: "go",
};

interface JointAction {
  /** The picture for it is over his head. */
  readonly ico: string;
  /** Shows all of them; the others are hidden meanwhile. */
  readonly main: string;
  readonly uses: readonly string[];
}

/** What they can do together, once a level's node `unlocks` it. Also the names of the states. */
export const WUMBAS_ACTIVITIES: Readonly<Record<string, JointAction>> = {
  throw_mini: { ico: WUMBA_MINI, main: WUMBA_SLIM, uses: [WUMBA_SLIM, WUMBA_MINI] },
  pyramid: { ico: WUMBA_BIG, main: WUMBA_BIG, uses: [WUMBA_BIG, WUMBA_SLIM, WUMBA_MINI] },
  hang: { ico: WUMBA_SLIM, main: WUMBA_SLIM, uses: [WUMBA_SLIM, WUMBA_BIG, WUMBA_MINI] },
};

export const isTogether = (state: string | null): state is string =>
  state !== null && state in WUMBAS_ACTIVITIES;

/** Sounds of joint actions, by the number of the friend who has the picture for it: his `sound`. */
const TOGETHER: Readonly<Record<string, readonly string[]>> = {
  action: ["", "wumb_pyramid_down", "wumb_pyramid", "wumb_couple"],
  end_action: ["", "wumb_pyramid", "wumb_pyramid_down", "wumb_throw"],
};

/** Of a friend who is pressed ("select"), of what they do together ("action"), and of its end ("end_action"). */
export const getSound = (sound: number, kind: string): string | null =>
  kind === "select" ? `wumb_press${sound}` : (TOGETHER[kind]?.[sound] ?? null);
