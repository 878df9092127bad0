/*
 * Reads an SVG drawing as soon as it is constructed and turns it into parts made of filled paths,
 * or refuses it with the place and some advice. Gradients are collected from the whole tree first,
 * as a fill may name one that stands further down. Then style and matrix are handed from each
 * element to those within it. What is left at the ends is drawn into an `Outline`, checked, and
 * given its paint.
 */
import { parseXml, type XmlElement } from "@rgrove/parse-xml";
import { IDENTITY, isFlat, type Matrix, multiply } from "../matrix";
import { Refusal, refusing } from "../Refusal";
import { parseColor, parseShare, withAlpha } from "./colors";
import { drawPath } from "./drawPath";
import type { Fill, Paint } from "./Fill";
import { type GradientSource, readGradient } from "./gradients";
import { Outline } from "./Outline";
import { parseTransform } from "./transforms";
import { overlapsItself } from "./winding";

/** A movable part of a drawing. Its fills are in the space of its own, around its pivot. */
export interface DrawingPart {
  /**
   * The id of the group, or "part" with the position among the parts, counted from 1. No two parts
   * of a drawing share one.
   */
  readonly id: string;
  /** Where the drawing puts it. */
  readonly matrix: Matrix;
  /** Drawn, but not shown until a pose shows it. */
  readonly hidden: boolean;
  readonly fills: readonly Fill[];
}

/**
 * What an element hands down to those within it. The paint stays text until a path needs it, so a
 * gradient can be fitted to the box of that path.
 */
interface Style {
  readonly paint: string;
  readonly opacity: number;
  readonly rule: string;
}

/**
 * What SVG itself starts with when a drawing says nothing.
 */
const START: Style = { paint: "black", opacity: 1, rule: "nonzero" };
/** Programs write them; they draw nothing. */
const SILENT = new Set(["title", "desc", "metadata", "defs", "linearGradient", "radialGradient"]);

/**
 * Found by the name of an element or of an effect, which is why clip paths stand here in both
 * spellings. The advice for `style` also serves elements with a class.
 */
const ADVICE: Readonly<Record<string, string>> = {
  text: "Turn the text into paths, or place a text field in the clip.",
  image: "Draw it with filled paths.",
  use: "Unlink the clone.",
  clipPath: "Cut the paths, or use a mask layer in the clip.",
  "clip-path": "Cut the paths, or use a mask layer in the clip.",
  mask: "Cut the paths, or use a mask layer in the clip.",
  filter: "Draw the effect with filled paths.",
  "mix-blend-mode": "Give the paths the colours that are to be seen.",
  pattern: "Draw the pattern with filled paths.",
  style: "Save the drawing with the styles as attributes.",
  line: "Draw it as a filled outline.",
  polyline: "Draw it as a filled outline.",
};

/** What paths can have in other programs, with the value that changes nothing. */
const EFFECTS = [
  ["clip-path", "none"],
  ["mask", "none"],
  ["filter", "none"],
  ["mix-blend-mode", "normal"],
] as const;

/** Files store the way from point to point, in so many pixels at most. */
const LONGEST_EDGE = 3276;

/**
 * A drawing as vector editors save it. Each group at the top is a part under its id; what stands
 * between groups forms parts of its own.
 */
export class DrawingFile {
  readonly parts: DrawingPart[] = [];
  private readonly _gradients = new Map<string, GradientSource>();

  constructor(
    readonly name: string,
    private readonly _source: string,
  ) {
    // The offsets are needed by `_placeOf`, which counts lines up to the start of an element.
    const { root } = refusing(name, "Save the drawing again.", () =>
      parseXml(this._source, { includeOffsets: true }),
    );
    if (root?.name !== "svg") throw new Refusal(name, "This is no SVG drawing.", "Save it as one.");
    this._collectGradients(root);
    this._readParts(root);
  }

  private _collectGradients(element: XmlElement): void {
    for (const child of elementsOf(element)) {
      const { id } = child.attributes;
      // Gradients count wherever they stand, not just in defs. Of two with the same id the later
      // one wins.
      if (child.name.endsWith("Gradient") && id) this._gradients.set(id, { element: child });
      this._collectGradients(child);
    }
  }

  /**
   * Keeps the order of the drawing: two paths, a group "arm" and another path give "part1" with
   * two fills, "arm" and "part3".
   */
  private _readParts(root: XmlElement): void {
    const style = this._styleOf(root, START);
    let loose: Fill[] | null = null;
    for (const element of elementsOf(root)) {
      if (element.name !== "g") {
        const fills = this._fillsOf(element, IDENTITY, style);
        // A title or a hidden path between two loose ones neither opens a part nor ends the
        // current one.
        if (fills.length === 0) continue;
        if (loose === null) {
          loose = [];
          // The part is added while its list is still empty. It holds this same list, so what is
          // pushed later belongs to it.
          this._addPart(`part${this.parts.length + 1}`, IDENTITY, loose);
        }
        loose.push(...fills);
        continue;
      }
      // Loose paths after this group must not join those before it, or they would change their
      // place in the order.
      loose = null;
      const matrix = this._matrixOf(element);
      const inner = this._styleOf(element, style);
      // A hidden group keeps its part, with no fills. Its own style and transform have been read
      // by now, so faults in them are still refused. The children start from IDENTITY because the
      // matrix of the group belongs to the part; taken into the points as well, it would count
      // twice.
      const fills = isHidden(element)
        ? []
        : elementsOf(element).flatMap((child) => this._fillsOf(child, IDENTITY, inner));
      this._addPart(element.attributes.id ?? `part${this.parts.length + 1}`, matrix, fills);
    }
  }

  private _addPart(id: string, matrix: Matrix, fills: readonly Fill[]): void {
    // Made-up names count too: a loose path followed by a group with the id "part1" is refused.
    if (this.parts.some((part) => part.id === id)) {
      throw new Refusal(this.name, `Two groups are called "${id}".`, "Rename one of them.");
    }
    this.parts.push({ id, matrix, hidden: isFlat(matrix), fills });
  }

  private _fillsOf(element: XmlElement, outer: Matrix, above: Style): Fill[] {
    // Comes before the style is read, so a stroke or an effect on something that is not drawn does
    // no harm. Names with a colon belong to other vocabularies than plain SVG.
    if (SILENT.has(element.name) || element.name.includes(":") || isHidden(element)) return [];
    const style = this._styleOf(element, above);
    const matrix = multiply(outer, this._matrixOf(element));
    if (element.name === "g") {
      // Groups further down form no parts: their fills join those of the group at the top, with
      // the matrices worked into the points.
      return elementsOf(element).flatMap((child) => this._fillsOf(child, matrix, style));
    }
    const outline = new Outline(matrix);
    this._refusing(element, "Draw it again.", () => this._draw(element, outline));
    const { steps } = outline;
    // The outline has been drawn already, so a path that cannot be read is refused even if it has
    // no fill. An unknown paint does not matter at opacity 0.
    if (steps.length === 0 || style.paint === "none" || style.opacity === 0) return [];
    const length = longestEdge(steps);
    // Written with "not" so that NaN is refused as well: `length > LONGEST_EDGE` would be false
    // for it.
    if (!(length <= LONGEST_EDGE)) {
      const advice = `Draw it at most ${LONGEST_EDGE} long.`;
      throw this._refusal(element, `An edge is ${Math.round(length)} long.`, advice);
    }
    // A `Fill` is always painted by the evenodd rule. A nonzero path can pass only if that rule
    // leaves no holes where its parts overlap.
    if (style.rule === "nonzero" && overlapsItself(steps)) {
      const advice = "Unite them, or set fill-rule to evenodd if the holes are meant.";
      throw this._refusal(element, "Parts of the path lie over each other.", advice);
    }
    return [{ steps, paint: this._paintOf(element, style, steps, matrix) }];
  }

  private _draw(element: XmlElement, outline: Outline): void {
    const read = (name: string): number => this._number(element, name);
    const { name, attributes } = element;
    if (name === "path") {
      drawPath(attributes.d ?? "", outline);
    } else if (name === "rect") {
      // As in SVG, a radius that is missing takes the value of the other; if both are missing,
      // both are 0 and the corners are square.
      drawRectangle(outline, read("x"), read("y"), read("width"), read("height"), {
        rx: read(attributes.rx === undefined ? "ry" : "rx"),
        ry: read(attributes.ry === undefined ? "rx" : "ry"),
      });
    } else if (name === "ellipse") {
      outline.ellipse(read("cx"), read("cy"), read("rx"), read("ry"));
    } else if (name === "circle") {
      outline.ellipse(read("cx"), read("cy"), read("r"), read("r"));
    } else if (name === "polygon") {
      // Pairs that follow the first one after M are lines, so "0,0 4,0 4,4" becomes a closed
      // triangle.
      drawPath(`M${attributes.points ?? ""}Z`, outline);
    } else {
      throw this._refusal(element, "This is not drawn.", ADVICE[name] ?? "Remove it.");
    }
  }

  private _paintOf(
    element: XmlElement,
    { paint, opacity }: Style,
    steps: Fill["steps"],
    matrix: Matrix,
  ): Paint {
    const color = parseColor(paint);
    if (color !== null) return { kind: "color", color: withAlpha(color, opacity) };
    // Takes the id with or without quotes. Whatever follows the bracket, such as a substitute
    // colour, is not looked at.
    const id = /^url\(["']?#([^"')]+)["']?\)/.exec(paint)?.[1];
    const source = id === undefined ? undefined : this._gradients.get(id);
    if (source === undefined) {
      throw this._refusal(
        element,
        `The fill "${paint}" is unknown.`,
        "Use a colour or a gradient.",
      );
    }
    return this._refusing(element, "Use a plain gradient.", () =>
      readGradient(source, this._gradients, steps, matrix, opacity),
    );
  }

  private _styleOf(element: XmlElement, above: Style): Style {
    // Declarations in the style attribute come last because they outrank attributes of the same
    // name, as in CSS.
    const values = { ...element.attributes, ...declarations(element.attributes.style) };
    if (values.class !== undefined) throw this._refusal(element, "It has a class.", ADVICE.style);
    // Strokes are not part of `Style`, so a group that has one must be refused here, before its
    // paths lose sight of it. A stroke-width of "0" draws nothing and passes.
    const stroke = values.stroke ?? "none";
    if (stroke !== "none" && values["stroke-width"] !== "0") {
      const advice = "Turn the stroke into a path.";
      throw this._refusal(element, "Strokes have no joins here.", advice);
    }
    for (const [name, none] of EFFECTS) {
      if ((values[name] ?? none) === none) continue;
      throw this._refusal(element, `It has a ${name}.`, ADVICE[name]);
    }
    const share = (name: string, usual: number): number =>
      this._refusing(element, `Give a number for ${name}.`, () => parseShare(values[name], usual));
    const own = share("opacity", 1);
    // Handing the opacity down would fade each path by itself, and where two overlap the lower one
    // would shine through.
    if (own !== 1 && element.name === "g") {
      const advice = "Give its paths an opacity, or fade it in the clip.";
      throw this._refusal(element, "A group cannot be translucent as a whole.", advice);
    }
    return {
      paint: values.fill ?? above.paint,
      opacity: own * share("fill-opacity", above.opacity),
      rule: values["fill-rule"] ?? above.rule,
    };
  }

  private _matrixOf(element: XmlElement): Matrix {
    return this._refusing(element, "Use matrix, translate, rotate, scale.", () =>
      parseTransform(element.attributes.transform ?? ""),
    );
  }

  private _number(element: XmlElement, name: string): number {
    // What is missing counts as 0, and "12px" is 12. Other units, such as "50%", give NaN and are
    // refused.
    const text = element.attributes[name] ?? "0";
    const value = Number(text.replace(/px$/, ""));
    if (Number.isFinite(value)) return value;
    throw this._refusal(element, `${name} is "${text}".`, "Give a number.");
  }

  private _refusal(element: XmlElement, fault: string, advice: string): Refusal {
    return new Refusal(this._placeOf(element), fault, advice);
  }

  private _refusing<T>(element: XmlElement, advice: string, work: () => T): T {
    return refusing(this._placeOf(element), advice, work);
  }

  private _placeOf(element: XmlElement): string {
    const line = this._source.slice(0, element.start).split("\n").length;
    const id = element.attributes.id ? ` id="${element.attributes.id}"` : "";
    return `${this.name}, line ${line}, <${element.name}${id}>`;
  }
}

function drawRectangle(
  outline: Outline,
  x: number,
  y: number,
  width: number,
  height: number,
  corner: { rx: number; ry: number },
): void {
  // Radii reach at most to the middle of a side: 8 on a width of 10 becomes 5, which leaves no
  // straight piece between the corners.
  const rx = Math.min(corner.rx, width / 2);
  const ry = Math.min(corner.ry, height / 2);
  // Leaves the outline without steps, and `_fillsOf` then gives no fill.
  if (width <= 0 || height <= 0) return;
  if (rx === 0 || ry === 0) {
    outline.rectangle(x, y, width, height);
    return;
  }
  const [w, h] = [width - 2 * rx, height - 2 * ry];
  const round = `a${rx} ${ry} 0 0 1`;
  // Runs clockwise from the end of the upper left corner. A rectangle of 10 by 6 at 0, 0 with
  // radii of 2 starts at (2, 0), goes 6 across, turns by an arc to (10, 2), goes 2 down, and so
  // on.
  drawPath(
    `M${x + rx} ${y}h${w}${round} ${rx} ${ry}v${h}${round} ${-rx} ${ry}h${-w}${round} ${-rx} ${-ry}v${-h}${round} ${rx} ${-ry}z`,
    outline,
  );
}

function isHidden({ attributes }: XmlElement): boolean {
  const { display, visibility } = { ...attributes, ...declarations(attributes.style) };
  return display === "none" || visibility === "hidden";
}

/** Across or down. It is no number when a point is none. */
function longestEdge(steps: Fill["steps"]): number {
  let [longest, lastX, lastY] = [0, 0, 0];
  for (const step of steps) {
    if (step[0] === "close") continue;
    // A step ends with its end point, so the control point of a curve does not count. From (0, 0)
    // to (30, 40) the length is 40, the larger of the two ways, not 50.
    const [x, y] = step.slice(-2) as [number, number];
    // A move is no edge, but the next edge starts where it ends.
    const isEdge = step[0] !== "move";
    longest = Math.max(longest, isEdge ? Math.abs(x - lastX) : 0, isEdge ? Math.abs(y - lastY) : 0);
    [lastX, lastY] = [x, y];
  }
  return longest;
}

function declarations(style = ""): Record<string, string> {
  const pairs = style.split(";").map((text) => text.split(":").map((part) => part.trim()));
  // Drops the empty piece after a last semicolon, and also values that hold a colon themselves. Of
  // two declarations with one name the later one wins.
  return Object.fromEntries(pairs.filter((pair) => pair.length === 2));
}

/**
 * Leaves out the text and comments that stand between elements.
 */
function elementsOf(element: XmlElement): XmlElement[] {
  return element.children.filter((child): child is XmlElement => child.type === "element");
}
