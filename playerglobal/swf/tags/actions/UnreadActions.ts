import type { uint } from "../../../kernel/numbers";
import type { ActionRecord } from "../../actionModel";
import type { SWFData } from "../../SWFData";
import { LateActions } from "./LateActions";

/** Clip actions that nobody has asked for. */
export class UnreadActions implements ActionRecord {
  private readonly _late: LateActions<ActionRecord>;

  constructor(data: SWFData, end: uint, version: uint) {
    this._late = LateActions.from(data, end, (own, model) => model.clipActions(own, version));
  }

  /** The record as its own class; this one while nothing can read it. */
  take(): ActionRecord {
    return this._late.take() ?? this;
  }

  publish(data: SWFData, version: uint): void {
    const { bytes } = this._late;
    if (bytes) data.writeBytes(bytes);
    else this.take().publish(data, version);
  }

  toString(indent?: uint, flags?: uint): string {
    const record = this._late.peek();
    return record?.toString(indent, flags) ?? `ClipActions: ${this._late.bytes?.length} bytes`;
  }
}
