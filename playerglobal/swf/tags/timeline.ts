/*
 * Reads, writes and lists the small tags that describe a timeline or its stage: frame labels, the
 * table of scenes, the background colour and the tab index of a depth. Each class keeps the plain
 * values of its record, and writeContent puts them back in the order in which parse took them.
 * None of them acts on a timeline; they only carry the data.
 */
import type { uint } from "../../kernel/numbers";
import { TagType } from "../consts/TagType";
import { SWFFrameLabel } from "../data/SWFFrameLabel";
import { SWFScene } from "../data/SWFScene";
import type { SWFData } from "../SWFData";
import { listText } from "../Tag";
import { registerTag, TagBase } from "../TagBase";
import { ColorUtils } from "../utils/ColorUtils";

/** Names the frame in which it stands. */
export class TagFrameLabel extends TagBase {
  static readonly TYPE: uint = TagType.FrameLabel;

  frameName: string | null = null;
  namedAnchorFlag = false;

  static {
    registerTag(TagFrameLabel, "FrameLabel", 3);
  }

  override parse(data: SWFData, length: uint): void {
    const end = data.position + length;
    this.frameName = data.readString();
    // The anchor byte is optional and shows only by the length of the record: with the name "a", a
    // length of 2 has none and a length of 3 has one. Only the value 1 sets the flag.
    if (data.position < end) this.namedAnchorFlag = data.readUI8() === 1;
  }

  protected override writeContent(content: SWFData): void {
    content.writeString(this.frameName ?? "");
    // Left out altogether when the flag is off, so a label without an anchor keeps its short form.
    if (this.namedAnchorFlag) content.writeUI8(1);
  }

  protected override describe(): string {
    return `Name: ${this.frameName}${this.namedAnchorFlag ? ", NamedAnchor = true" : ""}`;
  }
}

/** Lists the scenes of the main timeline. Its labels are a copy of those in the frames. */
export class TagDefineSceneAndFrameLabelData extends TagBase {
  static readonly TYPE: uint = TagType.DefineSceneAndFrameLabelData;

  readonly _scenes: SWFScene[] = [];
  readonly _frameLabels: SWFFrameLabel[] = [];

  static {
    registerTag(TagDefineSceneAndFrameLabelData, "DefineSceneAndFrameLabelData", 9);
  }

  get scenes(): SWFScene[] {
    return this._scenes;
  }

  get frameLabels(): SWFFrameLabel[] {
    return this._frameLabels;
  }

  override parse(data: SWFData): void {
    // The count comes first, then that many pairs. Arguments are evaluated from left to right, so
    // the offset is read before the name, as the record holds them.
    for (let left = data.readEncodedU32(); left > 0; left--) {
      this._scenes.push(new SWFScene(data.readEncodedU32(), data.readString()));
    }
    // Frame numbers have a variable length of seven bits per byte, lowest first: the bytes 81 01
    // give 1 + 128 = 129. Both lists are appended to, so parsing the same tag twice would double
    // them.
    for (let left = data.readEncodedU32(); left > 0; left--) {
      this._frameLabels.push(new SWFFrameLabel(data.readEncodedU32(), data.readString()));
    }
  }

  protected override writeContent(content: SWFData): void {
    content.writeEncodedU32(this._scenes.length);
    for (const { offset, name } of this._scenes) {
      content.writeEncodedU32(offset);
      content.writeString(name);
    }
    content.writeEncodedU32(this._frameLabels.length);
    for (const { frameNumber, name } of this._frameLabels) {
      content.writeEncodedU32(frameNumber);
      content.writeString(name);
    }
  }

  protected override describe(indent: uint): string {
    return (
      listText("Scenes", this._scenes, indent) + listText("FrameLabels", this._frameLabels, indent)
    );
  }
}

export class TagSetBackgroundColor extends TagBase {
  static readonly TYPE: uint = TagType.SetBackgroundColor;

  /** Without alpha. */
  color: uint = 0;

  static {
    registerTag(TagSetBackgroundColor, "SetBackgroundColor", 1);
  }

  /**
   * Makes a tag without parsing a record; the colour is white when none is given.
   */
  static create(color: uint = 0xffffff): TagSetBackgroundColor {
    const tag = new TagSetBackgroundColor();
    tag.color = color;
    return tag;
  }

  override parse(data: SWFData): void {
    this.color = ColorUtils.rgb(data.readRGB());
  }

  protected override writeContent(content: SWFData): void {
    content.writeRGB(this.color);
  }

  protected override describe(): string {
    return `Color: ${ColorUtils.rgbToString(this.color)}`;
  }
}

export class TagSetTabIndex extends TagBase {
  static readonly TYPE: uint = TagType.SetTabIndex;

  depth: uint = 0;
  tabIndex: uint = 0;

  static {
    registerTag(TagSetTabIndex, "SetTabIndex", 7);
  }

  override parse(data: SWFData): void {
    // Depth first, then index, each in 16 bits. Both are numbers of the same size, so a swap would
    // go unnoticed until the listing is compared.
    this.depth = data.readUI16();
    this.tabIndex = data.readUI16();
  }

  protected override writeContent(content: SWFData): void {
    content.writeUI16(this.depth);
    content.writeUI16(this.tabIndex);
  }

  protected override describe(): string {
    return `Depth: ${this.depth}, TabIndex: ${this.tabIndex}`;
  }
}
