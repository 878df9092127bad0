/*
 * A shape whose records are appended by chained calls, for tests that need outlines without a
 * file. The records hold only indexes into the style lists, so styles may be set before or after
 * them. The end record is not added here; the caller pushes it last.
 */
import { SWFFillStyle } from "../data/SWFFillStyle";
import { SWFLineStyle } from "../data/SWFLineStyle";
import { SWFShape } from "../data/SWFShape";
import { SWFShapeRecordCurvedEdge } from "../data/SWFShapeRecordCurvedEdge";
import { SWFShapeRecordStraightEdge } from "../data/SWFShapeRecordStraightEdge";
import {
  FILL_STYLE_0,
  FILL_STYLE_1,
  LINE_STYLE,
  MOVE_TO,
  SWFShapeRecordStyleChange,
} from "../data/SWFShapeRecordStyleChange";

/** Builds the outlines that tests need, in twips. */
export class TestShape extends SWFShape {
  /** Starts an outline; the fills lie to the left and to the right of it. */
  move(x: number, y: number, fillStyle0: number, fillStyle1: number, lineStyle = 0): this {
    // All four states are set, so a 0 clears a style instead of leaving the one before in force.
    // The move counts from the shape's origin, not from the pen.
    const states = MOVE_TO | FILL_STYLE_0 | FILL_STYLE_1 | LINE_STYLE;
    const change = new SWFShapeRecordStyleChange(null, states);
    Object.assign(change, { moveDeltaX: x, moveDeltaY: y, fillStyle0, fillStyle1, lineStyle });
    this.records.push(change);
    return this;
  }

  line(deltaX: number, deltaY: number): this {
    const edge = new SWFShapeRecordStraightEdge();
    this.records.push(Object.assign(edge, { generalLineFlag: true, deltaX, deltaY }));
    return this;
  }

  curve(controlX: number, controlY: number, anchorX: number, anchorY: number): this {
    const edge = new SWFShapeRecordCurvedEdge();
    // The control point is relative to the pen and the anchor to the control point: 400,220 and
    // 400,-220 end 800 to the right at the same height.
    edge.controlDeltaX = controlX;
    edge.controlDeltaY = controlY;
    edge.anchorDeltaX = anchorX;
    edge.anchorDeltaY = anchorY;
    this.records.push(edge);
    return this;
  }

  fills(...colors: number[]): this {
    this.fillStyles = colors.map((rgb) => Object.assign(new SWFFillStyle(), { rgb }));
    return this;
  }

  lines(width: number, color: number): this {
    this.lineStyles = [Object.assign(new SWFLineStyle(), { width, color })];
    return this;
  }
}
