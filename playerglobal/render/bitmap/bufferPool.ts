import { contextHook } from "../contextHook";
import { frameClock } from "../frameClock";
import type { SystemBitmapData } from "./SystemBitmapData";
import { textureSide } from "./textureSide";

/** Seconds after which a buffer that nobody took is disposed of. */
const UNUSED_TIME = 2;

/**
 * By the kind and the sides of their textures: a buffer serves all sizes that round up to the same.
 */
const pools = new Map<number, SystemBitmapData[]>();

/** Above any side. */
const SIDES = 0x10000;

function keyOf(type: number, width: number, height: number): number {
  return (type * SIDES + textureSide(width)) * SIDES + textureSide(height);
}

/** The one that was given back last, of the current stage: no other can draw its texture. */
export function takeBuffer(type: number, width: number, height: number): SystemBitmapData | null {
  const pool = pools.get(keyOf(type, width, height));
  const ctx = contextHook.current?.getCtx(frameClock.stage) ?? null;
  if (!pool) return null;
  for (let at = pool.length - 1; at >= 0; at--) {
    const buffer = pool[at];
    if (buffer._ctx !== ctx) continue;
    const last = pool.pop()!;
    if (last !== buffer) pool[at] = last;
    return buffer;
  }
  return null;
}

export function keepBuffer(buffer: SystemBitmapData): void {
  const key = keyOf(buffer._type, buffer._width, buffer._height);
  const pool = pools.get(key);
  if (!pool) pools.set(key, [buffer]);
  else if (!pool.includes(buffer)) pool.push(buffer);
}

/** Those with textures of one size lie together. */
export const pooledBuffers = (): SystemBitmapData[][] => [...pools.values()];

export function disposeIdleBuffers(): void {
  const oldest = frameClock.frame - UNUSED_TIME * frameClock.frameRate;
  for (const pool of pools.values()) {
    for (let at = 0; at < pool.length; at++) {
      const buffer = pool[at];
      if (!buffer._textureRequested || buffer._requestedInFrame >= oldest) continue;
      const last = pool.pop()!;
      // The one that takes its place is looked at next.
      if (last !== buffer) pool[at--] = last;
      buffer.__dispose();
    }
  }
}
