import { Event } from "../../events/Event";
import { EventDispatcher } from "../../events/EventDispatcher";
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";

const PACKAGE = "zovir.__native.format.swf.events";

export class SWFEventDispatcher extends EventDispatcher {
  static {
    register(SWFEventDispatcher, `${PACKAGE}::SWFEventDispatcher`);
  }
}

/** The preparation of a file has failed. */
export class SWFErrorEvent extends Event {
  static readonly ERROR = "error";
  static readonly REASON_EOF = "eof";

  readonly reason: string | null;

  static {
    register(SWFErrorEvent, `${PACKAGE}::SWFErrorEvent`);
  }

  constructor(type: string, reason: string | null = null, bubbles = false, cancelable = false) {
    super(type, bubbles, cancelable);
    this.reason = reason;
  }

  override clone(): SWFErrorEvent {
    return new SWFErrorEvent(this.type, this.reason, this.bubbles, this.cancelable);
  }

  override toString(): string {
    return `[SWFErrorEvent] reason: ${this.reason}`;
  }
}

/** How many of a file's images, sounds and imports are ready. */
export class SWFProgressEvent extends Event {
  static readonly PROGRESS = "progress";
  static override readonly COMPLETE = "complete";

  processed: uint;
  total: uint;

  static {
    register(SWFProgressEvent, `${PACKAGE}::SWFProgressEvent`);
  }

  constructor(
    type: string,
    processed: uint = 0,
    total: uint = 0,
    bubbles = false,
    cancelable = false,
  ) {
    super(type, bubbles, cancelable);
    this.processed = processed;
    this.total = total;
  }

  /** Not a number when there is nothing to do. */
  get progress(): number {
    return this.processed / this.total;
  }

  get progressPercent(): number {
    return Math.round(this.progress * 100);
  }

  override clone(): SWFProgressEvent {
    const { type, processed, total, bubbles, cancelable } = this;
    return new SWFProgressEvent(type, processed, total, bubbles, cancelable);
  }

  override toString(): string {
    const { processed, total, progressPercent } = this;
    return `[SWFProgressEvent] processed: ${processed}, total: ${total} (${progressPercent}%)`;
  }
}

interface SWFWarning {
  /** Where the record starts. */
  readonly pos: uint;
  /** By how much the tag has read too much or too little. */
  readonly bytes: uint;
  /** For a record inside a sprite: the number that the sprite gets. */
  readonly indexRoot?: uint;
}

/** A tag has read more or less than its record. Who cancels the event refuses the tag. */
export class SWFWarningEvent extends Event {
  static readonly OVERFLOW = "overflow";
  static readonly UNDERFLOW = "underflow";

  readonly index: uint;
  readonly data: SWFWarning | null;

  static {
    register(SWFWarningEvent, `${PACKAGE}::SWFWarningEvent`);
  }

  constructor(
    type: string,
    index: uint = 0,
    data: SWFWarning | null = null,
    bubbles = false,
    cancelable = false,
  ) {
    super(type, bubbles, cancelable);
    this.index = index;
    this.data = data;
  }

  override clone(): SWFWarningEvent {
    return new SWFWarningEvent(this.type, this.index, this.data, this.bubbles, this.cancelable);
  }

  override toString(): string {
    return `[SWFWarningEvent] index: ${this.index}`;
  }
}
