/*
 * Turns the callbacks of a shape export into calls on one drawing object. Given a drawing, init
 * replaces most of the inherited empty callbacks with functions bound to it, while bitmap fills
 * are looked up in the file at the moment they are drawn. Freeing puts the empty callbacks back,
 * so init has to run again before the next shape.
 */
import type { Matrix } from "../../display/geometry/Matrix";
import { register } from "../../kernel/register";
import { is } from "../../kernel/typeTests";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import { IDefinitionBitsTag } from "../ITag";
import { DefaultShapeExporter } from "./DefaultShapeExporter";
import type { DefinitionSource, Gradient } from "./IShapeExporter";

/** The unchecked writers of a drawing. */
interface IGraphicsWriter {
  __clear(): void;
  __modified(value: number): void;
  __beginFill(color: number, alpha?: number): void;
  __beginGradientFill(...gradient: Gradient): void;
  __beginBitmapFill(
    bitmap: BitmapData,
    matrix?: Matrix | null,
    repeat?: boolean,
    smooth?: boolean,
  ): void;
  __endFill(): void;
  __lineStyle(
    thickness?: number,
    color?: number,
    alpha?: number,
    pixelHinting?: boolean,
    scaleMode?: string,
    caps?: string | null,
    joints?: string | null,
    miterLimit?: number,
  ): void;
  __lineGradientStyle(...gradient: Gradient): void;
  __moveTo(x: number, y: number): void;
  __lineTo(x: number, y: number): void;
  __curveTo(controlX: number, controlY: number, anchorX: number, anchorY: number): void;
}

/** Draws a shape into a `Graphics`. */
export class AS3GraphicsDataShapeExporter extends DefaultShapeExporter {
  static {
    register(this, "zovir.__native.format.swf.exporters::AS3GraphicsDataShapeExporter", {
      plain: true,
    });
  }

  override init(swf: DefinitionSource | null, graphics: IGraphicsWriter | null): void {
    super.init(swf, graphics);
    // With null the callbacks stay as they are: empty on a new or freed exporter.
    if (graphics !== null) this._bind(graphics);
  }

  private _bind(graphics: IGraphicsWriter): void {
    this.beginShape = () => graphics.__clear();
    this.endShape = () => graphics.__modified(0);
    // Lines end with their group; otherwise the next group's fills would be stroked too.
    this.endLines = () => graphics.__lineStyle(Number.NaN);
    // Bound, because the callbacks are called as methods of the exporter and would otherwise have
    // it as their this.
    this.beginFill = graphics.__beginFill.bind(graphics);
    this.beginGradientFill = graphics.__beginGradientFill.bind(graphics);
    this.endFill = graphics.__endFill.bind(graphics);
    this.lineGradientStyle = graphics.__lineGradientStyle.bind(graphics);
    this.moveTo = graphics.__moveTo.bind(graphics);
    this.lineTo = graphics.__lineTo.bind(graphics);
    this.curveTo = graphics.__curveTo.bind(graphics);
    // A shape names caps for both ends of a line, but the drawing takes one kind. The start's is
    // used; the end's has to be dropped here so that joints and miter land in their places.
    this.lineStyle = (width, color, alpha, hinting, scaleMode, caps, _endCaps, joints, miter) =>
      graphics.__lineStyle(width, color, alpha, hinting, scaleMode, caps, joints, miter);
    this.beginBitmapFill = (bitmapId, matrix, repeat, smooth) => {
      // The file is read at each call, not when binding, so it is the one that init stored last.
      const tag = this.swf?.getDefinitionTag(bitmapId) ?? null;
      // Authoring tools leave fills behind whose bitmap is gone: these show nothing.
      if (!is(tag, IDefinitionBitsTag)) graphics.__beginFill(0, 0);
      else graphics.__beginBitmapFill(tag.getInstance(), matrix, repeat, smooth);
    };
  }
}
