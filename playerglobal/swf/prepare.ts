import { logError } from "../kernel/log";
import type { uint } from "../kernel/numbers";
import { TagType } from "./consts/TagType";
import { SWFErrorEvent, SWFProgressEvent } from "./events/swfEvents";
import type { ITag } from "./ITag";
import type { SWF } from "./SWF";
import type { TagImportAssets } from "./tags/file/imports";

/** Decoders at work at the same time. */
export const MOST_IN_FLIGHT = 512;

interface DecodableTag extends ITag {
  readonly characterId?: uint;
  /** Images without loss and sounds are decoded when they are first used. */
  readonly decodeSynchronous?: boolean | 0 | 1;
  decode(onComplete: () => void, onError: () => void): unknown;
}

/** Starts as many decoders as may run, more with each animation frame, and tells how far they are. */
export class DecodeQueue {
  private readonly _queue: DecodableTag[];
  private readonly _inFlight = new Set<DecodableTag>();
  private readonly _report: SWFProgressEvent;
  private _hasFailed = false;

  constructor(
    private readonly _swf: SWF,
    private readonly _onProgress: (event: SWFProgressEvent) => void,
    private readonly _onComplete: (event: SWFProgressEvent) => void,
    private readonly _onError: (event: SWFErrorEvent) => void,
  ) {
    const lists = [_swf._tagsImportAssets, _swf._tagsImageData, _swf._tagsSoundData];
    this._queue = lists.flat() as unknown as DecodableTag[];
    this._report = new SWFProgressEvent(SWFProgressEvent.PROGRESS, 0, this._queue.length);
  }

  /** What is ready at once waits for no frame: at start-up the GPU is busy, and they come late. */
  start(): void {
    this._step();
  }

  private readonly _step = (): void => {
    while (this._inFlight.size < MOST_IN_FLIGHT && this._queue.length > 0 && !this._hasFailed) {
      this._decode(this._queue.pop()!);
    }
    if (this._hasFailed) return;
    if (this._queue.length > 0 || this._inFlight.size > 0) {
      globalThis.requestAnimationFrame(this._step);
      return;
    }
    const { total } = this._report;
    this._onComplete(new SWFProgressEvent(SWFProgressEvent.COMPLETE, total, total));
  };

  private _decode(tag: DecodableTag): void {
    if (tag.decodeSynchronous) {
      this._reportProgress();
      return;
    }
    this._inFlight.add(tag);
    tag.decode(
      () => this._settle(tag),
      () => this._fail(tag),
    );
  }

  private _settle(tag: DecodableTag): void {
    if (!this._hasFailed && this._inFlight.delete(tag)) this._reportProgress();
  }

  /** A file can do without a sound or an import, but not without an image. */
  private _fail(tag: DecodableTag): void {
    if (this._hasFailed) return;
    const message = failureText(this._swf, tag);
    if (isOptional(tag)) {
      logError(message);
      this._settle(tag);
      return;
    }
    this._hasFailed = true;
    this._onError(new SWFErrorEvent(SWFErrorEvent.ERROR, message));
  }

  private _reportProgress(): void {
    this._report.processed++;
    this._onProgress(this._report);
  }
}

function isImport({ type }: ITag): boolean {
  return type === TagType.ImportAssets || type === TagType.ImportAssets2;
}

function isOptional(tag: ITag): boolean {
  return isImport(tag) || tag.type === TagType.DefineSound;
}

function failureText(swf: SWF, tag: DecodableTag): string {
  if (isImport(tag)) {
    return `Can't import asset (url = ${(tag as unknown as TagImportAssets).url}).`;
  }
  const id = tag.characterId ?? 0;
  const name = (swf.getSWFSymbol(id) ?? swf.getSWFAsset(id))?.name;
  const kind = tag.type === TagType.DefineSound ? "sound" : "image";
  return `Can't decompress ${kind} (tagId = ${id}${name ? `, symbol = "${name}"` : ""}).`;
}
