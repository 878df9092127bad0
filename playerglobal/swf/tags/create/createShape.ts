/*
 * Turns drawings given as pixel paths into one DefineShape4 tag. createShape hands the drawings in
 * order to a ShapeWriter, which converts positions to twips, appends edge and style records to its
 * shape and widens its bounds along the way. Edges are stored as distances from the pen, so the
 * pen position that the writer keeps has to follow each edge it emits. Bounds are complete only
 * after the last drawing has been added.
 */
import type { int, uint } from "../../../kernel/numbers";
import type { SWFFillStyle } from "../../data/SWFFillStyle";
import type { SWFLineStyle2 } from "../../data/SWFLineStyle2";
import { SWFRectangle } from "../../data/SWFRectangle";
import { SWFShapeRecordCurvedEdge } from "../../data/SWFShapeRecordCurvedEdge";
import { SWFShapeRecordStraightEdge } from "../../data/SWFShapeRecordStraightEdge";
import {
  FILL_STYLE_0,
  FILL_STYLE_1,
  LINE_STYLE,
  MOVE_TO,
  NEW_STYLES,
  SWFShapeRecordStyleChange,
} from "../../data/SWFShapeRecordStyleChange";
import { SWFShapeWithStyle } from "../../data/SWFShapeWithStyle";
import { TagDefineShape4 } from "../shapes/TagDefineShape4";
import { toTwips } from "./styles";

/** In pixels, counted from the shape's origin. */
export type PathStep =
  | readonly ["move", x: number, y: number]
  | readonly ["line", x: number, y: number]
  | readonly ["curve", controlX: number, controlY: number, x: number, y: number]
  | readonly ["close"];

/** A fill ends where it began, also without a "close"; the line does not go along then. */
export interface Drawing {
  readonly path: readonly PathStep[];
  readonly fill?: SWFFillStyle;
  readonly line?: SWFLineStyle2;
}

const USES_SCALING_STROKES = 1;
const USES_NON_SCALING_STROKES = 2;

/** The drawings cover each other in their order. */
export function createShape(characterId: uint, drawings: readonly Drawing[]): TagDefineShape4 {
  const writer = new ShapeWriter();
  for (const drawing of drawings) writer.add(drawing);
  const tag = new TagDefineShape4();
  tag.characterId = characterId;
  tag.shapes = writer.shape;
  tag.edgeBounds = writer.bounds(0);
  // Half of a line's width lies on either side of its edge. A widest line of 25 twips gives 12.5,
  // rounded up to a margin of 13 on all four sides.
  tag.shapeBounds = writer.bounds(Math.ceil(widest(drawings) / 2));
  tag.flags = flagsOf(drawings);
  return tag;
}

function widest(drawings: readonly Drawing[]): int {
  // The leading 0 covers an empty list, for which Math.max would give -Infinity.
  return Math.max(0, ...drawings.map(({ line }) => line?.width ?? 0));
}

function flagsOf(drawings: readonly Drawing[]): uint {
  let flags = 0;
  for (const { line } of drawings) {
    if (!line) continue;
    // One fixed direction is enough to count as non-scaling. Lines of both kinds together set both
    // bits, 1 | 2 = 3.
    const isFixed = line.noHScaleFlag || line.noVScaleFlag;
    flags |= isFixed ? USES_NON_SCALING_STROKES : USES_SCALING_STROKES;
  }
  return flags;
}

class ShapeWriter {
  readonly shape = new SWFShapeWithStyle();
  /**
   * The lists that receive new styles: the shape's own at first, later those of the latest layer.
   * `shape` has to be declared above them, because fields are initialized in order.
   */
  private _fills = this.shape.fillStyles;
  private _lines = this.shape.lineStyles;
  private _x = 0;
  private _y = 0;
  private _startX = 0;
  private _startY = 0;
  private _left = Number.POSITIVE_INFINITY;
  private _top = Number.POSITIVE_INFINITY;
  private _right = Number.NEGATIVE_INFINITY;
  private _bottom = Number.NEGATIVE_INFINITY;

  add({ path, fill, line }: Drawing): void {
    // Within one list of styles all fills lie below all lines.
    if (fill && this._lines.length > 0) this._beginLayer();
    // push returns the new length, which serves as an index counted from 1; 0 means no style. Only
    // `_moveTo` writes these indices to a record, so a path has to begin with a "move" for its
    // styles to apply.
    const fillStyle = fill ? this._fills.push(fill) : 0;
    const lineStyle = line ? this._lines.push(line) : 0;
    // An open line from 0 to 200 leaves the pen at 200 and the start at 0. Without this reset, the
    // first "move" of a filled drawing after it would draw an edge back to 0.
    this._startX = this._x;
    this._startY = this._y;
    for (const step of path) {
      if (step[0] === "move") {
        if (fill) this._closeFill(lineStyle);
        this._moveTo(toTwips(step[1]), toTwips(step[2]), fillStyle, lineStyle);
      } else if (step[0] === "line") {
        this._lineTo(toTwips(step[1]), toTwips(step[2]));
      } else if (step[0] === "curve") {
        const [, controlX, controlY, x, y] = step;
        this._curveTo(toTwips(controlX), toTwips(controlY), toTwips(x), toTwips(y));
      } else {
        this._lineTo(this._startX, this._startY);
      }
    }
    if (fill) this._closeFill(lineStyle);
  }

  bounds(margin: int): SWFRectangle {
    // Left is still Infinity and right -Infinity when no point was included.
    if (this._left > this._right) return SWFRectangle.create(0, 0, 0, 0);
    const { _left, _top, _right, _bottom } = this;
    return SWFRectangle.create(_left - margin, _top - margin, _right + margin, _bottom + margin);
  }

  /**
   * The new lists are empty, so indices start at 1 again and refer to this layer only. A plain
   * fill and a fill with a line can share a layer; a third fill then gets its own, to cover that
   * line.
   */
  private _beginLayer(): void {
    const states = FILL_STYLE_0 | FILL_STYLE_1 | LINE_STYLE | NEW_STYLES;
    const change = new SWFShapeRecordStyleChange(null, states);
    this.shape.records.push(change);
    this._fills = change.fillStyles;
    this._lines = change.lineStyles;
  }

  private _moveTo(x: int, y: int, fillStyle: uint, lineStyle: uint): void {
    const states = MOVE_TO | FILL_STYLE_0 | FILL_STYLE_1 | LINE_STYLE;
    const change = new SWFShapeRecordStyleChange(null, states);
    change.moveDeltaX = x;
    change.moveDeltaY = y;
    change.fillStyle1 = fillStyle;
    change.lineStyle = lineStyle;
    this.shape.records.push(change);
    this._startX = x;
    this._startY = y;
    this._goTo(x, y);
  }

  private _lineTo(x: int, y: int): void {
    const edge = new SWFShapeRecordStraightEdge();
    edge.deltaX = x - this._x;
    edge.deltaY = y - this._y;
    // An edge without length is dropped; the pen is already there.
    if (edge.deltaX === 0 && edge.deltaY === 0) return;
    edge.vertLineFlag = edge.deltaX === 0;
    edge.generalLineFlag = edge.deltaX !== 0 && edge.deltaY !== 0;
    this.shape.records.push(edge);
    this._goTo(x, y);
  }

  private _curveTo(controlX: int, controlY: int, x: int, y: int): void {
    const edge = new SWFShapeRecordCurvedEdge();
    edge.controlDeltaX = controlX - this._x;
    edge.controlDeltaY = controlY - this._y;
    edge.anchorDeltaX = x - controlX;
    edge.anchorDeltaY = y - controlY;
    this.shape.records.push(edge);
    // Has to run before `_goTo`, which overwrites the curve's starting point. The control point
    // itself is not included, since the curve need not reach it.
    this._include(extremum(this._x, controlX, x), extremum(this._y, controlY, y));
    this._goTo(x, y);
  }

  /**
   * Draws the missing edge with the line switched off. The line stays off until the next `_moveTo`
   * selects it again, so this may only run before a move or at the end of a path.
   */
  private _closeFill(lineStyle: uint): void {
    if (this._x === this._startX && this._y === this._startY) return;
    if (lineStyle !== 0) {
      this.shape.records.push(new SWFShapeRecordStyleChange(null, LINE_STYLE));
    }
    this._lineTo(this._startX, this._startY);
  }

  private _goTo(x: int, y: int): void {
    this._x = x;
    this._y = y;
    this._include(x, y);
  }

  private _include(x: int, y: int): void {
    this._left = Math.min(this._left, x);
    this._top = Math.min(this._top, y);
    this._right = Math.max(this._right, x);
    this._bottom = Math.max(this._bottom, y);
  }
}

/** Where a curve turns round; its end where it does not. */
function extremum(from: int, control: int, to: int): int {
  // From 0 over 100 back to 0, turn is -100 / -200 = 0.5 and the curve reaches 50. Evenly spaced
  // points divide by zero; the negated test below also catches the NaN of 0 / 0.
  const turn = (from - control) / (from - 2 * control + to);
  if (!(turn > 0 && turn < 1)) return to;
  return Math.round((1 - turn) ** 2 * from + 2 * turn * (1 - turn) * control + turn ** 2 * to);
}
