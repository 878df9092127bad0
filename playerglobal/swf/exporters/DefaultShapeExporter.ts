/*
 * Gives a shape export a receiver whose drawing callbacks do nothing until others are assigned.
 * Each callback field starts with the same shared empty function; a subclass puts working ones in
 * during init, and free restores the empty one everywhere. An exporter can therefore be bound,
 * used, freed and bound again.
 */
import { register } from "../../kernel/register";
import { type DefinitionSource, IShapeExporter } from "./IShapeExporter";

type Callback<K extends keyof IShapeExporter> = IShapeExporter[K];

/** Does nothing with a shape. Its callbacks are fields, so that others can stand in for them. */
export class DefaultShapeExporter implements IShapeExporter {
  swf: DefinitionSource | null = null;
  graphics: object | null = null;

  /**
   * Being an own field, this hides a prototype method of the same name. A subclass must assign its
   * version to the instance rather than declare a method.
   */
  beginShape: Callback<"beginShape"> = sEmptyFunction;
  endShape: Callback<"endShape"> = sEmptyFunction;
  beginFills: Callback<"beginFills"> = sEmptyFunction;
  endFills: Callback<"endFills"> = sEmptyFunction;
  beginLines: Callback<"beginLines"> = sEmptyFunction;
  endLines: Callback<"endLines"> = sEmptyFunction;
  beginFill: Callback<"beginFill"> = sEmptyFunction;
  beginGradientFill: Callback<"beginGradientFill"> = sEmptyFunction;
  beginBitmapFill: Callback<"beginBitmapFill"> = sEmptyFunction;
  endFill: Callback<"endFill"> = sEmptyFunction;
  lineStyle: Callback<"lineStyle"> = sEmptyFunction;
  lineGradientStyle: Callback<"lineGradientStyle"> = sEmptyFunction;
  moveTo: Callback<"moveTo"> = sEmptyFunction;
  lineTo: Callback<"lineTo"> = sEmptyFunction;
  curveTo: Callback<"curveTo"> = sEmptyFunction;

  static {
    register(this, "zovir.__native.format.swf.exporters.core::DefaultShapeExporter", {
      implements: [IShapeExporter],
      plain: true,
    });
  }

  init(swf: DefinitionSource | null, graphics: object | null): void {
    this.swf = swf;
    this.graphics = graphics;
  }

  /** Lets go of the file and the drawing, and does nothing again. */
  free(): void {
    this.swf = null;
    this.graphics = null;
    // Assigned callbacks may hold the drawing in their closures, so clearing graphics alone would
    // not let go of it. A callback added to the fields above needs its reset here too.
    this.beginShape = sEmptyFunction;
    this.endShape = sEmptyFunction;
    this.beginFills = sEmptyFunction;
    this.endFills = sEmptyFunction;
    this.beginLines = sEmptyFunction;
    this.endLines = sEmptyFunction;
    this.beginFill = sEmptyFunction;
    this.beginGradientFill = sEmptyFunction;
    this.beginBitmapFill = sEmptyFunction;
    this.endFill = sEmptyFunction;
    this.lineStyle = sEmptyFunction;
    this.lineGradientStyle = sEmptyFunction;
    this.moveTo = sEmptyFunction;
    this.lineTo = sEmptyFunction;
    this.curveTo = sEmptyFunction;
  }
}

function sEmptyFunction(): void {}
