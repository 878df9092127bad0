/*
 * Builds the items of the debug context menu. The function assigned to `debugMenu.items` reads the
 * flags afresh on every call, so the captions of the switches name what a click would do now.
 * Selecting a switch runs its toggle; the entries after them print memory figures and show the
 * compiler's version data.
 */
import { compiler } from "../../kernel/compiler";
import { debugFlags } from "../../render/debugFlags";
import { currentStage } from "../currentStage";
import {
  cacheDisplayObject,
  cacheGraphics,
  noCacheGraphics,
  renderAtlas,
  renderBatch,
  renderDraw,
} from "../debugSwitches";
import { debugMenu } from "../menu/ContextMenu";
import { ContextMenuItem } from "../menu/ContextMenuItem";
import { MemoryManager } from "./MemoryManager";

function toggleStats(): void {
  const stats = currentStage.current?.__stats;
  if (stats) stats.visible = !stats.visible;
}

/** What the debug menu switches: its text, whether it is on, and whether another view is in its way. */
function entries(): [text: string, isOn: boolean, toggle: () => void, isBlocked?: boolean][] {
  const { renderDebug } = debugFlags;
  // The two frame views exclude each other: while one is on, the item of the other is disabled.
  // Without `renderDebug` both count as off, so neither blocks.
  const isDrawn = renderDebug && debugFlags.renderDraw;
  const isBatched = renderDebug && debugFlags.renderBatch;
  const frame = " current WebGL drawing frame";
  return [
    ["Hide/Show  fps monitor.", currentStage.current?.__stats?.visible ?? false, toggleStats],
    [
      "Stop/Start  showing caches of effects and clipping.",
      debugFlags.cacheDebug,
      cacheDisplayObject,
    ],
    ["Stop/Start showing rasterized vector caches.", debugFlags.graphicsDebug, cacheGraphics],
    [
      "Stop/Start showing vector objects drawn via WebGL.",
      debugFlags.simpleGraphicsDebug,
      noCacheGraphics,
    ],
    ["Hide/Show current WebGL batch atlas.", renderDebug && debugFlags.renderAtlas, renderAtlas],
    [`Hide/Show${frame} (use arrows).`, isDrawn, renderDraw, isBatched],
    [`Hide/Show${frame} in batches (use arrows).`, isBatched, renderBatch, isDrawn],
  ];
}

debugMenu.items = (isFirst) => {
  const items = entries().map(([text, isOn, toggle, isBlocked], i) => {
    // Every text must begin with two words joined by a slash, or the match is null and this line
    // throws. "Hide/Show  fps monitor." becomes "x Hide fps monitor." while on and "Show  fps
    // monitor." while off.
    const [, off, on, tail] = /^(\w+)\/(\w+)(.*)$/.exec(text)!;
    const caption = isOn ? `x ${off} ${tail.trimStart()}` : `${on}${tail}`;
    const item = new ContextMenuItem(caption, i === 0 && !isFirst, !isBlocked);
    item.addEventListener("menuItemSelect", () => toggle());
    return item;
  });
  const memory = new ContextMenuItem("Print memory usage statistics.");
  memory.addEventListener("menuItemSelect", () => MemoryManager.print());
  const version = Object.entries(compiler.version).map(([name, value]) => `${name}: ${value}`);
  return [...items, memory, new ContextMenuItem(version.join(", "), true, false)];
};
