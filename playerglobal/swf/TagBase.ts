import type { uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import type { ClassObject, InterfaceMark } from "../kernel/types";
import { ByteStorage } from "../language/ByteStorage";
import { ITag } from "./ITag";
import type { SWF } from "./SWF";
import { SWFData } from "./SWFData";
import { Tag } from "./Tag";

interface TagKind {
  readonly type: uint;
  readonly name: string;
  readonly version: uint;
  readonly level: uint;
}

interface TagOptions {
  /** Which variant of its family the tag is. */
  level?: uint;
  /** The most derived interface of the tag, where it has one of its own. */
  implements?: InterfaceMark;
  package?: string;
}

/** No tag writes others within its content, which is copied at once: one block of memory serves them all. */
const room = new ByteStorage();

/**
 * What tags share. A tag class reads its record in `parse`, and gives back the record's content in
 * `writeContent` and the text after the common beginning in `describe`. It is registered with
 * `registerTag` and entered in `tags/tagClasses.ts`.
 */
export abstract class TagBase implements ITag {
  root: SWF | null = null;
  /** Stands on the prototype of each tag class. */
  declare readonly __kind: TagKind;

  static {
    register(TagBase, "zovir.__native.format.swf.tags::TagBase", {
      plain: true,
      implements: [ITag],
    });
  }

  get type(): uint {
    return this.__kind.type;
  }

  get name(): string {
    return this.__kind.name;
  }

  get version(): uint {
    return this.__kind.version;
  }

  get level(): uint {
    return this.__kind.level;
  }

  parse(_data: SWFData, _length: uint, _version: uint, _async = false): void {}

  /** Writes the whole record. */
  publish(data: SWFData, version: uint): void {
    const content = new SWFData();
    content.__storage = room;
    try {
      this.writeContent(content, version);
      data.writeTagHeader(this.type, content.length, this.hasLongHeader());
      if (content.length > 0) data.writeBytes(content);
    } finally {
      room.bytes.fill(0, 0, content.length);
    }
  }

  toString(indent: uint = 0, flags: uint = 0): string {
    return Tag.toStringCommon(this.type, this.name, indent) + this.describe(indent, flags);
  }

  protected writeContent(_content: SWFData, _version: uint): void {}

  protected describe(_indent: uint, _flags: uint): string {
    return "";
  }

  /** Images and streamed sounds state their length as 32 bits, however short they are. */
  protected hasLongHeader(): boolean {
    return false;
  }
}

/** Called in the static block of a tag class: `registerTag(TagFrameLabel, "FrameLabel", 3)`. */
export function registerTag(
  cls: ClassObject & { readonly TYPE: uint },
  name: string,
  version: uint,
  { level = 1, implements: mark, package: path = "tags" }: TagOptions = {},
): void {
  const kind: TagKind = { type: cls.TYPE, name, version, level };
  Object.defineProperty(cls.prototype, "__kind", { value: kind, configurable: true });
  register(cls, `zovir.__native.format.swf.${path}::Tag${name}`, {
    plain: true,
    implements: mark ? [mark] : [],
  });
}
