import { Error } from "../../kernel/errors/Error";
import type { uint } from "../../kernel/numbers";
import type { IDefinitionTag } from "../ITag";
import type { SWFData } from "../SWFData";
import { TagBase } from "../TagBase";

/**
 * A character whose large part stays unread in the file's data until it is first needed. As long as
 * that has not happened, it is written again as it stands there.
 */
export abstract class DeferredTag extends TagBase implements IDefinitionTag {
  characterId: uint = 0;
  protected readonly _tagContentLength: uint;
  protected _swfData: SWFData | null = null;
  protected _swfDataPosition: uint = 0;
  private _swfDataEnd: uint = 0;

  constructor(length: uint = 0) {
    super();
    this._tagContentLength = length;
  }

  override parse(data: SWFData, _length: uint, _version: uint, _async = false): void {
    const end = data.position + this._tagContentLength;
    this._parseHead(data);
    this._swfData = data;
    this._swfDataPosition = data.position;
    this._swfDataEnd = end;
    data.position = end;
  }

  clone(): IDefinitionTag {
    throw new Error("Not implemented yet.");
  }

  /** What is read at once. */
  protected _parseHead(data: SWFData): void {
    this.characterId = data.readUI16();
  }

  protected _writeHead(content: SWFData): void {
    content.writeUI16(this.characterId);
  }

  protected abstract _isRead(): boolean;

  protected abstract _writeRest(content: SWFData): void;

  protected override writeContent(content: SWFData, _version: uint): void {
    this._writeHead(content);
    const unread = this._isRead() ? null : this._deferred();
    if (unread) content.writeBytes(unread);
    else this._writeRest(content);
  }

  /** A reader of the part that was left, which ends with it; null for a tag made from values. */
  protected _deferred(): SWFData | null {
    const { _swfData: data, _swfDataPosition: start } = this;
    if (data === null) return null;
    return data.window(start, Math.max(start, Math.min(this._swfDataEnd, data.length)));
  }
}
