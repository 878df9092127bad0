/*
 * Draws two rows of figures about the running movie, one for the rate and one for the time of a
 * frame. Reports add to counters, and a check then decides whether the figures are due. A refresh
 * turns the counters into values per second by the real length of the period, so irregular reports
 * do not distort them. A period that is over is shown first and then starts again from zero.
 */
import { register } from "../../kernel/register";
import { extras, type FrameStatistics } from "../extras";
import { withDefaults } from "./options";
import { type Align, placeInCorner } from "./placeInCorner";

/** Above the quick panel. */
const LEVEL = 65;
/** On narrower pages, which are those of phones, the box keeps the size that it has on a wide one. */
const NARROW = 960;
/**
 * Stands in for the page's width on a narrow page: 1536 / 1920 gives a scale of 0.8, whether the
 * page is 390 or 844 wide.
 */
const READABLE = 1536;

/** Pages may give others. Sizes are in the pixels of a page that is 1920 wide, times in ms. */
const CONFIG = {
  size: { width: 250, height: 100 },
  margin: { x: 0, y: 0 },
  font: { family: "Verdana", size: { main: 14, frameRate: 22, frameTime: 22 } },
  color: {
    main: "rgba(0,0,0,0.62)",
    line: "rgba(255,255,255,0.2)",
    text: {
      main: "white",
      frameRate: "rgba(67,255,85,1)",
      frameTime: "rgba(67,178,255,1)",
      warning: "rgb(255, 85, 67)",
      info: "rgb(190, 190, 190)",
    },
  },
  /** Fewer frames per second always warn; else what is off its target by one of these factors. */
  warning: { frameRateThreshold: 15, frameRate: 1.4, frameTime: 1.4 },
  /** Between two refreshes, and how long frames are counted. */
  time: { updateInterval: 500, resetInterval: 1000 },
};

interface Options {
  readonly align?: Align;
  readonly zIndex?: number;
  readonly config?: unknown;
}

/**
 * cells[1] is the measured figure, which changes colour together with the strip; color is what
 * both return to when a warning ends.
 */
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
  private readonly _config: typeof CONFIG;
  private readonly _rates: Row;
  private readonly _times: Row;
  private _align: Align;
  private _viewport = { x: 0, y: 0, width: 0 };
  private _frameRate = 0;
  private _periodStart: number;
  private _refreshed = 0;
  /** Of the period: movie frames run, and reports. */
  private _entered = 0;
  private _rendered = 0;
  /**
   * Phases, prepare and render of the latest report taken while the box was visible, not averages
   * of the period.
   */
  private _lastTimes: readonly number[] = [0, 0, 0];
  private _draws: readonly number[] = [0, 0, 0];

  static {
    register(FrameStats, "asc.stats::ASCStats", { plain: true });
  }

  constructor({ align = "left", zIndex = LEVEL, config }: Options = {}) {
    this._align = align;
    // Merged in depth: a config that gives only a size.width of 300 keeps the height of 100.
    this._config = withDefaults(CONFIG, config);
    const { size, margin, font, color, time } = this._config;
    this.body.style.cssText =
      `position:absolute;left:0;top:0;width:${size.width}px;height:${size.height}px;` +
      `z-index:${zIndex};transform-origin:0 0;pointer-events:none;user-select:none;` +
      `background:${color.main};color:${color.text.main};` +
      `font:${font.size.main}px ${font.family},sans-serif`;
    const grid = document.createElement("div");
    grid.style.cssText = `position:absolute;left:${margin.x}px;top:${margin.y}px;width:100%;height:100%`;
    this._rates = this._createRow(color.text.frameRate, font.size.frameRate);
    this._times = this._createRow(color.text.frameTime, font.size.frameTime);
    const line = document.createElement("div");
    line.style.cssText = `position:absolute;left:44%;top:0;width:1px;height:100%;background:${color.line}`;
    grid.append(...[this._rates, this._times].map(rowElement), line);
    this.body.append(grid);
    // Puts the start one whole period back, so the check inside setFrameRate finds the period over
    // and fills the cells at once. The rows must exist by then.
    this._periodStart = performance.now() - time.resetInterval;
    this.setFrameRate(60);
    this._place();
  }

  get visible(): boolean {
    return this.body.style.display !== "none";
  }
  set visible(value: boolean) {
    this.body.style.display = value ? "" : "none";
  }

  get align(): Align {
    return this._align;
  }
  set align(value: Align) {
    this._align = value;
    this._place();
  }

  setViewport(x: number, y: number, width: number, _height: number): void {
    this._viewport = { x: Math.trunc(x), y: Math.trunc(y), width: Math.trunc(width) };
    this._place();
  }

  private _place(): void {
    const { x, y, width } = this._viewport;
    const cells = [...this._rates.cells, ...this._times.cells];
    // A width of 0, as before the first viewport, is passed on unchanged; 960 itself counts as
    // wide.
    const length = width > 0 && width < NARROW ? READABLE : width;
    placeInCorner(this.body, cells, this._align, x, y, width, length);
  }

  /**
   * The rate is stored at once but shown only when a refresh is due: 24 set right after
   * construction waits for later reports.
   */
  setFrameRate(framesPerSecond: number): void {
    this._frameRate = Math.trunc(framesPerSecond);
    this._check();
  }

  /** Pictures drawn, and the calls for them: batches, and single ones. */
  draw(images: number, batches: number, singles: number): void {
    this._draws = [images, batches, singles].map(Math.trunc);
  }

  /**
   * A report counts once in _rendered but adds all its movie frames to _entered.
   */
  frame(frames: number, phases: number, prepare: number, render: number): void {
    this._entered += Math.trunc(frames);
    this._rendered++;
    // Hidden, the box goes on counting without a refresh. Once it is shown again, the next refresh
    // divides by the whole time since the period began, so the result is still a true average.
    if (!this.visible) return;
    this._lastTimes = [phases, prepare, render];
    this._check();
  }

  private _check(): void {
    const { updateInterval, resetInterval } = this._config.time;
    const now = performance.now();
    const isOver = now - this._periodStart >= resetInterval;
    // With the defaults one refresh falls in the middle of a period and one at its end. The end
    // refreshes even when the last refresh is less than updateInterval ago.
    if (!isOver && now - this._refreshed < updateInterval) return;
    // Has to run before the reset below, because it reads both counters and the old start.
    this._refresh(now);
    if (!isOver) return;
    this._periodStart = now;
    this._entered = 0;
    this._rendered = 0;
  }

  private _refresh(now: number): void {
    this._refreshed = now;
    const { warning } = this._config;
    // Halfway through a period, 10 reports in 500 ms get a factor of 2 and show as 20. The lower
    // bound of 1 ms prevents a division by zero.
    const perSecond = 1000 / Math.max(now - this._periodStart, 1);
    const rate = Math.trunc(this._rendered * perSecond);
    const entered = Math.trunc(this._entered * perSecond);
    const frameTime = Math.round(1000 / this._frameRate);
    // Cut after adding, so the total can be larger than the sum of the details, which are cut one
    // by one.
    const total = Math.trunc(this._lastTimes.reduce((sum, time) => sum + time, 0));
    const [images, batches, singles] = this._draws;
    show(this._rates, [this._frameRate, rate, entered, images, `${batches}\n${singles}`]);
    show(this._times, [frameTime, total, ...this._lastTimes.map(Math.trunc)]);
    // For 60 wanted frames the limit is 42.9; for 18 the factor alone would give 12.9, so the
    // fixed 15 applies.
    const leastRate = Math.max(this._frameRate / warning.frameRate, warning.frameRateThreshold);
    this._warn(this._rates, rate < leastRate);
    this._warn(this._times, total > frameTime * warning.frameTime);
  }

  private _warn({ strip, cells, color }: Row, isOff: boolean): void {
    const shown = isOff ? this._config.color.text.warning : color;
    strip.style.background = shown;
    cells[1].style.color = shown;
  }

  /** Wanted, measured in large, and three details. */
  private _createRow(color: string, largeSize: number): Row {
    const { info } = this._config.color.text;
    const detail = `color:${info};font-style:italic`;
    const looks = ["", `color:${color};font-size:${largeSize}px`, detail, detail, detail];
    const strip = document.createElement("div");
    strip.style.cssText = "width:2%;height:100%";
    const cells = looks.map((look) => {
      const cell = document.createElement("div");
      // Five cells of 19.6% and the strip's 2% fill the row. The pre setting keeps the line break
      // between batches and singles.
      cell.style.cssText = `width:19.6%;white-space:pre;${look}`;
      return cell;
    });
    return { strip, cells, color };
  }
}

function rowElement({ strip, cells }: Row): HTMLElement {
  const row = document.createElement("div");
  row.style.cssText = "display:flex;height:50%;align-items:center;text-align:center";
  row.append(strip, ...cells);
  return row;
}

function show({ cells }: Row, values: readonly (string | number)[]): void {
  for (const [i, value] of values.entries()) {
    // Setting textContent replaces the text node even if the text is equal, so unchanged cells are
    // left alone.
    if (cells[i].textContent !== String(value)) cells[i].textContent = String(value);
  }
}

/** Nobody asked to see it yet. */
extras.stats = (params) => {
  const stats = new FrameStats(params as Options);
  // Reports are counted from the start all the same; setting visible later is enough to make the
  // figures appear.
  stats.visible = false;
  return stats;
};
