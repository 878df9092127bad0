/*
 * Records what one depth of a timeline does as runs of frames, and finds the runs that touch a
 * range of frames. Runs have to be appended in frame order. Each append also notes the run's index
 * for every frame it covers, so a lookup reads the map instead of searching the runs.
 */
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";

/**
 * Indexed by the numeric strip types below, so the order here has to follow them.
 */
const TYPE_NAMES = ["EMPTY", "SPACER", "STATIC", "MOTIONTWEEN", "SHAPETWEEN"] as const;

/** A run of frames in which a layer does one thing. */
export class LayerStrip {
  static readonly TYPE_EMPTY = 0;
  static readonly TYPE_SPACER = 1;
  static readonly TYPE_STATIC = 2;
  static readonly TYPE_MOTIONTWEEN = 3;
  static readonly TYPE_SHAPETWEEN = 4;

  type: uint;
  startFrameIndex: uint;
  endFrameIndex: uint;

  static {
    register(LayerStrip, "zovir.__native.format.swf.timeline::LayerStrip", { plain: true });
  }

  constructor(type: uint, startFrameIndex: uint = 0, endFrameIndex: uint = 0) {
    this.type = type;
    this.startFrameIndex = startFrameIndex;
    this.endFrameIndex = endFrameIndex;
  }

  toString(): string {
    const { startFrameIndex: start, endFrameIndex: end } = this;
    const frames = start === end ? `Frame: ${start}` : `Frames: ${start}-${end}`;
    return `${frames}, Type: ${TYPE_NAMES[this.type] ?? "unknown"}`;
  }
}

/** One depth of a timeline over all of its frames. */
export class Layer {
  readonly depth: uint;
  readonly frameCount: uint;
  readonly strips: LayerStrip[] = [];
  /** The strip of each frame, up to the last strip's end. */
  readonly frameStripMap: uint[] = [];

  static {
    register(Layer, "zovir.__native.format.swf.timeline::Layer", { plain: true });
  }

  constructor(depth: uint, frameCount: uint) {
    this.depth = depth;
    this.frameCount = frameCount;
  }

  /** Fills a gap before the strip. */
  appendStrip(type: uint, start: uint, end: uint): void {
    // The first flush in buildLayers, before any object is seen, carries this type and must leave
    // no strip.
    if (type === LayerStrip.TYPE_EMPTY) return;
    const last = this.strips.at(-1);
    // Ends are inclusive: after a strip 0-2, one that starts at 5 first gets a spacer 3-4. The map
    // therefore has no holes, which the lookup relies on.
    const next = last === undefined ? 0 : last.endFrameIndex + 1;
    if (next < start) this._append(new LayerStrip(LayerStrip.TYPE_SPACER, next, start - 1));
    this._append(new LayerStrip(type, start, end));
  }

  /**
   * Both ends are inclusive, and the last is cut to the mapped frames: with strips 0-2 and 3-5,
   * the region 2-9 gives both strips, and one from 6 on gives none.
   */
  getStripsForFrameRegion(first: uint, last: uint): LayerStrip[] {
    const map = this.frameStripMap;
    if (first >= map.length || last < first) return [];
    return this.strips.slice(map[first], map[Math.min(last, map.length - 1)] + 1);
  }

  toString(indent: uint = 0): string {
    const text = `Depth: ${this.depth}, Frames: ${this.frameCount}`;
    if (this.strips.length === 0) return text;
    const start = `\n${" ".repeat(indent + 4)}`;
    const lines = this.strips.map((strip, index) => `${start}[${index}] ${strip}`);
    return `${text}\n${" ".repeat(indent + 2)}Strips:${lines.join("")}`;
  }

  private _append(strip: LayerStrip): void {
    const index = this.strips.push(strip) - 1;
    for (let frame = strip.startFrameIndex; frame <= strip.endFrameIndex; frame++) {
      this.frameStripMap[frame] = index;
    }
  }
}
