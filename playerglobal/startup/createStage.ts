/*
 * Starts the program from a page's call. The shorter entry point only supplies parameters for the
 * other, which sets the error screen and the settings and then runs one chain: kernel, embedded
 * files, main class, stage. Steps without a part to carry them out are skipped. When the chain
 * ends, the loading notice goes, and either the callback gets the stage or the failure goes to the
 * fatal error handler.
 */
import { awaitGraphics } from "../gpu/graphicsOff";
import { compiler } from "../kernel/compiler";
import { definition } from "../kernel/definitions";
import { failFatally, fatalErrorHook, showErrorScreen } from "../kernel/errorScreen";
import { settings } from "../kernel/settings";
import { env, logger } from "./environment";
import { kernel } from "./kernel";
import { parts, type StageParams } from "./parts";

type Callback = (stage: unknown) => void;

/** Starts the program in an element of the page. */
export function startProject(
  parent?: unknown,
  base?: unknown,
  variables?: unknown,
  _attributes?: unknown,
  callback?: unknown,
): void {
  const params: StageParams = {
    parent,
    base,
    autoSize: 300,
    panel: { align: "right", buttons: ["displayState", "sound"] },
    stats: { align: "left" },
    mobile: { orientation: "auto", maximize: true },
  };
  createStage(params, variables, null, callback);
}

/** Hands the stage to the callback; when a step fails, the error screen takes the stage's place. */
export function createStage(
  params?: unknown,
  variables?: unknown,
  _attributes?: unknown,
  callback?: unknown,
): void {
  const known = (typeof params === "object" && params !== null ? params : {}) as StageParams;
  const parent = elementOf(known.parent);
  // Set before the chain starts, so that a failure in its first step already has its screen.
  fatalErrorHook.current = (error) => {
    showErrorScreen(parent, error);
    if (parent !== null) awaitGraphics(parent);
  };
  settings.projectName = "Wumbas";
  compiler.arguments = {
    "default-frame-rate": "24",
    "swf-version": "28",
    "default-size": "650 500",
    locale: "",
  };
  const ready = typeof callback === "function" ? (callback as Callback) : null;
  // The callback and failFatally are given to one then, so an error thrown by the callback does
  // not reach failFatally.
  buildStage(known, variables).finally(endLoading).then(ready, failFatally);
}

async function buildStage(params: StageParams, variables: unknown): Promise<unknown> {
  await kernel();
  // Embedded classes find only files that are constructed, so this comes before Main is looked up.
  await parts.constructAssets?.();
  logger.startProject();
  env.restore();
  const { width, height } = params;
  const main = definition("Main");
  const stage = parts.createStage?.(main, width, height, variables, params);
  // Not awaited: the stage is handed over while later files still arrive.
  parts.followUp?.();
  return stage;
}

/** The page shows until then that it loads; two frames later the stage has its picture. */
function endLoading(): void {
  const remove = (): void => document.getElementById("loading")?.remove();
  requestAnimationFrame(() => requestAnimationFrame(remove));
}

function elementOf(parent: unknown): Element | null {
  const found = typeof parent === "string" ? document.getElementById(parent) : parent;
  return found instanceof Element ? found : null;
}
