import { stageHook } from "../../events/stageHook";
import { contextLostHook } from "../../gpu/contextLostHook";
import { constructOn } from "../../kernel/AS3Object";
import { getCanvas } from "../../kernel/canvases";
import { compiler } from "../../kernel/compiler";
import { Error } from "../../kernel/errors/Error";
import { device } from "../../kernel/system/device";
import { frameClock } from "../../render/frameClock";
import { ApplicationDomain } from "../../services/ApplicationDomain";
import { Capabilities } from "../../services/Capabilities";
import { URLRequest } from "../../services/URLRequest";
import type { StageArguments, StageParams } from "../../startup/parts";
import { StageOrientation } from "../constants";
import { currentStage } from "../currentStage";
import { allocateDisplayObject, type DisplayObject } from "../DisplayObject";
import { setPublicScope } from "../engine/dirty";
import { extras } from "../extras";
import { stageSize } from "../geometry/stageSize";
import { LoaderInfo } from "../LoaderInfo";
import type { Stage } from "../Stage";
import { showReloadScreen } from "./contextLost";
import { isFullscreenAvailable } from "./fullScreen";
import { StageServices } from "./StageServices";

const FALLBACK_SIZE = [650, 500] as const;

/** Lies above 3D layers and below web pages, both of which are children of the same element. */
const CANVAS_LAYER = "32";

type MainClass = new () => DisplayObject;

/** Puts a stage into the page and starts the program on it. */
export function openStage(
  stage: Stage,
  [main, width, height, variables, params]: StageArguments,
): void {
  if (typeof main !== "function") throw new Error("There is no class Main to start.");
  currentStage.current = stage;
  stageSize.current = stage;
  frameClock.stage = stage.mId;
  stageHook.current = new StageServices(stage);
  contextLostHook.current = () => showReloadScreen(stage);
  if (typeof params.base === "string") URLRequest.__base = params.base;

  takeSize(stage, width, height);
  takeOptions(stage, params);
  buildElements(stage, params);
  listenToPage(stage);
  stage.frameRate = Number(compiler.arguments["default-frame-rate"]);
  startViewport(stage);
  startProgram(stage, main as unknown as MainClass, variables);
  stage.__requestAnimationFrame();
  stage.__onWindowVisibilityCheck();
}

function takeSize(stage: Stage, width: unknown, height: unknown): void {
  const given = String(compiler.arguments["default-size"] ?? "").split(" ");
  stage.__stageWidth = Number(width) || Number(given[0]) || FALLBACK_SIZE[0];
  stage.__stageHeight = Number(height) || Number(given[1]) || FALLBACK_SIZE[1];
}

function takeOptions(stage: Stage, { autoSize, mobile }: StageParams): void {
  stage.__autoSizeTime = Number(autoSize) || 0;
  stage.__allowFullscreen = isFullscreenAvailable();
  if (!device.mobile || !mobile) return;
  stage.__maximize = mobile.maximize;
  const { LANDSCAPE, PORTRAIT } = StageOrientation;
  const isFixed = mobile.orientation === LANDSCAPE || mobile.orientation === PORTRAIT;
  stage.__fixedOrientation = isFixed ? mobile.orientation : null;
}

/** The outer element is the stage as the page sees it; the inner one may be turned inside of it. */
function buildElements(stage: Stage, params: StageParams): void {
  const { parent } = params;
  const found = typeof parent === "string" ? document.getElementById(parent) : parent;
  stage.__parentElement = found instanceof HTMLElement ? found : null;
  const outer = document.createElement("div");
  const isSized = stage.__autoSizeTime === 0;
  outer.style.cssText =
    "position:relative;overflow:hidden;touch-action:none;user-select:none;" +
    "-webkit-user-select:none;-webkit-touch-callout:none;-webkit-tap-highlight-color:transparent;" +
    (isSized
      ? `width:${stage.__stageWidth}px;height:${stage.__stageHeight}px`
      : "width:100%;height:100%");
  const inner = document.createElement("div");
  inner.style.cssText = "position:absolute;left:0;top:0;width:100%;height:100%";
  outer.append(inner);
  stage.__body = outer;
  stage.__bodyInternal = inner;
  stage.__parentElement?.append(outer);
  const { panel, stats } = params;
  if (panel && extras.panel) stage.__panel = extras.panel(panel);
  if (stats && extras.stats) stage.__stats = extras.stats(stats);
  if (stage.__panel) inner.append(stage.__panel.body);
  if (stage.__stats) inner.append(stage.__stats.body);
}

function listenToPage(stage: Stage): void {
  window.addEventListener("resize", () => stage.__onWindowResize());
  window.addEventListener("deviceorientation", (event) => stage.__onWindowOrientation(event));
  document.addEventListener("visibilitychange", () => stage.__onWindowVisibilityCheck());
}

/** The program finds the stage at its size from the start. */
function startViewport(stage: Stage): void {
  const ratio = Capabilities.__getPixelAspectRatio();
  stage.__viewportPixelAspectRatio = ratio;
  stage.__viewportWidth = Math.round(stage.__stageWidth * ratio);
  stage.__viewportHeight = Math.round(stage.__stageHeight * ratio);
  stage.__pageWidth = stage.__viewportWidth;
  stage.__pageHeight = stage.__viewportHeight;
  stage.__lastPixelAspectRatio = ratio;
  stage.__onWindowResize();
  stage.__autoSizeApply = true;
  stage.__updateDOM();
  stage.__updateBodyTransform();
}

/** Hands the canvas, which was there before the stage, to the page and to the player's hands. */
export function openCanvas(stage: Stage): HTMLCanvasElement {
  const canvas = getCanvas(stage.mId);
  canvas.style.cssText = `position:absolute;left:0;top:0;display:block;z-index:${CANVAS_LAYER}`;
  stage.__bodyInternal!.prepend(canvas);
  listenToInput(stage, canvas);
  return canvas;
}

/** Browsers ignore `preventDefault` of listeners on the window that do not say so before. */
const ACTIVE = { passive: false };

function listenToInput(stage: Stage, canvas: HTMLCanvasElement): void {
  const onPointer = (event: TouchEvent | globalThis.MouseEvent): void =>
    stage.__onTouchOrMouseEvent(event);
  const onMouse = (event: globalThis.Event): void => {
    setPublicScope(1);
    stage.__onMouseEvent(event as globalThis.MouseEvent);
  };
  const onKey = (event: KeyboardEvent): void => stage.__onKeyEvent(event);
  for (const type of ["touchstart", "mousedown", "mouseleave"] as const) {
    canvas.addEventListener(type, onPointer, ACTIVE);
  }
  for (const type of ["touchmove", "touchend", "touchcancel", "mousemove", "mouseup"] as const) {
    window.addEventListener(type, onPointer, ACTIVE);
  }
  canvas.addEventListener("contextmenu", onMouse);
  document.addEventListener(wheelEvent(), onMouse, ACTIVE);
  document.addEventListener("keydown", onKey);
  document.addEventListener("keyup", onKey);
  extras.keyboard?.addEventListener("keydown", (event) => stage.__onNativeKeyboradEvent(event));
  extras.keyboard?.addEventListener("textinput", (event) => stage.__onNativeKeyboradEvent(event));
}

/** The best that the browser has. */
function wheelEvent(): string {
  const offered = ["wheel", "mousewheel"].find((type) => `on${type}` in document);
  return offered ?? "MozMousePixelScroll";
}

/** The program stands on the stage before its constructor runs, as every timeline's objects do. */
function startProgram(stage: Stage, Main: MainClass, variables: unknown): void {
  const program = allocateDisplayObject(Main);
  const info = new LoaderInfo();
  info._content = program;
  info._frameRate = stage._frameRate;
  info._url = info.loaderURL;
  info._applicationDomain = ApplicationDomain.currentDomain;
  if (typeof variables === "object" && variables !== null) info._parameters = variables;
  program.__internal._loaderInfo = info;
  stage.__internal._loaderInfo = info;
  program.name = "root1";
  stage.__addChildAt(program, 0, true, false);
  constructOn(Main, program);
  program.__broadcastSetParent(stage, false);
  program.__broadcastSetStage(stage, false, false);
}
