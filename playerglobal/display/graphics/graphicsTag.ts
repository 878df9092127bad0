/*
 * Turns the shape tag waiting in a drawing's list into drawing calls, through one exporter that is
 * made on first use and shared by later calls.
 */
import { AS3GraphicsDataShapeExporter } from "../../swf/exporters/AS3GraphicsDataShapeExporter";
import type { DefinitionSource } from "../../swf/exporters/IShapeExporter";
import type { Graphics } from "./Graphics";

let exporter: AS3GraphicsDataShapeExporter | null = null;

/** Reads the pending shape of a drawing into its own list. */
export function readShape(graphics: Graphics): void {
  const { __list } = graphics;
  const { pendingTag, tagRatio } = __list;
  if (pendingTag === null) return;
  // Cleared before the export, so that a call during it returns at once.
  __list.pendingTag = null;
  exporter ??= new AS3GraphicsDataShapeExporter();
  exporter.init(pendingTag.root as DefinitionSource | null, graphics);
  pendingTag.exportShape(exporter, tagRatio);
  exporter.free();
  __list.tag = pendingTag;
  __list.tagRatio = tagRatio;
}
