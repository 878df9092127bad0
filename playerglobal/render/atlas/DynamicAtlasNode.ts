import type { DynamicAtlasEntry } from "./DynamicAtlasEntry";

/** A rectangle of a page: cut in two, or a leaf, which is free or holds an entry. */
export class DynamicAtlasNode {
  parent: DynamicAtlasNode | null = null;
  childLeft: DynamicAtlasNode | null = null;
  childRight: DynamicAtlasNode | null = null;
  posX = 0;
  posY = 0;
  width = 0;
  height = 0;
  data: DynamicAtlasEntry | null = null;

  init(parent: DynamicAtlasNode | null, x: number, y: number, width: number, height: number): this {
    this.clear();
    this.parent = parent;
    this.posX = x;
    this.posY = y;
    this.width = width;
    this.height = height;
    return this;
  }

  clear(): void {
    this.parent = null;
    this.childLeft = null;
    this.childRight = null;
    this.data = null;
  }

  get isFree(): boolean {
    return this.childLeft === null && this.data === null;
  }
}
