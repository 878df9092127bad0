import type { Rectangle } from "../../../display/geometry/Rectangle";
import type { Graphics } from "../../../display/graphics/Graphics";
import type { uint } from "../../../kernel/numbers";
import { TagType } from "../../consts/TagType";
import type { SWFRectangle } from "../../data/SWFRectangle";
import { SWFShapeWithStyle } from "../../data/SWFShapeWithStyle";
import type { IShapeExporter } from "../../exporters/IShapeExporter";
import { IDefinitionTag } from "../../ITag";
import type { SWFData } from "../../SWFData";
import { registerTag } from "../../TagBase";
import { DeferredTag } from "../DeferredTag";

/** A drawing. Its styles and edges are read when it is first drawn, written or listed. */
export class TagDefineShape extends DeferredTag {
  static readonly TYPE: uint = TagType.DefineShape;

  shapeBounds!: SWFRectangle;
  shapes: SWFShapeWithStyle | null = null;
  /** What all instances of the shape share; the first of them makes it. */
  graphics: Graphics | null = null;

  static {
    registerTag(TagDefineShape, "DefineShape", 1, { implements: IDefinitionTag });
  }

  /** Sends the drawing to the exporter and frees that; the ratio matters to morph shapes only. */
  exportShape(exporter: IShapeExporter, _ratio = 0): void {
    const shapes = this._readShapes();
    shapes.exportShape(exporter);
    shapes.clearPaths();
    exporter.free();
  }

  exportBounds(rect: Rectangle, _ratio = 0): Rectangle {
    return rect.__copyFrom(this.shapeBounds);
  }

  protected override _parseHead(data: SWFData): void {
    super._parseHead(data);
    this.shapeBounds = data.readRECT();
  }

  protected override _writeHead(content: SWFData): void {
    super._writeHead(content);
    content.writeRECT(this.shapeBounds);
  }

  protected override _isRead(): boolean {
    return this.shapes !== null;
  }

  protected override _writeRest(content: SWFData): void {
    content.writeSHAPEWITHSTYLE(this._readShapes(), this.level);
  }

  protected override describe(indent: uint): string {
    const shapes = this._readShapes().toString(indent + 2);
    return `ID: ${this.characterId}, Bounds: ${this.shapeBounds}${shapes}`;
  }

  _readShapes(): SWFShapeWithStyle {
    this.shapes ??= this._deferred()?.readSHAPEWITHSTYLE(this.level) ?? new SWFShapeWithStyle();
    return this.shapes;
  }
}

/** Knows longer lists of styles. */
export class TagDefineShape2 extends TagDefineShape {
  static override readonly TYPE: uint = TagType.DefineShape2;

  static {
    registerTag(TagDefineShape2, "DefineShape2", 2, { level: 2 });
  }
}

/** Knows transparent colours. */
export class TagDefineShape3 extends TagDefineShape2 {
  static override readonly TYPE: uint = TagType.DefineShape3;

  static {
    registerTag(TagDefineShape3, "DefineShape3", 3, { level: 3 });
  }
}
