/*
 * Turns the templates inside an element's clip into outlines for the engine. Positions take the
 * signed scale, so a mirrored element has its shapes on the other side, while sizes take the
 * absolute one. The class name, or the caller, picks circle or box; anything else counts as a
 * polygon if it has a child `p1`.
 */
import type { DisplayObject, DisplayObjectContainer } from "zovir/display";
import { DisplayObjectContainer as Container } from "zovir/display";
import { getQualifiedClassName } from "zovir/utils";
import type { ShapeDef } from "./engine/World";
import { SCALE } from "./GameSettings";

export type Outline = Pick<ShapeDef, "circle" | "box" | "polygon">;
export type TemplateKind = "physCircle" | "physRect";

/**
 * The outline that a template in an element's clip stands for, in metres around the element's origin;
 * null for whatever else lies in the clip.
 */
export function readTemplate(
  template: DisplayObject,
  scaleX: number,
  scaleY: number,
  forced: TemplateKind | null = null,
): Outline | null {
  const kind = forced ?? getQualifiedClassName(template);
  const x = (template.x * scaleX) / SCALE;
  const y = (template.y * scaleY) / SCALE;
  const [sizeX, sizeY] = [Math.abs(scaleX), Math.abs(scaleY)];
  if (kind === "physCircle") {
    return { circle: { x, y, radius: (template.width * sizeX) / 2 / SCALE } };
  }
  if (kind === "physRect") {
    // The width of a turned clip is that of its bounding box, so both sides are measured upright
    // and the rotation is put back afterwards.
    const turned = template.rotation;
    template.rotation = 0;
    const halfWidth = (template.width * sizeX) / 2 / SCALE;
    const halfHeight = (template.height * sizeY) / 2 / SCALE;
    template.rotation = turned;
    const angle = (mirrored(turned, scaleX < 0, scaleY < 0) * Math.PI) / 180;
    return { box: { x, y, halfWidth, halfHeight, angle } };
  }
  if (!(template instanceof Container) || !template.getChildByName("p1")) return null;
  return { polygon: readCorners(template, sizeX, sizeY, x, y) };
}

/**
 * A box looks the same after half a turn, so mirroring in both axes changes nothing, and 30
 * degrees become -30 or 150, which give the same outline.
 */
function mirrored(degrees: number, inX: boolean, inY: boolean): number {
  if (inX === inY) return degrees;
  return inX ? -degrees : 180 - degrees;
}

/** Corners keep their order, and so their places, when the element is mirrored. */
function readCorners(
  template: DisplayObjectContainer,
  sizeX: number,
  sizeY: number,
  x: number,
  y: number,
): { x: number; y: number }[] {
  const corners = [];
  // Counting ends at the first missing name: `p1`, `p2` and `p4` give two corners.
  for (let i = 1; ; i++) {
    const corner = template.getChildByName(`p${i}`);
    if (!corner) return corners;
    corners.push({
      x: x + (corner.x * template.scaleX * sizeX) / SCALE,
      y: y + (corner.y * template.scaleY * sizeY) / SCALE,
    });
  }
}
