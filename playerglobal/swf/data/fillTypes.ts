/*
 * Looks up the code of a fill in two tables, one for its kind and one for a readable name. They
 * treat an unlisted code differently: `fillKindOf` throws, while `fillNameOf` returns "unknown".
 */
import { Error } from "../../kernel/errors/Error";

export const SOLID = 0x00;
export const LINEAR_GRADIENT = 0x10;
export const RADIAL_GRADIENT = 0x12;
export const FOCAL_GRADIENT = 0x13;
export const REPEATING_BITMAP = 0x40;
export const CLIPPED_BITMAP = 0x41;
export const ROUGH_REPEATING_BITMAP = 0x42;
export const ROUGH_CLIPPED_BITMAP = 0x43;

type FillKind = "solid" | "gradient" | "bitmap";

/**
 * Several codes share a kind: 0x12 and 0x13 are both "gradient". A new code has to go into this
 * table and into `names` as well, since neither is derived from the other.
 */
const kinds = new Map<number, FillKind>([
  [SOLID, "solid"],
  [LINEAR_GRADIENT, "gradient"],
  [RADIAL_GRADIENT, "gradient"],
  [FOCAL_GRADIENT, "gradient"],
  [REPEATING_BITMAP, "bitmap"],
  [CLIPPED_BITMAP, "bitmap"],
  [ROUGH_REPEATING_BITMAP, "bitmap"],
  [ROUGH_CLIPPED_BITMAP, "bitmap"],
]);

const names = new Map([
  [SOLID, "solid"],
  [LINEAR_GRADIENT, "linear gradient"],
  [RADIAL_GRADIENT, "radial gradient"],
  [FOCAL_GRADIENT, "focal radial gradient"],
  [REPEATING_BITMAP, "repeating bitmap"],
  [CLIPPED_BITMAP, "clipped bitmap"],
  [ROUGH_REPEATING_BITMAP, "non-smoothed repeating bitmap"],
  [ROUGH_CLIPPED_BITMAP, "non-smoothed clipped bitmap"],
]);

/** Which fields a fill has; throws for a code that the format does not know. */
export function fillKindOf(type: number): FillKind {
  const kind = kinds.get(type);
  if (kind === undefined) throw new Error(`Unknown fill style type: 0x${type.toString(16)}`);
  return kind;
}

export function fillNameOf(type: number): string {
  return names.get(type) ?? "unknown";
}
