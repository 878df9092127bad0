import type { uint } from "../../../kernel/numbers";
import { BlendMode } from "../../consts/BlendMode";
import { Place2 } from "../../consts/placement";
import { TagType } from "../../consts/TagType";
import type { IFilter } from "../../data/filters/IFilter";
import { SWFData } from "../../SWFData";
import { headedList } from "../../Tag";
import { registerTag } from "../../TagBase";
import { ColorUtils } from "../../utils/ColorUtils";
import { TagPlaceObject2 } from "./TagPlaceObject2";

/** Adds what came to display objects later: filters, blend modes, visibility. */
export class TagPlaceObject3 extends TagPlaceObject2 {
  static override readonly TYPE: uint = TagType.PlaceObject3;

  static {
    registerTag(TagPlaceObject3, "PlaceObject3", 8, { level: 3 });
  }

  override parse(data: SWFData, length: uint, version: uint, _async = false): void {
    const end = data.position + length;
    this.flags1 = data.readUI8();
    const flags = data.readUI8();
    this.flags2 = flags;
    this.depth = data.readUI16();
    if (flags & Place2.CLASS_NAME) this.className = data.readString();
    this.parsePlacement(data);
    if (flags & Place2.FILTERS) this.filterList = readFilters(data);
    if (flags & Place2.BLEND_MODE) this.blendMode = data.readUI8();
    if (flags & Place2.BITMAP_CACHE) this.bitmapCache = data.readUI8();
    if (flags & Place2.VISIBLE) this.visible = data.readUI8();
    if (flags & Place2.BACKGROUND) this.bitmapBackgroundColor = data.readRGBA();
    this.parseClipActions(data, end, version);
  }

  /** The record without its header. */
  prepareBody(): SWFData {
    const body = new SWFData();
    const flags = this.flags2;
    body.writeUI8(this.flags1);
    body.writeUI8(flags);
    body.writeUI16(this.depth);
    if (flags & Place2.CLASS_NAME) body.writeString(this.className ?? "");
    this.writePlacement(body);
    if (flags & Place2.FILTERS) writeFilters(body, this.filterList ?? []);
    if (flags & Place2.BLEND_MODE) body.writeUI8(this.blendMode);
    if (flags & Place2.BITMAP_CACHE) body.writeUI8(this.bitmapCache);
    if (flags & Place2.VISIBLE) body.writeUI8(this.visible);
    if (flags & Place2.BACKGROUND) body.writeRGBA(this.bitmapBackgroundColor);
    this.writeClipActions(body, this.version);
    return body;
  }

  protected override writeContent(content: SWFData, _version: uint): void {
    content.writeBytes(this.prepareBody());
  }

  protected override describe(indent: uint, _flags: uint): string {
    const flags = this.flags2;
    let text = `Depth: ${this.depth}`;
    if (flags & Place2.CLASS_NAME) text += `, ClassName: ${this.className}`;
    text += this.describePlacement();
    if (flags & Place2.BLEND_MODE) text += `, BlendMode: ${BlendMode.toString(this.blendMode)}`;
    if (flags & Place2.BITMAP_CACHE) text += `, CacheAsBitmap: ${this.bitmapCache}`;
    if (flags & Place2.VISIBLE) text += `, Visible: ${this.visible}`;
    if (flags & Place2.BACKGROUND) {
      text += `, BackgroundColor: ${ColorUtils.rgbaToString(this.bitmapBackgroundColor)}`;
    }
    if (flags & Place2.FILTERS) {
      const filters = this.filterList?.map((filter) => filter.toString(indent + 4)) ?? [];
      text += headedList("Filters", filters, indent);
    }
    return text + this.describeClipActions(indent, 0);
  }
}

function readFilters(data: SWFData): IFilter[] {
  return Array.from({ length: data.readUI8() }, () => data.readFILTER());
}

function writeFilters(body: SWFData, filters: readonly IFilter[]): void {
  body.writeUI8(filters.length);
  for (const filter of filters) body.writeFILTER(filter);
}
