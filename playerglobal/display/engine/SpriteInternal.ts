/*
 * Draws a container's own graphics and then its children above them, and links a sprite to its hit
 * area. Both ends of that link are stored, and a sprite at either end counts as strictly
 * interactive.
 */
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import type { Sprite } from "../Sprite";
import { DisplayObjectContainerInternal } from "./DisplayObjectContainerInternal";
import type { DisplayObjectInternal } from "./DisplayObjectInternal";
import { drawChildren, drawGraphics } from "./draw";
import { type Hits, hitSprite } from "./hitTest";

export class SpriteInternal extends DisplayObjectContainerInternal {
  _hitArea: Sprite | null = null;
  /** The sprite that this one is the hit area of. */
  _hitAreaParent: Sprite | null = null;

  override __drawParts(ctx: WebGLContext2D, smooth: boolean): void {
    drawGraphics(this, ctx, smooth);
    drawChildren(this, ctx, smooth);
  }

  override __hitTest(
    x: number,
    y: number,
    shape: boolean,
    list: Hits,
    mouse: boolean,
    owner: DisplayObjectInternal,
  ): boolean {
    return hitSprite(this, x, y, shape, list, mouse, owner);
  }

  override __isInteractiveStrict(): boolean {
    return this.__hasHitArea();
  }

  override __hasHitArea(): boolean {
    return this._hitArea !== null || this._hitAreaParent !== null;
  }

  /** A sprite serves as hit area of one other at a time. */
  __setHitArea(area: Sprite | null): void {
    if (area === this._hitArea) return;
    // Without this the former area would go on counting as a hit area.
    if (this._hitArea !== null) this._hitArea.__internal._hitAreaParent = null;
    this._hitArea = area;
    if (area === null) return;
    // If the area still serves sprite A when B asks for it, A's call clears both A's link and the
    // area's back link. The new back link must therefore be written afterwards, or it would be
    // lost.
    area.__internal._hitAreaParent?.__internal.__setHitArea(null);
    area.__internal._hitAreaParent = this.__external as Sprite;
  }
}
