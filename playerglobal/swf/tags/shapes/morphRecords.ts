import { SWFShapeRecord } from "../../data/SWFShapeRecord";
import { SWFShapeRecordCurvedEdge } from "../../data/SWFShapeRecordCurvedEdge";
import { SWFShapeRecordStraightEdge } from "../../data/SWFShapeRecordStraightEdge";
import { MOVE_TO, SWFShapeRecordStyleChange } from "../../data/SWFShapeRecordStyleChange";

class Pen {
  x = 0;
  y = 0;

  moveBy(edge: SWFShapeRecord): void {
    if (edge instanceof SWFShapeRecordCurvedEdge) {
      this.x += edge.controlDeltaX + edge.anchorDeltaX;
      this.y += edge.controlDeltaY + edge.anchorDeltaY;
    } else if (edge instanceof SWFShapeRecordStraightEdge) {
      this.x += edge.deltaX;
      this.y += edge.deltaY;
    }
  }

  moveTo({ states, moveDeltaX, moveDeltaY }: SWFShapeRecordStyleChange): boolean {
    if (!(states & MOVE_TO)) return false;
    this.x = moveDeltaX;
    this.y = moveDeltaY;
    return true;
  }
}

/**
 * The outline between two others, whose edges belong together one by one. The start's records name
 * the styles; where only one of the two outlines moves its pen, its next edge waits for the other.
 */
export function morphRecords(
  start: readonly SWFShapeRecord[],
  end: readonly SWFShapeRecord[],
  ratio: number,
): SWFShapeRecord[] {
  const between = (from: number, to: number) => Math.trunc(from + (to - from) * ratio);
  const startPen = new Pen();
  const endPen = new Pen();
  const pen = new Pen();
  const records: SWFShapeRecord[] = [];
  let i = 0;
  let j = 0;
  while (i < start.length && j < end.length) {
    const from = start[i];
    const to = end[j];
    const fromChange = asStyleChange(from);
    const toChange = asStyleChange(to);
    if (fromChange || toChange) {
      if (fromChange) i++;
      if (toChange) j++;
      const change = fromChange?.clone() ?? new SWFShapeRecordStyleChange();
      const startMoves = fromChange !== null && startPen.moveTo(fromChange);
      const endMoves = toChange !== null && endPen.moveTo(toChange);
      if (startMoves || endMoves) {
        change.moveDeltaX = between(startPen.x, endPen.x);
        change.moveDeltaY = between(startPen.y, endPen.y);
        if (change.moveDeltaX !== pen.x || change.moveDeltaY !== pen.y) change.states |= MOVE_TO;
        pen.moveTo(change);
      }
      records.push(change);
      continue;
    }
    i++;
    j++;
    const ending = [from, to].find(({ type }) => type === SWFShapeRecord.TYPE_END);
    if (ending) {
      records.push(ending);
      break;
    }
    const edge = morphEdge(from, to, between);
    if (edge === null) continue;
    records.push(edge);
    startPen.moveBy(from);
    endPen.moveBy(to);
    pen.moveBy(edge);
  }
  return records;
}

/** Both halves add up to the straight edge. */
export function straightToCurve(edge: SWFShapeRecordStraightEdge): SWFShapeRecordCurvedEdge {
  const curve = new SWFShapeRecordCurvedEdge();
  curve.controlDeltaX = Math.trunc(edge.deltaX / 2);
  curve.controlDeltaY = Math.trunc(edge.deltaY / 2);
  curve.anchorDeltaX = edge.deltaX - curve.controlDeltaX;
  curve.anchorDeltaY = edge.deltaY - curve.controlDeltaY;
  return curve;
}

function asStyleChange(record: SWFShapeRecord): SWFShapeRecordStyleChange | null {
  return record instanceof SWFShapeRecordStyleChange ? record : null;
}

function morphEdge(
  from: SWFShapeRecord,
  to: SWFShapeRecord,
  between: (from: number, to: number) => number,
): SWFShapeRecord | null {
  if (from instanceof SWFShapeRecordStraightEdge && to instanceof SWFShapeRecordStraightEdge) {
    const edge = new SWFShapeRecordStraightEdge();
    edge.generalLineFlag = true;
    edge.deltaX = between(from.deltaX, to.deltaX);
    edge.deltaY = between(from.deltaY, to.deltaY);
    return edge;
  }
  const fromCurve = asCurve(from);
  const toCurve = asCurve(to);
  if (fromCurve === null || toCurve === null) return null;
  const edge = new SWFShapeRecordCurvedEdge();
  edge.controlDeltaX = between(fromCurve.controlDeltaX, toCurve.controlDeltaX);
  edge.controlDeltaY = between(fromCurve.controlDeltaY, toCurve.controlDeltaY);
  edge.anchorDeltaX = between(fromCurve.anchorDeltaX, toCurve.anchorDeltaX);
  edge.anchorDeltaY = between(fromCurve.anchorDeltaY, toCurve.anchorDeltaY);
  return edge;
}

function asCurve(edge: SWFShapeRecord): SWFShapeRecordCurvedEdge | null {
  if (edge instanceof SWFShapeRecordCurvedEdge) return edge;
  return edge instanceof SWFShapeRecordStraightEdge ? straightToCurve(edge) : null;
}
