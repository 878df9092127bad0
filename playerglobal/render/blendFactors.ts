import {
  WContext3DBlendEquation as Equation,
  WContext3DBlendFactor as Factor,
} from "../gpu/constants";
import { BlendMode } from "../swf/consts/BlendMode";

/** Source factor, destination factor and equation of the colour; then of alpha, where it differs. */
type BlendRow = readonly [
  number | null,
  number | null,
  number | null,
  number | null,
  number | null,
  number | null,
];

const { ADD, REVERSE_SUBTRACT } = Equation;
const {
  ONE,
  ZERO,
  SOURCE_ALPHA,
  DESTINATION_ALPHA,
  ONE_MINUS_SOURCE_ALPHA,
  ONE_MINUS_DESTINATION_ALPHA,
  ONE_MINUS_DESTINATION_COLOR,
} = Factor;

const same = (source: number, destination: number): BlendRow => [
  source,
  destination,
  ADD,
  null,
  null,
  null,
];

/** By blend mode. Modes without a row need a program that reads the target. */
export const BLEND_FACTORS: readonly (BlendRow | undefined)[] = Object.assign(
  new Array<BlendRow | undefined>(BlendMode.XOR + 1).fill(undefined),
  {
    [BlendMode.NORMAL_1]: same(ONE, ONE_MINUS_SOURCE_ALPHA),
    [BlendMode.SCREEN]: [ONE_MINUS_DESTINATION_COLOR, ONE, ADD, ONE, ONE_MINUS_SOURCE_ALPHA, ADD],
    [BlendMode.ADD]: same(ONE, ONE),
    [BlendMode.SUBTRACT]: [ONE, ONE, REVERSE_SUBTRACT, ONE, ONE, ADD],
    [BlendMode.ALPHA]: same(ZERO, SOURCE_ALPHA),
    [BlendMode.ERASE]: same(ZERO, ONE_MINUS_SOURCE_ALPHA),
    // Without factors the source replaces the target.
    [BlendMode.DISABLED]: [null, null, null, null, null, null],
    // The target's colours within the source's shape, which has to be the shape of the result.
    [BlendMode.INTERSECT_INTERCHANGE]: [
      ONE_MINUS_DESTINATION_ALPHA,
      SOURCE_ALPHA,
      ADD,
      ONE,
      ZERO,
      ADD,
    ],
    [BlendMode.ALPHA_RGB]: [ZERO, SOURCE_ALPHA, ADD, ONE, ONE, ADD],
    [BlendMode.ERASE_RGB]: [ZERO, ONE_MINUS_SOURCE_ALPHA, ADD, ONE, ONE, ADD],
    [BlendMode.INTERSECT]: same(DESTINATION_ALPHA, SOURCE_ALPHA),
    [BlendMode.XOR]: same(ONE_MINUS_DESTINATION_ALPHA, ONE_MINUS_SOURCE_ALPHA),
  },
);
