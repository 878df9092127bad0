import type { uint } from "../../../kernel/numbers";
import { TagType } from "../../consts/TagType";
import type { SWFMorphLineStyle } from "../../data/SWFMorphLineStyle";
import type { SWFRectangle } from "../../data/SWFRectangle";
import type { SWFData } from "../../SWFData";
import { registerTag } from "../../TagBase";
import { TagDefineMorphShape } from "./TagDefineMorphShape";

/** Knows lines with caps, joints and fills. */
export class TagDefineMorphShape2 extends TagDefineMorphShape {
  static override readonly TYPE: uint = TagType.DefineMorphShape2;

  /** Without the width of the lines. */
  startEdgeBounds!: SWFRectangle;
  endEdgeBounds!: SWFRectangle;
  flags: uint = 0;

  static {
    registerTag(TagDefineMorphShape2, "DefineMorphShape2", 8, { level: 2 });
  }

  override __readMorphLineStyle(data: SWFData): SWFMorphLineStyle {
    return data.readMORPHLINESTYLE2();
  }

  protected override _parseHead(data: SWFData): void {
    super._parseHead(data);
    this.startEdgeBounds = data.readRECT();
    this.endEdgeBounds = data.readRECT();
    this.flags = data.readUI8();
  }

  protected override _writeHead(content: SWFData): void {
    super._writeHead(content);
    content.writeRECT(this.startEdgeBounds);
    content.writeRECT(this.endEdgeBounds);
    content.writeUI8(this.flags);
  }

  protected override _bounds(): [name: string, box: SWFRectangle][] {
    return [
      ...super._bounds(),
      ["StartEdgeBounds", this.startEdgeBounds],
      ["EndEdgeBounds", this.endEdgeBounds],
    ];
  }
}
