const HALF_TURN = 180;

/** The direction in degrees from 0 to 360: 0 to the right, 90 down. */
export function directionOf(x: number, y: number): number {
  const degrees = (Math.atan2(y, x) * HALF_TURN) / Math.PI;
  return degrees < 0 ? degrees + 2 * HALF_TURN : degrees;
}

/** The same direction as a turn to either side, from -180 to 180. */
export function shortestTurn(degrees: number): number {
  const turn = degrees % (2 * HALF_TURN);
  if (turn > HALF_TURN) return turn - 2 * HALF_TURN;
  return turn < -HALF_TURN ? turn + 2 * HALF_TURN : turn;
}
