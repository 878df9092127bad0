import { register } from "../../kernel/register";
import { extras, type FrameStatistics } from "../extras";
import { type Align, placeInCorner } from "./placeInCorner";

const WIDTH = 250;
const HEIGHT = 100;
/** Above the quick panel. */
const LEVEL = "65";
/** In milliseconds: the least time between two refreshes, and how long frames are counted. */
const REFRESH = 500;
const PERIOD = 1000;
/** How far off the target a value must be to warn. */
const TOLERANCE = 1.4;
/** Fewer frames per second always warn. */
const SLOW = 15;

const WARNING = "rgb(255, 85, 67)";
const ROWS = [
  { color: "rgba(67,255,85,1)", cells: 5 },
  { color: "rgba(67,178,255,1)", cells: 5 },
];

interface Row {
  readonly strip: HTMLElement;
  readonly cells: readonly HTMLElement[];
  readonly color: string;
}

/**
 * A box over the game with the frame rate and the frame time: wanted, measured, and what the time goes
 * to. It has no timer: the stage's reports refresh it.
 */
export class FrameStats implements FrameStatistics {
  readonly body = document.createElement("div");
  private readonly _rows: readonly Row[];
  private _frameRate = 60;
  private _periodStart = performance.now();
  private _refreshed = 0;
  /** Of the period: movie frames run, and reports. */
  private _entered = 0;
  private _rendered = 0;
  private _times: readonly number[] = [0, 0, 0];
  private _draws: readonly number[] = [0, 0, 0];

  static {
    register(FrameStats, "asc.stats::ASCStats", { plain: true });
  }

  constructor(private readonly _align: Align) {
    this.body.style.cssText =
      `position:absolute;left:0;top:0;width:${WIDTH}px;height:${HEIGHT}px;z-index:${LEVEL};` +
      "transform-origin:0 0;pointer-events:none;user-select:none;background:rgba(0,0,0,0.62);" +
      "color:white;font:14px Verdana,sans-serif";
    this._rows = ROWS.map(({ color, cells }) => this._createRow(color, cells));
    const line = document.createElement("div");
    line.style.cssText =
      "position:absolute;left:44%;top:0;width:1px;height:100%;background:rgba(255,255,255,0.2)";
    this.body.append(line);
  }

  get visible(): boolean {
    return this.body.style.display !== "none";
  }
  set visible(value: boolean) {
    this.body.style.display = value ? "" : "none";
  }

  setViewport(x: number, y: number, width: number, _height: number): void {
    const cells = this._rows.flatMap((row) => row.cells);
    placeInCorner(this.body, cells, this._align, x, y, width, width);
  }

  setFrameRate(framesPerSecond: number): void {
    this._frameRate = Math.trunc(framesPerSecond);
    this._check();
  }

  /** Pictures drawn, and the calls for them: batches, and single ones. */
  draw(images: number, batches: number, singles: number): void {
    this._draws = [images, batches, singles].map(Math.trunc);
  }

  frame(frames: number, phases: number, prepare: number, render: number): void {
    this._entered += Math.trunc(frames);
    this._rendered++;
    this._times = [phases, prepare, render];
    if (this.visible) this._check();
  }

  private _check(): void {
    const now = performance.now();
    const isOver = now - this._periodStart >= PERIOD;
    if (!isOver && now - this._refreshed < REFRESH) return;
    this._refresh(now);
    if (!isOver) return;
    this._periodStart = now;
    this._entered = 0;
    this._rendered = 0;
  }

  private _refresh(now: number): void {
    this._refreshed = now;
    const perSecond = 1000 / Math.max(now - this._periodStart, 1);
    const rate = Math.trunc(this._rendered * perSecond);
    const frameTime = Math.round(1000 / this._frameRate);
    const total = Math.trunc(this._times.reduce((sum, time) => sum + time, 0));
    const [images, batches, singles] = this._draws;
    const entered = Math.trunc(this._entered * perSecond);
    const [rates, times] = this._rows;
    show(rates, [this._frameRate, rate, entered, images, `${batches}\n${singles}`]);
    show(times, [frameTime, total, ...this._times.map(Math.trunc)]);
    warn(rates, rate < Math.max(this._frameRate / TOLERANCE, SLOW));
    warn(times, total > frameTime * TOLERANCE);
  }

  private _createRow(color: string, count: number): Row {
    const row = document.createElement("div");
    row.style.cssText = "display:flex;height:50%;align-items:center;text-align:center";
    const strip = document.createElement("div");
    strip.style.cssText = `width:2%;height:100%;background:${color}`;
    const cells = Array.from({ length: count }, (_, i) => {
      const cell = document.createElement("div");
      const look = i === 1 ? `color:${color};font-size:22px` : "";
      const detail = i > 1 ? "color:rgb(190,190,190);font-style:italic" : "";
      cell.style.cssText = `width:19.6%;white-space:pre;${look}${detail}`;
      cell.textContent = "-";
      return cell;
    });
    row.append(strip, ...cells);
    this.body.append(row);
    return { strip, cells, color };
  }
}

function show({ cells }: Row, values: readonly (string | number)[]): void {
  for (const [i, value] of values.entries()) {
    if (cells[i].textContent !== String(value)) cells[i].textContent = String(value);
  }
}

function warn({ strip, cells, color }: Row, isOff: boolean): void {
  const shown = isOff ? WARNING : color;
  strip.style.background = shown;
  cells[1].style.color = shown;
}

/** Nobody asked to see it yet. */
extras.stats = (params) => {
  const stats = new FrameStats((params as { align?: Align }).align ?? "left");
  stats.visible = false;
  return stats;
};
