import { Error } from "../../kernel/errors/Error";
import type { int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { TagType } from "../consts/TagType";
import { IDefinitionTag } from "../ITag";
import { SWFData } from "../SWFData";
import { SWFTimelineContainer } from "../SWFTimelineContainer";
import { Tag } from "../Tag";

/** Character id and number of frames. */
const CONTENT_HEADER = 4;

/**
 * Defines a movie clip, with a timeline of its own. That stays unread until the character is first
 * looked up: a library holds many clips, of which a level shows a few.
 */
export class TagDefineSprite extends SWFTimelineContainer implements IDefinitionTag {
  static readonly TYPE: uint = TagType.DefineSprite;

  characterId: uint = 0;
  /** As the file states it; players count the frames themselves. */
  frameCount: uint = 0;
  private _isRead = true;
  /** Where the record's content stands in the file; -1 once all of it is in the tags. */
  private _contentStart: int = -1;
  private _contentEnd: uint = 0;

  static {
    register(TagDefineSprite, "zovir.__native.format.swf.tags::TagDefineSprite", {
      plain: true,
      implements: [IDefinitionTag],
    });
  }

  constructor(_contentLength: uint = 0) {
    super();
  }

  get type(): uint {
    return TagDefineSprite.TYPE;
  }

  get name(): string {
    return "DefineSprite";
  }

  get version(): uint {
    return 3;
  }

  get level(): uint {
    return 1;
  }

  parse(data: SWFData, length: uint, version: uint, _async = false): void {
    this._isRead = false;
    this._contentStart = data.position;
    this._contentEnd = Math.min(data.position + length, data.length);
    this.characterId = data.readUI16();
    this.frameCount = data.readUI16();
    this.bytes = data;
    this._version = version;
    data.position = this._contentStart + length;
  }

  /** What stands in front of an error is kept: one broken clip does not stop a game. */
  override __read(): this {
    const data = this.bytes;
    if (this._isRead || data === null) return this;
    this._isRead = true;
    const { position } = data;
    data.position = this._contentStart + CONTENT_HEADER;
    try {
      this.parseTags(data, this._version, this._contentEnd);
      this._contentStart = -1;
    } catch {
      // The tag loop has told it.
      this.parseTagsFinalize();
    }
    data.position = position;
    return this;
  }

  /** A timeline that is unread, or could not be read, is copied as it stands in its file. */
  publish(data: SWFData, version: uint): void {
    // Files of another version write some of the tags differently.
    if (version !== this._version) this.__read();
    const content =
      this._contentStart < 0
        ? this._writeContent(version)
        : this.bytes!.window(this._contentStart, this._contentEnd);
    data.writeTagHeader(this.type, content.length);
    data.writeBytes(content);
  }

  clone(): IDefinitionTag {
    throw new Error("Not implemented yet.");
  }

  override toString(indent: uint = 0, _flags: uint = 0): string {
    this.__read();
    const start = Tag.toStringCommon(this.type, this.name, indent);
    return `${start}ID: ${this.characterId}, FrameCount: ${this.frameCount}${super.toString(indent)}`;
  }

  private _writeContent(version: uint): SWFData {
    const content = new SWFData();
    content.writeUI16(this.characterId);
    content.writeUI16(this.frameCount);
    this.publishTags(content, version);
    return content;
  }
}
