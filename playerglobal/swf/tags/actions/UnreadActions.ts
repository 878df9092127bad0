import { Error } from "../../../kernel/errors/Error";
import type { uint } from "../../../kernel/numbers";
import { type ActionRecord, WIDE_FLAGS_VERSION } from "../../actionModel";
import type { SWFData } from "../../SWFData";
import { LateActions } from "./LateActions";

/** Clip actions that nobody has asked for. */
export class UnreadActions implements ActionRecord {
  private readonly _late: LateActions<ActionRecord>;

  constructor(
    data: SWFData,
    end: uint,
    private readonly _version: uint,
  ) {
    this._late = LateActions.from(data, end, (own, model) => model.clipActions(own, _version));
  }

  /** The record as its own class; this one while nothing can read it. */
  take(): ActionRecord {
    return this._late.take() ?? this;
  }

  publish(data: SWFData, version: uint): void {
    const { bytes } = this._late;
    if (bytes && hasWideFlags(version) === hasWideFlags(this._version)) {
      data.writeBytes(bytes);
      return;
    }
    const record = this._late.peek();
    if (record === null) throw new Error(`The clip actions are not read for version ${version}.`);
    record.publish(data, version);
  }

  toString(indent?: uint, flags?: uint): string {
    const record = this._late.peek();
    return record?.toString(indent, flags) ?? `ClipActions: ${this._late.bytes?.length} bytes`;
  }
}

const hasWideFlags = (version: uint): boolean => version >= WIDE_FLAGS_VERSION;

/** Finds the end of the clip actions that begin here; `end` when they are damaged. */
export function endOfClipActions(data: SWFData, end: uint, version: uint): uint {
  const own = data.window(data.position, end);
  const readFlags = (): uint => (hasWideFlags(version) ? own.readUI32() : own.readUI16());
  try {
    own.skipBytes(2);
    // All events together, then each record behind its own and its size.
    readFlags();
    while (readFlags() !== 0) own.skipBytes(own.readUI32());
    return data.position + own.position;
  } catch {
    return end;
  }
}
