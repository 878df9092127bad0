import { ObjectPool } from "../../kernel/ObjectPool";
import { register } from "../../kernel/register";
import { frameClock } from "../frameClock";
import { DynamicAtlas } from "./DynamicAtlas";
import { DynamicAtlasEntry } from "./DynamicAtlasEntry";
import { DynamicAtlasNode } from "./DynamicAtlasNode";

/** A place that was moved, with its former corner. */
export interface Move {
  readonly entry: DynamicAtlasEntry;
  readonly fromX: number;
  readonly fromY: number;
  readonly width: number;
  readonly height: number;
}

interface Size {
  width: number;
  height: number;
}

const nodePool = new ObjectPool<DynamicAtlasNode>(
  () => new DynamicAtlasNode(),
  (node) => node.clear(),
);
const entryPool = new ObjectPool<DynamicAtlasEntry>(
  () => new DynamicAtlasEntry(),
  (entry) => entry.clear(),
);
const sizePool = new ObjectPool<Size>(() => ({ width: 0, height: 0 }));

/**
 * A page that is cut to measure: a binary tree of rectangles, whose free leaves are cut in two until
 * one has the size asked for. Places that were not used for a while are taken back when a search
 * fails.
 */
export class DynamicAtlasFloatScheme extends DynamicAtlas {
  /** Seconds for which an unused place is kept, and the least time between two clean-ups. */
  static _keepTime = 3;

  /** Percentages of the page that the last clean-up found in use and free. */
  _usedArea = 0;
  _freeArea = 100;
  /** No free leaf has a larger shorter side, which spares most hopeless searches. */
  _maxFreeSquare: number;

  private _rootNode: DynamicAtlasNode;
  /** Work list of the walks through the tree. */
  private readonly _nodes: DynamicAtlasNode[] = [];
  /** Sizes that found no place. */
  private readonly _rejectionList: Size[] = [];
  private _cleanupFrame = Number.NEGATIVE_INFINITY;

  static {
    const name = "zovir.__native.atlas.float_scheme::DynamicAtlasFloatScheme";
    register(DynamicAtlasFloatScheme, name, { plain: true });
  }

  constructor(index: number, side: number, maxFragment: number) {
    super(index, side, maxFragment);
    this._maxFreeSquare = side;
    this._rootNode = nodePool.get().init(null, 0, 0, side, side);
  }

  /**
   * Adds so much on the right, or at the bottom. Places stay where they are; the pixels are the
   * caller's to copy.
   */
  grow(columns: number, rows: number): void {
    const [width, height] = [this._wh, this._height];
    const root = nodePool.get().init(null, 0, 0, width + columns, height + rows);
    const added = nodePool.get();
    if (columns > 0) added.init(root, width, 0, columns, height);
    else added.init(root, 0, height, width, rows);
    root.childLeft = this._rootNode;
    root.childRight = added;
    this._rootNode.parent = root;
    this._rootNode = root;
    this._maxFreeSquare = Math.max(this._maxFreeSquare, Math.min(added.width, added.height));
    this._resize(root.width, root.height);
  }

  /** Takes back the places that were not used since that frame. Answers how many pixels are in use. */
  takeBack(since = frameClock.frame - this._keptFrames() + 1): number {
    this._cleanup(since);
    this._join();
    return (this._usedArea / 100) * this._wh * this._height;
  }

  private _resize(width: number, height: number): void {
    this._wh = width;
    this._height = height;
    this._clearRejectionList();
    this.initBitmapData();
  }

  /**
   * Places everything anew on a page of that size. Answers what was moved, whose pixels are the caller's to copy, or
   * null when the page stays as it is, since not everything would find room.
   */
  pack(width: number, height: number): Move[] | null {
    const moves: Move[] = [];
    for (let i = this._listNodes() - 1; i >= 0; i--) {
      const { data: entry, posX: fromX, posY: fromY, width, height } = this._nodes[i];
      if (entry !== null) moves.push({ entry, fromX, fromY, width, height });
    }
    // Large ones first: the small ones find room between them.
    moves.sort((a, b) => Math.max(b.width, b.height) - Math.max(a.width, a.height));
    const former = this._rootNode;
    this._rootNode = nodePool.get().init(null, 0, 0, width, height);
    const places = moves.map((move) => this._find(move.width, move.height, move.entry));
    if (places.includes(null)) {
      this._rootNode = former;
      return null;
    }
    moves.forEach(({ entry }, i) => {
      entry._node = places[i];
      entry._posX = places[i]!.posX;
      entry._posY = places[i]!.posY;
    });
    this._join();
    this._resize(width, height);
    return moves;
  }

  selectPos(
    width: number,
    height: number,
    owner: unknown,
    previous: DynamicAtlasEntry | null,
  ): DynamicAtlasEntry | null {
    if (Math.max(width, height) > this._maxFragmentWH) return null;
    const entry =
      this._reuse(width, height, owner, previous) ??
      this._insertUnlessRejected(width, height) ??
      this._insertAfterCleanup(width, height);
    if (entry !== null) this.assignPos(owner, entry);
    return entry;
  }

  private _reuse(
    width: number,
    height: number,
    owner: unknown,
    previous: DynamicAtlasEntry | null,
  ): DynamicAtlasEntry | null {
    if (previous === null || !this._holds(owner, previous)) return null;
    const node = previous._node!;
    if (node.width >= width && node.height >= height) return previous;
    this.freePos(owner, previous);
    return null;
  }

  private _insertUnlessRejected(width: number, height: number): DynamicAtlasEntry | null {
    return this._checkRejection(width, height) ? null : this._insertOrReject(width, height);
  }

  private _insertAfterCleanup(width: number, height: number): DynamicAtlasEntry | null {
    const frame = frameClock.frame;
    if (this._cleanupFrame + this._keptFrames() >= frame) return null;
    this._cleanupFrame = frame;
    this.takeBack();
    return this._insertOrReject(width, height);
  }

  private _keptFrames(): number {
    return DynamicAtlasFloatScheme._keepTime * frameClock.frameRate;
  }

  freePos(owner: unknown, entry: DynamicAtlasEntry): void {
    const node = entry._node;
    if (!this._holds(owner, entry) || node?.data !== entry) return;
    this._empty(node, entry);
    // The place may suit what was rejected before.
    this._maxFreeSquare = Math.max(this._maxFreeSquare, Math.min(node.width, node.height));
    this._clearRejectionList();
  }

  private _empty(node: DynamicAtlasNode, entry: DynamicAtlasEntry): void {
    node.data = null;
    entryPool.release(entry);
  }

  private _insertOrReject(width: number, height: number): DynamicAtlasEntry | null {
    const entry = this._insert(width, height);
    if (entry === null) this._addRejection(width, height);
    return entry;
  }

  private _insert(width: number, height: number): DynamicAtlasEntry | null {
    const entry = entryPool.get();
    const node = this._find(width, height, entry);
    if (node === null) {
      entryPool.release(entry);
      return null;
    }
    entry.init(this._index, this._id, -1, -1, node, node.posX, node.posY);
    entry._dirty = true;
    return entry;
  }

  /** Cuts a leaf of that size and gives it to the entry. */
  private _find(width: number, height: number, entry: DynamicAtlasEntry): DynamicAtlasNode | null {
    const stack = this._nodes;
    let size = 0;
    stack[size++] = this._rootNode;
    while (size > 0) {
      const node = stack[--size];
      if (node.data !== null || node.width < width || node.height < height) continue;
      if (node.childLeft !== null) {
        stack[size++] = node.childRight!;
      } else {
        if (node.width === width && node.height === height) {
          node.data = entry;
          return node;
        }
        cut(node, width, height);
      }
      stack[size++] = node.childLeft!;
    }
    return null;
  }

  private _cleanup(since: number): void {
    const count = this._listNodes();
    let used = 0;
    let free = 0;
    let freed = 0;
    for (let i = 0; i < count; i++) {
      const node = this._nodes[i];
      if (node.childLeft !== null) continue;
      const area = node.width * node.height;
      const entry = node.data;
      if (entry === null) {
        free += area;
      } else if (entry._undel || (entry._used && entry._frame >= since)) {
        used += area;
      } else {
        freed += area;
        this._empty(node, entry);
      }
    }
    const percent = 100 / (this._wh * this._height);
    this._usedArea = used * percent;
    this._freeArea = free * percent;
    if (freed > 0) this._clearRejectionList();
  }

  /** Joins free leaves that were cut from one, and measures what is free. */
  private _join(): void {
    this._maxFreeSquare = 0;
    // Backwards, so that children come before their parents and joined leaves can join again.
    for (let i = this._listNodes() - 1; i >= 0; i--) {
      const node = this._nodes[i];
      if (node.childLeft?.isFree && node.childRight?.isFree) {
        nodePool.release(node.childLeft);
        nodePool.release(node.childRight);
        node.childLeft = null;
        node.childRight = null;
      }
      if (node.isFree) {
        this._maxFreeSquare = Math.max(this._maxFreeSquare, Math.min(node.width, node.height));
      }
    }
  }

  /** Lists all nodes, parents before their children; answers how many. */
  private _listNodes(): number {
    const nodes = this._nodes;
    let count = 0;
    nodes[count++] = this._rootNode;
    for (let i = 0; i < count; i++) {
      const { childLeft, childRight } = nodes[i];
      if (childLeft === null || childRight === null) continue;
      nodes[count++] = childLeft;
      nodes[count++] = childRight;
    }
    return count;
  }

  private _addRejection(width: number, height: number): void {
    const list = this._rejectionList;
    for (const size of list) if (size.width === width && size.height === height) return;
    const size = sizePool.get();
    size.width = width;
    size.height = height;
    list.push(size);
  }

  /** What is at least as large as a size that failed would fail as well. */
  private _checkRejection(width: number, height: number): boolean {
    if (Math.min(width, height) > this._maxFreeSquare) return true;
    for (const size of this._rejectionList) {
      if (size.width <= width && size.height <= height) return true;
    }
    return false;
  }

  private _clearRejectionList(): void {
    for (const size of this._rejectionList) sizePool.release(size);
    this._rejectionList.length = 0;
  }
}

/**
 * Cuts a free leaf in two along the direction in which more is to spare; the left part then has the
 * width or the height asked for.
 */
function cut(node: DynamicAtlasNode, width: number, height: number): void {
  const { posX: x, posY: y } = node;
  const spareWidth = node.width - width;
  const spareHeight = node.height - height;
  const [left, right] = [nodePool.get(), nodePool.get()];
  if (spareWidth > spareHeight) {
    left.init(node, x, y, width, node.height);
    right.init(node, x + width, y, spareWidth, node.height);
  } else {
    left.init(node, x, y, node.width, height);
    right.init(node, x, y + height, node.width, spareHeight);
  }
  node.childLeft = left;
  node.childRight = right;
}
