/*
 * Turns the records of a shape into lists of edges by fill and by line. Straight and curved
 * records move the pen and append edges to the current group; a move or a change of style closes
 * the run drawn so far and files it under the styles then in force. When a group closes, its runs
 * are copied out in order of style, and its own edges go back to their pools. One object can serve
 * many shapes, one after the other, as each call of createEdgePaths starts afresh.
 */
import { register } from "../../kernel/register";
import type { SWFFillStyle } from "../data/SWFFillStyle";
import type { SWFLineStyle } from "../data/SWFLineStyle";
import { SWFShapeRecord } from "../data/SWFShapeRecord";
import type { SWFShapeRecordCurvedEdge } from "../data/SWFShapeRecordCurvedEdge";
import type { SWFShapeRecordStraightEdge } from "../data/SWFShapeRecordStraightEdge";
import {
  FILL_STYLE_0,
  FILL_STYLE_1,
  LINE_STYLE,
  MOVE_TO,
  NEW_STYLES,
  type SWFShapeRecordStyleChange,
} from "../data/SWFShapeRecordStyleChange";
import { CurvedEdge } from "./CurvedEdge";
import { ShapeSubPath } from "./ShapeSubPath";
import { StraightEdge } from "./StraightEdge";
import { sortRuns } from "./sortRuns";

export type EdgeList = StraightEdge[];
type Runs = Map<number, ShapeSubPath[]>;

const ALL_STYLES = FILL_STYLE_0 | FILL_STYLE_1 | LINE_STYLE;

/**
 * Records follow the pen, with a fill on either side of each edge; a renderer wants the outline of
 * each fill, and the run of each line. This turns the one into the other: groups of edges, each
 * group with a list ordered by fill and one ordered by line style.
 */
export class ShapePath {
  /** The edges of the current group, as drawn. */
  path: EdgeList = [];
  /** First edge of the run that is not closed yet. */
  subPathBegin = 0;
  fillStyles: SWFFillStyle[] = [];
  lineStyles: SWFLineStyle[] = [];
  fillPaths: EdgeList[] = [];
  linePaths: EdgeList[] = [];

  private _x = 0;
  private _y = 0;
  /**
   * How many fills came before the current set. Style numbers count from 1, and 0 means none.
   */
  private _fillOffset = 0;
  private _lineOffset = 0;
  private _fillStyle0 = 0;
  private _fillStyle1 = 0;
  private _lineStyle = 0;
  private readonly _fillRuns: Runs = new Map();
  private readonly _lineRuns: Runs = new Map();

  static {
    register(this, "zovir.__native.format.swf.data.etc::ShapePath", { plain: true });
  }

  /** Drops the edges of the current group. */
  clean(): void {
    // The edges return to their pools here, so the finished lists must hold copies and not these.
    for (const edge of this.path) edge.__release();
    this.path.length = 0;
    this.subPathBegin = 0;
  }

  /** Appends a list of edges for each group to both path lists, and new styles to theirs. */
  createEdgePaths(
    records: readonly SWFShapeRecord[],
    fillStyles: SWFFillStyle[],
    fillPaths: EdgeList[],
    lineStyles: SWFLineStyle[],
    linePaths: EdgeList[],
  ): void {
    // Also drops what is left of an earlier list of records that had no end record.
    this._start();
    this.fillStyles = fillStyles;
    this.lineStyles = lineStyles;
    this.fillPaths = fillPaths;
    this.linePaths = linePaths;
    for (const record of records) {
      const { type } = record;
      if (type === SWFShapeRecord.TYPE_STRAIGHTEDGE) {
        this._addLine(record as SWFShapeRecordStraightEdge);
      } else if (type === SWFShapeRecord.TYPE_CURVEDEDGE) {
        this._addCurve(record as SWFShapeRecordCurvedEdge);
      } else if (type === SWFShapeRecord.TYPE_STYLECHANGE) {
        this._changeStyle(record as SWFShapeRecordStyleChange);
      } else if (type === SWFShapeRecord.TYPE_END) {
        // Only an end record or a full reset of styles hands a group over, so the records must
        // finish with their end.
        this._closeRun();
        this._closeGroup();
      }
    }
  }

  private _start(): void {
    this.clean();
    this._fillRuns.clear();
    this._lineRuns.clear();
    this._x = 0;
    this._y = 0;
    this._fillOffset = 0;
    this._lineOffset = 0;
    this._fillStyle0 = 0;
    this._fillStyle1 = 0;
    this._lineStyle = 0;
  }

  private _changeStyle(record: SWFShapeRecordStyleChange): void {
    const { states } = record;
    // Must come before the styles change: the edges drawn so far belong to the old ones.
    if (states & (MOVE_TO | ALL_STYLES)) this._closeRun();
    if (states & NEW_STYLES) this._addStyles(record);
    const { lineStyle, fillStyle0, fillStyle1 } = record;
    // All three styles set to 0 in one record end the group. Setting just one of them to 0 does
    // not.
    if ((states & ALL_STYLES) === ALL_STYLES && (lineStyle | fillStyle0 | fillStyle1) === 0) {
      this._closeGroup();
      this._lineStyle = 0;
      this._fillStyle0 = 0;
      this._fillStyle1 = 0;
    } else {
      // A 0 stays 0, or "no line" would become a real style: with an offset of 3, 2 becomes 5 and
      // 0 remains 0.
      if (states & LINE_STYLE) this._lineStyle = lineStyle && lineStyle + this._lineOffset;
      if (states & FILL_STYLE_0) this._fillStyle0 = fillStyle0 && fillStyle0 + this._fillOffset;
      if (states & FILL_STYLE_1) this._fillStyle1 = fillStyle1 && fillStyle1 + this._fillOffset;
    }
    if (states & MOVE_TO) {
      // Set, not added: despite the name, the distance counts from the origin of the shape.
      this._x = record.moveDeltaX;
      this._y = record.moveDeltaY;
    }
  }

  /** The indexes of this record and of those behind it count from the new styles on. */
  private _addStyles(record: SWFShapeRecordStyleChange): void {
    // Taken before the push: with 3 fills present, index 1 of the new set becomes 4, the fourth in
    // the list. The lists are the caller's own and grow in place.
    this._fillOffset = this.fillStyles.length;
    this._lineOffset = this.lineStyles.length;
    this.fillStyles.push(...record.fillStyles);
    this.lineStyles.push(...record.lineStyles);
  }

  private _addLine(record: SWFShapeRecordStraightEdge): void {
    const fromX = this._x;
    const fromY = this._y;
    const { generalLineFlag, vertLineFlag } = record;
    // A line that is not general moves along one axis only, chosen by vertLineFlag.
    if (generalLineFlag || !vertLineFlag) this._x += record.deltaX;
    if (generalLineFlag || vertLineFlag) this._y += record.deltaY;
    const edge = StraightEdge.__pool.get();
    edge.__setTo(fromX, fromY, this._x, this._y, this._lineStyle, this._fillStyle0);
    this.path.push(edge);
  }

  private _addCurve(record: SWFShapeRecordCurvedEdge): void {
    const fromX = this._x;
    const fromY = this._y;
    // The control point counts from the pen, the anchor from the control point: from (10, 10),
    // deltas (1, -2) and (15, -16) give a control of (11, 8) and an end of (26, -8).
    const controlX = fromX + record.controlDeltaX;
    const controlY = fromY + record.controlDeltaY;
    this._x = controlX + record.anchorDeltaX;
    this._y = controlY + record.anchorDeltaY;
    const edge = CurvedEdge.__pool.get();
    const { _x, _y, _lineStyle, _fillStyle0 } = this;
    edge.__setCurve(fromX, fromY, controlX, controlY, _x, _y, _lineStyle, _fillStyle0);
    this.path.push(edge);
  }

  private _closeRun(): void {
    // Without edges there is no run, as when two style changes follow each other.
    if (this.subPathBegin === this.path.length) return;
    // One run may be filed three times. The side of fillStyle1 is marked to be turned round, so
    // that a fill lies on the same side of all its edges.
    if (this._fillStyle0 !== 0) this._addRun(this._fillRuns, this._fillStyle0, false);
    if (this._fillStyle1 !== 0) this._addRun(this._fillRuns, this._fillStyle1, true);
    if (this._lineStyle !== 0) this._addRun(this._lineRuns, this._lineStyle, false);
    this.subPathBegin = this.path.length;
  }

  private _addRun(map: Runs, style: number, needRevert: boolean): void {
    const run = ShapeSubPath.__pool.get();
    // Both indexes are inclusive.
    run.__setTo(this.path, this.subPathBegin, this.path.length - 1, needRevert);
    const runs = map.get(style);
    if (runs === undefined) map.set(style, [run]);
    else runs.push(run);
  }

  private _closeGroup(): void {
    // Runs are index ranges into the path, so they must be copied out before it is cleaned. A
    // group without edges still adds an empty list to both.
    this.fillPaths.push(this._emit(this._fillRuns));
    this.linePaths.push(this._emit(this._lineRuns));
    this.clean();
  }

  private _emit(map: Runs): EdgeList {
    const edges: EdgeList = [];
    // Compared as numbers, since the default order would put 10 before 2.
    for (const style of [...map.keys()].sort((a, b) => a - b)) {
      for (const run of sortRuns(map.get(style)!)) {
        this._copyRun(run, style, edges);
        ShapeSubPath.__pool.release(run);
      }
    }
    map.clear();
    return edges;
  }

  private _copyRun(run: ShapeSubPath, style: number, edges: EdgeList): void {
    const { path } = this;
    if (run.needRevert) {
      // Both the order and the edges are reversed, so the ends still meet: A to B, B to C becomes
      // C to B, B to A.
      for (let i = run.pathEnd; i >= run.pathBegin; i--) {
        edges.push(path[i].reverseWithNewFillStyle(style));
      }
    } else {
      for (let i = run.pathBegin; i <= run.pathEnd; i++) edges.push(path[i].__clone());
    }
  }
}
