import { Error } from "../../kernel/errors/Error";
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { TagType } from "../consts/TagType";
import { IDefinitionTag } from "../ITag";
import { SWFData } from "../SWFData";
import { SWFTimelineContainer } from "../SWFTimelineContainer";
import { Tag } from "../Tag";

/** Defines a movie clip, with a timeline of its own. */
export class TagDefineSprite extends SWFTimelineContainer implements IDefinitionTag {
  static readonly TYPE: uint = TagType.DefineSprite;

  characterId: uint = 0;
  /** As the file states it; players count the frames themselves. */
  frameCount: uint = 0;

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

  /** The timeline ends with its record at the latest. */
  parse(data: SWFData, length: uint, version: uint, _async = false): void {
    const end = Math.min(data.position + length, data.length);
    this.characterId = data.readUI16();
    this.frameCount = data.readUI16();
    this.parseTags(data, version, end);
  }

  publish(data: SWFData, version: uint): void {
    const content = new SWFData();
    content.writeUI16(this.characterId);
    content.writeUI16(this.frameCount);
    this.publishTags(content, version);
    data.writeTagHeader(this.type, content.length);
    data.writeBytes(content);
  }

  clone(): IDefinitionTag {
    throw new Error("Not implemented yet.");
  }

  override toString(indent: uint = 0, _flags: uint = 0): string {
    const start = Tag.toStringCommon(this.type, this.name, indent);
    return `${start}ID: ${this.characterId}, FrameCount: ${this.frameCount}${super.toString(indent)}`;
  }
}
