import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { DefaultShapeExporter } from "../exporters/DefaultShapeExporter";
import type { IShapeExporter } from "../exporters/IShapeExporter";
import type { SWFData } from "../SWFData";
import { exportFills, exportLines } from "../shapes/exportPaths";
import type { EdgeList } from "../shapes/ShapePath";
import { ShapePath } from "../shapes/ShapePath";
import type { SWFFillStyle } from "./SWFFillStyle";
import type { SWFLineStyle } from "./SWFLineStyle";
import { SWFShapeRecord } from "./SWFShapeRecord";
import { SWFShapeRecordEnd } from "./SWFShapeRecordEnd";
import { NEW_STYLES, type SWFShapeRecordStyleChange } from "./SWFShapeRecordStyleChange";

/** Builds the paths of all shapes, one shape at a time. */
const sHelperShapePath = new ShapePath();
/** Ends every shape that is read. */
const sHelperRecordEnd = new SWFShapeRecordEnd();

/** An outline with the styles that its records name. */
export class SWFShape {
  records: SWFShapeRecord[] = [];
  fillStyles: SWFFillStyle[] = [];
  lineStyles: SWFLineStyle[] = [];
  /** The paths, one entry a group, while an export runs; with the styles that their edges name. */
  _fillPaths: EdgeList[] | null = null;
  _linePaths: EdgeList[] | null = null;
  _pathFillStyles: SWFFillStyle[] = [];
  _pathLineStyles: SWFLineStyle[] = [];
  /** What coordinates and line widths are divided by on export; 20 turns twips into pixels. */
  _unitDivisor: number;

  static {
    register(this, "zovir.__native.format.swf.data::SWFShape", { plain: true });
  }

  constructor(data: SWFData | null = null, level = 1, unitDivisor = 20) {
    this._unitDivisor = unitDivisor;
    if (data !== null) this.parse(data, level);
  }

  parse(data: SWFData, level = 1): void {
    data.bitsPending = 0;
    const fillBits = data.readUB(4);
    const lineBits = data.readUB(4);
    this.readShapeRecords(data, fillBits, lineBits, level);
  }

  publish(data: SWFData, level = 1): void {
    const fillBits = data.calculateMaxBits(false, [this.getMaxFillStyleIndex()]);
    const lineBits = data.calculateMaxBits(false, [this.getMaxLineStyleIndex()]);
    data.bitsPending = 0;
    data.writeUB(4, fillBits);
    data.writeUB(4, lineBits);
    this.writeShapeRecords(data, fillBits, lineBits, level);
  }

  readShapeRecords(data: SWFData, fillBits: number, lineBits: number, level = 1): void {
    let numFillBits = fillBits;
    let numLineBits = lineBits;
    while (true) {
      // Either an edge, its kind and the width of its deltas, or the flags of a style change.
      const head = data.readUB(6);
      if (head === 0) break;
      if (head & 32) {
        const bits = (head & 15) + 2;
        const straight = (head & 16) !== 0;
        this.records.push(
          straight ? data.readSTRAIGHTEDGERECORD(bits) : data.readCURVEDEDGERECORD(bits),
        );
      } else {
        const change = data.readSTYLECHANGERECORD(head, numFillBits, numLineBits, level);
        numFillBits = change.numFillBits;
        numLineBits = change.numLineBits;
        this.records.push(change);
      }
    }
    this.records.push(sHelperRecordEnd);
  }

  writeShapeRecords(data: SWFData, fillBits: number, lineBits: number, level = 1): void {
    if (this.records.at(-1)?.type !== SWFShapeRecord.TYPE_END) {
      this.records.push(new SWFShapeRecordEnd());
    }
    let numFillBits = fillBits;
    let numLineBits = lineBits;
    for (const record of this.records) {
      if (record.isEdgeRecord) {
        data.writeUB(1, 1);
        data.writeUB(1, record.type === SWFShapeRecord.TYPE_STRAIGHTEDGE ? 1 : 0);
        record.publish(data, level);
      } else if (isStyleChange(record)) {
        data.writeUB(6, record.states);
        data.writeSTYLECHANGERECORD(record, numFillBits, numLineBits, level);
        numFillBits = record.numFillBits;
        numLineBits = record.numLineBits;
      } else {
        data.writeUB(6, 0);
      }
    }
  }

  /** Of the records that name this shape's own styles. */
  getMaxFillStyleIndex(): uint {
    return this._highestIndex((record) => Math.max(record.fillStyle0, record.fillStyle1));
  }

  getMaxLineStyleIndex(): uint {
    return this._highestIndex((record) => record.lineStyle);
  }

  /** Sends the outline to the exporter; without one, only the paths are built. */
  exportShape(exporter: IShapeExporter = new DefaultShapeExporter()): void {
    this._buildPaths();
    exporter.beginShape();
    for (const [group, fills] of this._fillPaths!.entries()) {
      this.exportFillPath(fills, exporter);
      this.exportLinePath(this._linePaths![group], exporter);
    }
    exporter.endShape();
  }

  exportFillPath(edges: EdgeList, exporter: IShapeExporter): void {
    exportFills(edges, this._pathFillStyles, this._unitDivisor, exporter);
  }

  exportLinePath(edges: EdgeList, exporter: IShapeExporter): void {
    exportLines(edges, this._pathLineStyles, this._unitDivisor, exporter);
  }

  /** Gives the edges back to their pools; the next export builds them again. */
  clearPaths(): void {
    if (this._fillPaths !== null) this.edges2PoolIterate(this._fillPaths);
    if (this._linePaths !== null) this.edges2PoolIterate(this._linePaths);
    this._fillPaths = null;
    this._linePaths = null;
    this._pathFillStyles = [];
    this._pathLineStyles = [];
  }

  edges2Pool(edges: EdgeList): void {
    for (const edge of edges) edge.__release();
  }

  edges2PoolIterate(lists: Iterable<EdgeList>): void {
    for (const edges of lists) this.edges2Pool(edges);
  }

  toString(indent = 0): string {
    const start = `\n${" ".repeat(indent + 2)}`;
    const lines = this.records.map(
      (record, index) => `${start}[${index}] ${record.toString(indent + 2)}`,
    );
    return `\n${" ".repeat(indent)}ShapeRecords:${lines.join("")}`;
  }

  /** New styles that records bring go behind copies of the lists, so the shape itself stays. */
  private _buildPaths(): void {
    if (this._fillPaths !== null && this._linePaths !== null) return;
    this._fillPaths = [];
    this._linePaths = [];
    this._pathFillStyles = this.fillStyles.slice();
    this._pathLineStyles = this.lineStyles.slice();
    sHelperShapePath.createEdgePaths(
      this.records,
      this._pathFillStyles,
      this._fillPaths,
      this._pathLineStyles,
      this._linePaths,
    );
  }

  private _highestIndex(indexOf: (record: SWFShapeRecordStyleChange) => number): uint {
    let highest = 0;
    for (const record of this.records) {
      if (!isStyleChange(record)) continue;
      highest = Math.max(highest, indexOf(record));
      if (record.states & NEW_STYLES) break;
    }
    return highest;
  }
}

function isStyleChange(record: SWFShapeRecord): record is SWFShapeRecordStyleChange {
  return record.type === SWFShapeRecord.TYPE_STYLECHANGE;
}
