/*
 * Prints how much memory canvases, caches, textures and the asm heap take, computed from sizes and
 * counters that the runtime keeps. Each section method prints its own lines and returns its bytes,
 * so the order of calls is the order of the report, and print only has to add up the results.
 * Apart from that, a walk over what the stage can reach gives a second figure to compare with.
 */
import { WTextureBase } from "../../gpu/textures/WTextureBase";
import { trace } from "../../kernel/log";
import { ASM } from "../../kernel/native/ASM";
import { register } from "../../kernel/register";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import { pooledCanvases } from "../../render/bitmap/bitmapCanvases";
import { pooledBuffers } from "../../render/bitmap/bufferPool";
import type { WebGLContext2D } from "../../render/WebGLContext2D";
import { currentStage } from "../currentStage";
import { cachedObjects } from "../engine/cachedObjects";
import type { DisplayObjectInternal } from "../engine/DisplayObjectInternal";
import { measureGraph } from "./measureGraph";

/** Bytes on the GPU and in main memory. */
interface Memory {
  vram: number;
  ram: number;
}

interface Category extends Memory {
  readonly name: string;
  cnt: number;
}

const inMB = (bytes: number): string => (bytes / 1048576).toFixed(3);
/**
 * Four bytes for a pixel: 256 x 128 gives 131072 bytes, which inMB turns into 0.125.
 */
const imageBytes = (width: number, height: number): number => 4 * width * height;
const onGPU = (vram: number): Memory => ({ vram, ram: 0 });

/**
 * Needs a current stage and throws without one, so print fails in its first section, after the
 * heading has been written.
 */
const drawingContext = (): WebGLContext2D => currentStage.current!._picture.ctx;

/** An object counts for the first reason that it has for a cache. */
const REASONS: readonly (readonly [
  name: string,
  holds: (object: DisplayObjectInternal) => boolean,
])[] = [
  ["filters cache", ({ __filtersPure }) => (__filtersPure?.length ?? 0) > 0],
  ["blendMode cache", ({ _blendMode }) => _blendMode > 1],
  [
    "maskedObject cache",
    ({ __maskedObject, _cacheAsBitmap }) =>
      _cacheAsBitmap && __maskedObject?.__internal._cacheAsBitmap === true,
  ],
  ["scrollRect cache", ({ _scrollRect }) => _scrollRect !== null],
  ["masks cache", ({ __mask }) => __mask !== null],
  ["graphics cache", ({ _graphics }) => _graphics !== null],
];

/** Tells how much memory the runtime holds, by its own books: the browser does not say. */
export class MemoryManager {
  static {
    register(MemoryManager, "zovir.__native.utils::MemoryManager", { plain: true });
  }

  static print(detailed = false): void {
    trace("Memory statistics:");
    const counted = [
      MemoryManager._render_stats(detailed),
      MemoryManager._canvas_stats(detailed),
      MemoryManager._cachedObjects_stats(detailed),
    ];
    // The other lines have their shares of it.
    MemoryManager._textures_stats(detailed);
    // Pushed apart from the first three so that the textures line keeps its place between caches
    // and asm.
    counted.push(
      MemoryManager._asm_stats(detailed),
      MemoryManager._texture_cache(),
      MemoryManager._systemBitmapData_cache(detailed),
    );
    const [vram, ram] = (["vram", "ram"] as const).map((kind) =>
      counted.reduce((sum, section) => sum + section[kind], 0),
    );
    trace(`Total: VRAM: ${inMB(vram)} MB, RAM: ${inMB(ram)} MB`);
  }

  static _render_stats(detailed: boolean): Memory {
    const ctx = drawingContext();
    const { width, height } = ctx.__canvas;
    const buffer = ctx.__backBufferBitmapData;
    // Without a back buffer both sides are 0: it is printed as 0x0 and adds nothing.
    const [bufferWidth, bufferHeight] = [buffer?._systemWidth ?? 0, buffer?._systemHeight ?? 0];
    const side = ctx.__render2D.__atlasWH;
    const parts = [
      imageBytes(width, height),
      imageBytes(bufferWidth, bufferHeight),
      imageBytes(side, side),
    ];
    const vram = parts[0] + parts[1] + parts[2];
    if (detailed) {
      const [canvasMB, bufferMB, atlasMB] = parts.map(inMB);
      const use = "(for blending with custom shaders)";
      trace("\trender: ");
      trace(`\t\tscreen canvas: ${width}x${height} VRAM: ${canvasMB} MB`);
      trace(`\t\tback buffer: ${bufferWidth}x${bufferHeight} VRAM: ${bufferMB} MB ${use}`);
      trace(`\t\tbatch atlas: ${side}x${side} VRAM: ${atlasMB} MB`);
      trace(`\t\ttotal: VRAM: ${inMB(vram)} MB`);
    } else trace(`\trender: VRAM: ${inMB(vram)} MB`);
    return onGPU(vram);
  }

  static _canvas_stats(detailed: boolean): Memory {
    const pools = pooledCanvases().map((pool) => pool.map(({ canvas }) => canvas));
    return reportPools("canvases", pools, detailed);
  }

  static _systemBitmapData_cache(detailed: boolean): Memory {
    // reportPools reads width and height, so the sides of the textures are handed over under those
    // names.
    const pools = pooledBuffers().map((pool) =>
      pool.map(({ _textureWidth, _textureHeight }) => ({
        width: _textureWidth,
        height: _textureHeight,
      })),
    );
    return reportPools("system bitmap datas", pools, detailed);
  }

  /**
   * Puts a cached object into one category and adds the bytes of its bitmaps there. cnt counts
   * objects, while the bytes count distinct bitmaps: two objects that share one of 64 x 64 give a
   * cnt of 2, but its 16384 bytes once.
   */
  static _cachedObjects_stats(detailed: boolean): Memory {
    const categories = REASONS.map(([name]): Category => ({ name, vram: 0, ram: 0, cnt: 0 }));
    // Equal drawings share one.
    const counted = new Set<BitmapData | null>([null]);
    for (const { __internal: object } of cachedObjects.items) {
      const reason = REASONS.findIndex(([, holds]) => holds(object));
      // An object with none of the reasons is in no category and not in the total, though the
      // number in the detailed heading includes it.
      if (reason < 0) continue;
      categories[reason].cnt++;
      // The entry for graphics has to stay the last of REASONS: this position selects the parts of
      // the drawing instead of the object's own _cache.
      const isDrawing = reason === REASONS.length - 1;
      const bitmaps = isDrawing ? drawingCaches(object) : [object._cache];
      for (const bitmap of bitmaps) {
        // The set starts with null in it, so an object that has no bitmap still counts in cnt but
        // adds no bytes. A shared bitmap goes to the category that meets it first.
        if (counted.has(bitmap)) continue;
        counted.add(bitmap);
        MemoryManager._bitmapdata_stats(bitmap!, categories[reason]);
      }
    }
    const total: Category = { name: "total", vram: 0, ram: 0, cnt: 0 };
    for (const { vram, ram, cnt } of categories) {
      total.vram += vram;
      total.ram += ram;
      total.cnt += cnt;
    }
    const sizes = ({ vram, ram }: Memory): string => `VRAM: ${inMB(vram)} MB, RAM: ${inMB(ram)} MB`;
    if (detailed) {
      trace(`\tcaches: ${cachedObjects.size}`);
      for (const category of [...categories, total]) {
        trace(`\t\t${category.name}: ${sizes(category)} (cnt: ${category.cnt})`);
      }
    } else trace(`\tcaches: ${sizes(total)}`);
    return total;
  }

  /**
   * Adds to the memory it is given, so that a category can collect many bitmaps. The length of
   * _pixels is taken as bytes; without _pixels the bitmap adds nothing to ram.
   */
  static _bitmapdata_stats(bitmap: BitmapData, memory: Memory): void {
    memory.vram += imageBytes(bitmap.__usedWidth, bitmap.__usedHeight);
    memory.ram += bitmap._pixels?.length ?? 0;
  }

  /**
   * print ignores the result, as adding it would count the same memory twice. __vramUsedMax
   * appears only in the short form.
   */
  static _textures_stats(detailed: boolean): Memory {
    const { __vramUsed, __vramUsedMax } = WTextureBase;
    const most = detailed ? "" : `, maxVRAM: ${inMB(__vramUsedMax)} MB`;
    trace(`\ttextures: VRAM: ${inMB(__vramUsed)} MB${most} (with garbage collected)`);
    return onGPU(__vramUsed);
  }

  static _asm_stats(detailed: boolean): Memory {
    // The whole heap goes into the total; the usage is printed as a detail and not added.
    const ram = ASM.heapSize();
    if (detailed) {
      trace("\tasm: ");
      trace(`\t\theap size: RAM: ${inMB(ram)} MB`);
      trace(`\t\theap usage size: RAM: ${inMB(ASM.heapUsageSize())} MB`);
    } else trace(`\tasm: RAM: ${inMB(ram)} MB`);
    return { vram: 0, ram };
  }

  /**
   * Prints the same single line in both forms of the report, so it takes no flag.
   */
  static _texture_cache(): Memory {
    const vram = drawingContext().context().__textureCache.vramUsed();
    trace(`\ttextureCache: VRAM: ${inMB(vram)} MB`);
    return onGPU(vram);
  }

  /** Counts whatever can be reached from the stage: slow, but it needs no books. */
  static _global_stats(): void {
    const { cnt, ram, vram, textures } = measureGraph(currentStage.current);
    // Inside this method the name means this text and hides the helper that builds a Memory.
    const onGPU = `VRAM: ${inMB(vram)} MB (cnt: ${textures})`;
    trace(`Zovir info: ${onGPU}, RAM: ${inMB(ram)} MB (cnt: ${cnt})`);
  }
}

/**
 * Falls back to _suitableCache only when _cache is null or undefined. With neither, the list is
 * empty; a part may give null, which the caller skips.
 */
function drawingCaches({ _graphics }: DisplayObjectInternal): (BitmapData | null)[] {
  const cache = _graphics?._cache ?? _graphics?._suitableCache;
  return Array.from({ length: cache?.getSize() ?? 0 }, (_, i) => cache!.getPartAt(i).getCache());
}

interface Image {
  readonly width: number;
  readonly height: number;
}

/** The images of a pool have one size. */
function reportPools(
  name: string,
  pools: readonly (readonly Image[])[],
  detailed: boolean,
): Memory {
  // Adds up image by image, whereas the line of a pool below takes the size of its first image for
  // all.
  const vram = pools.flat().reduce((sum, { width, height }) => sum + imageBytes(width, height), 0);
  if (detailed) {
    trace(`\t${name}:`);
    for (const [first, ...others] of pools) {
      // An empty pool has no first image and gets no line. Three images of 256 x 256 are printed
      // as "256x256: 3".
      if (first) trace("\t\t", `${first.width}x${first.height}: ${1 + others.length}`);
    }
    trace(`\t\ttotal: VRAM: ${inMB(vram)} MB`);
  } else trace(`\t${name}: VRAM: ${inMB(vram)} MB`);
  return onGPU(vram);
}
