import type { Rectangle } from "../../../display/geometry/Rectangle";
import type { Graphics } from "../../../display/graphics/Graphics";
import type { uint } from "../../../kernel/numbers";
import { TagType } from "../../consts/TagType";
import type { SWFMorphFillStyle } from "../../data/SWFMorphFillStyle";
import type { SWFMorphLineStyle } from "../../data/SWFMorphLineStyle";
import type { SWFRectangle } from "../../data/SWFRectangle";
import { SWFShape } from "../../data/SWFShape";
import type { SWFShapeRecordCurvedEdge } from "../../data/SWFShapeRecordCurvedEdge";
import type { SWFShapeRecordStraightEdge } from "../../data/SWFShapeRecordStraightEdge";
import { readCount, styleListText, writeCount } from "../../data/styleLists";
import type { IShapeExporter } from "../../exporters/IShapeExporter";
import { IDefinitionTag } from "../../ITag";
import { SWFData } from "../../SWFData";
import { registerTag } from "../../TagBase";
import { DeferredTag } from "../DeferredTag";
import { morphRecords, straightToCurve } from "./morphRecords";

/** Both kinds of morph shapes know long counts, as plain shapes do from this level on. */
const LONG_COUNT_LEVEL = 2;

/** Two outlines with the same edges, and all drawings between them. */
export class TagDefineMorphShape extends DeferredTag {
  static readonly TYPE: uint = TagType.DefineMorphShape;

  startBounds!: SWFRectangle;
  endBounds!: SWFRectangle;
  startEdges: SWFShape | null = null;
  endEdges: SWFShape | null = null;
  _morphFillStyles: SWFMorphFillStyle[] = [];
  _morphLineStyles: SWFMorphLineStyle[] = [];
  /** What all instances of the shape share, by ratio; the first of them makes it. */
  graphics: Map<number, Graphics> | null = null;
  /** Filled anew for each export. */
  private readonly _shape = new SWFShape();

  static {
    registerTag(TagDefineMorphShape, "DefineMorphShape", 3, { implements: IDefinitionTag });
  }

  /** Sends the drawing at a ratio from 0, the start, to 1 to the exporter, and frees that. */
  exportShape(exporter: IShapeExporter, ratio = 0): void {
    this._readEdges();
    const shape = this._shape;
    shape.fillStyles = this._morphFillStyles.map((style) => style.getMorphedFillStyle(ratio));
    shape.lineStyles = this._morphLineStyles.map((style) => style.getMorphedLineStyle(ratio));
    shape.records = morphRecords(this.startEdges!.records, this.endEdges!.records, ratio);
    shape.exportShape(exporter);
    shape.clearPaths();
    exporter.free();
  }

  exportBounds(rect: Rectangle, ratio = 0): Rectangle {
    const { startBounds, endBounds } = this;
    rect.x = startBounds.x + (endBounds.x - startBounds.x) * ratio;
    rect.y = startBounds.y + (endBounds.y - startBounds.y) * ratio;
    rect.width = startBounds.width + (endBounds.width - startBounds.width) * ratio;
    rect.height = startBounds.height + (endBounds.height - startBounds.height) * ratio;
    return rect;
  }

  straightToCurve(edge: SWFShapeRecordStraightEdge): SWFShapeRecordCurvedEdge {
    return straightToCurve(edge);
  }

  __readMorphLineStyle(data: SWFData): SWFMorphLineStyle {
    return data.readMORPHLINESTYLE();
  }

  protected override _parseHead(data: SWFData): void {
    super._parseHead(data);
    this.startBounds = data.readRECT();
    this.endBounds = data.readRECT();
  }

  protected override _writeHead(content: SWFData): void {
    super._writeHead(content);
    content.writeRECT(this.startBounds);
    content.writeRECT(this.endBounds);
  }

  protected override _isRead(): boolean {
    return this.startEdges !== null;
  }

  protected override _writeRest(content: SWFData): void {
    this._readEdges();
    const start = new SWFData();
    writeCount(start, this._morphFillStyles.length, LONG_COUNT_LEVEL);
    for (const style of this._morphFillStyles) start.writeMORPHFILLSTYLE(style);
    writeCount(start, this._morphLineStyles.length, LONG_COUNT_LEVEL);
    for (const style of this._morphLineStyles) style.publish(start);
    start.writeSHAPE(this.startEdges!);
    content.writeUI32(start.length);
    content.writeBytes(start);
    content.writeSHAPE(this.endEdges!);
  }

  protected override describe(indent: uint): string {
    this._readEdges();
    const start = `\n${" ".repeat(indent + 2)}`;
    const bounds = this._bounds().map(([name, box]) => `${start}  ${name}: ${box}`);
    return [
      `ID: ${this.characterId}${start}Bounds:`,
      ...bounds,
      styleListText("FillStyles", this._morphFillStyles, indent + 2),
      styleListText("LineStyles", this._morphLineStyles, indent + 2),
      this.startEdges!.toString(indent + 2),
      this.endEdges!.toString(indent + 2),
    ].join("");
  }

  protected _bounds(): [name: string, box: SWFRectangle][] {
    return [
      ["StartBounds", this.startBounds],
      ["EndBounds", this.endBounds],
    ];
  }

  private _readEdges(): void {
    if (this.startEdges && this.endEdges) return;
    const data = this._deferred();
    if (data === null) {
      this.startEdges ??= new SWFShape();
      this.endEdges ??= new SWFShape();
      return;
    }
    // Where the end's edges begin: right behind the start's.
    data.skipBytes(4);
    const fills = readList(data, () => data.readMORPHFILLSTYLE());
    const lines = readList(data, () => this.__readMorphLineStyle(data));
    const startEdges = data.readSHAPE();
    this.endEdges = data.readSHAPE();
    this.startEdges = startEdges;
    this._morphFillStyles = fills;
    this._morphLineStyles = lines;
  }
}

function readList<T>(data: SWFData, read: () => T): T[] {
  return Array.from({ length: readCount(data, LONG_COUNT_LEVEL) }, read);
}
