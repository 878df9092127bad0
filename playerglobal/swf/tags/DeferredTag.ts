import type { uint } from "../../kernel/numbers";
import type { SWFData } from "../SWFData";
import { TagBase } from "../TagBase";

/**
 * A tag whose large part stays unread in the file's data until it is first needed. As long as that
 * has not happened, it is written again as it stands there.
 */
export abstract class DeferredTag extends TagBase {
  protected readonly _tagContentLength: uint;
  protected _swfData: SWFData | null = null;
  protected _swfDataPosition: uint = 0;
  private _swfDataEnd: uint = 0;

  constructor(length: uint = 0) {
    super();
    this._tagContentLength = length;
  }

  /** Leaves all that follows the position for later; `start` is where the content begins. */
  protected _defer(data: SWFData, start: uint): void {
    const end = start + this._tagContentLength;
    this._swfData = data;
    this._swfDataPosition = data.position;
    this._swfDataEnd = end;
    data.position = end;
  }

  /** A reader of the part that was left, which ends with it; null for a tag made from values. */
  protected _deferred(): SWFData | null {
    const { _swfData: data, _swfDataPosition: start } = this;
    if (data === null) return null;
    return data.window(start, Math.max(start, Math.min(this._swfDataEnd, data.length)));
  }
}
