import type { uint } from "../../../kernel/numbers";
import { TagType } from "../../consts/TagType";
import type { SWFRectangle } from "../../data/SWFRectangle";
import type { SWFData } from "../../SWFData";
import { registerTag } from "../../TagBase";
import { TagDefineShape3 } from "./TagDefineShape";

const USES = [
  [4, "UsesFillWindingRule, "],
  [2, "UsesNonScalingStrokes, "],
  [1, "UsesScalingStrokes, "],
] as const;

/** Knows lines with caps, joints and fills. */
export class TagDefineShape4 extends TagDefineShape3 {
  static override readonly TYPE: uint = TagType.DefineShape4;

  /** Without the width of the lines. */
  edgeBounds!: SWFRectangle;
  flags: uint = 0;

  static {
    registerTag(TagDefineShape4, "DefineShape4", 8, { level: 4 });
  }

  protected override _parseHead(data: SWFData): void {
    super._parseHead(data);
    this.edgeBounds = data.readRECT();
    this.flags = data.readUI8();
  }

  protected override _writeHead(content: SWFData): void {
    super._writeHead(content);
    content.writeRECT(this.edgeBounds);
    content.writeUI8(this.flags);
  }

  protected override describe(indent: uint): string {
    const uses = USES.map(([flag, text]) => (this.flags & flag ? text : "")).join("");
    const bounds = `ShapeBounds: ${this.shapeBounds}, EdgeBounds: ${this.edgeBounds}`;
    return `ID: ${this.characterId}, ${uses}${bounds}${this._readShapes().toString(indent + 2)}`;
  }
}
