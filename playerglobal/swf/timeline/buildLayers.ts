import type { uint } from "../../kernel/numbers";
import type { Frame } from "./Frame";
import type { FrameObject } from "./FrameObject";
import { Layer, LayerStrip } from "./Layer";

/** Tells of each depth in which frames it is empty, still, or moving. */
export function buildLayers(
  frames: readonly Frame[],
  isMorph: (characterId: uint) => boolean,
): Layer[] {
  const objectsOf = new Map<uint, [frame: uint, object: FrameObject][]>();
  for (const [number, frame] of frames.entries()) {
    for (const object of frame.getObjectsSortedByDepth()) {
      const list = objectsOf.get(object.depth);
      if (list) list.push([number, object]);
      else objectsOf.set(object.depth, [[number, object]]);
    }
  }
  const depths = [...objectsOf.keys()].sort((a, b) => a - b);
  return depths.map((depth, index) => {
    const layer = new Layer(depth, frames.length);
    const objects = objectsOf.get(depth)!;
    appendStrips(layer, objects, isMorph);
    for (const [, object] of objects) object.layer = index;
    return layer;
  });
}

function appendStrips(
  layer: Layer,
  objects: readonly (readonly [frame: uint, object: FrameObject])[],
  isMorph: (characterId: uint) => boolean,
): void {
  const { TYPE_EMPTY, TYPE_STATIC, TYPE_MOTIONTWEEN, TYPE_SHAPETWEEN } = LayerStrip;
  let type: uint = TYPE_EMPTY;
  let start = 0;
  let end = 0;
  for (const [frame, object] of objects) {
    if (object.k === 1) {
      layer.appendStrip(type, start, end);
      start = frame;
      type = isMorph(object.characterId) ? TYPE_SHAPETWEEN : TYPE_STATIC;
    } else if (type === TYPE_STATIC && object.m >= 0) {
      type = TYPE_MOTIONTWEEN;
    }
    end = frame;
  }
  layer.appendStrip(type, start, end);
}
