export const WUMBA_BIG = "wumbaBig";
export const WUMBA_SLIM = "wumbaSlim";
export const WUMBA_MINI = "wumbaMini";

export interface Traits {
  /** In kilograms: what is lighter he can push. */
  readonly maxPushMass: number;
  readonly restitution: number;
  /** From his middle to the top of his head, in pixels. */
  readonly height: number;
  /** His voice and his steps: a part of the sounds' names. */
  readonly sound: number;
  /** The frame of "dontknow" with which he begins when he is asked: no time to scratch his head. */
  readonly shrugsAt: number;
  /** What he and the others can do together, as the picture over his head says. */
  readonly actions: readonly string[];
}

export const TRAITS: Readonly<Record<string, Traits>> = {
  [WUMBA_BIG]: {
    maxPushMass: Number.POSITIVE_INFINITY,
    restitution: 0,
    height: 44,
    sound: 2,
    shrugsAt: 36,
    actions: ["pyramid"],
  },
  [WUMBA_SLIM]: {
    maxPushMass: 300,
    restitution: 0.2,
    height: 64,
    sound: 1,
    shrugsAt: 8,
    actions: ["hang"],
  },
  [WUMBA_MINI]: {
    maxPushMass: 100,
    restitution: 0.4,
    height: 20,
    sound: 3,
    shrugsAt: 31,
    actions: ["throw_mini"],
  },
};
