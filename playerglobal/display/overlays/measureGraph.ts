import { WTextureBase } from "../../gpu/textures/WTextureBase";
import { DisplayObject } from "../DisplayObject";
import { DisplayObjectContainer } from "../DisplayObjectContainer";

const MOST_OBJECTS = 1_000_000;
/** Steps away from the last display object. */
const DEEPEST = 20;

export interface GraphSize {
  cnt: number;
  ram: number;
  vram: number;
  textures: number;
}

/** Counts the objects that can be reached from one, and the bytes in their buffers and textures. */
export function measureGraph(start: unknown): GraphSize {
  const size: GraphSize = { cnt: 0, ram: 0, vram: 0, textures: 0 };
  const visited = new Set<object>();
  // Display lists are longer than any stack of calls.
  const waiting: [value: unknown, depth: number][] = [[start, 0]];
  while (waiting.length > 0 && size.cnt <= MOST_OBJECTS) {
    const [value, depth] = waiting.pop()!;
    if (typeof value !== "object" || value === null || visited.has(value)) continue;
    const isDisplayed = value instanceof DisplayObject;
    if (!isDisplayed && depth > DEEPEST) continue;
    visited.add(value);
    size.cnt++;
    if (value instanceof ArrayBuffer) size.ram += value.byteLength;
    else if (value instanceof WTextureBase) {
      size.vram += 4 * value.__width * value.__height;
      size.textures++;
    } else {
      for (const part of partsOf(value)) waiting.push([part, isDisplayed ? depth : depth + 1]);
    }
  }
  return size;
}

function partsOf(object: object): Iterable<unknown> {
  // The single numbers are no objects.
  if (ArrayBuffer.isView(object)) return [object.buffer];
  if (object instanceof Map || object instanceof Set) return object.values();
  const parts: unknown[] = [];
  if (object instanceof DisplayObjectContainer) {
    for (let i = 0; i < object.numChildren; i++) parts.push(object.getChildAt(i));
  }
  for (const key in object) {
    if (!isLocked(object, key)) parts.push((object as Record<string, unknown>)[key]);
  }
  return parts;
}

/** Requests have their answer in one form, and throw when they are asked for another. */
function isLocked(object: object, key: string): boolean {
  if (!(object instanceof XMLHttpRequest)) return false;
  const { responseType } = object;
  if (key === "responseText") return responseType !== "" && responseType !== "text";
  return key === "responseXML" && responseType !== "" && responseType !== "document";
}
