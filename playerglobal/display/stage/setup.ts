/*
 * Opens a stage: it fills the shared hooks, builds the page, connects browser input and puts the
 * program's main class on the stage. The order in openStage matters, because later steps read what
 * earlier ones leave there, such as the page, the frame rate and the fixed orientation. The
 * browser listeners hold no logic of their own beyond dropping echoes of touches; they pass events
 * to the parts that the stage owns. The clock starts only after the program has been constructed
 * and attached.
 */
import { stageHook } from "../../events/stageHook";
import { contextLostHook } from "../../gpu/contextLostHook";
import { constructOn } from "../../kernel/AS3Object";
import { compiler } from "../../kernel/compiler";
import { Error } from "../../kernel/errors/Error";
import { device } from "../../kernel/system/device";
import { frameClock } from "../../render/frameClock";
import { ApplicationDomain } from "../../services/ApplicationDomain";
import { URLRequest } from "../../services/URLRequest";
import type { StageArguments, StageParams } from "../../startup/parts";
import { StageOrientation } from "../constants";
import { currentStage } from "../currentStage";
import { allocateDisplayObject, type DisplayObject } from "../DisplayObject";
import { extras, type TypedEvent } from "../extras";
import { stageSize } from "../geometry/stageSize";
import { LoaderInfo } from "../LoaderInfo";
import type { Stage } from "../Stage";
import { showReloadScreen } from "./contextLost";
import { LongTouch } from "./LongTouch";
import { Page } from "./Page";
import { StageServices } from "./StageServices";
import { setHidden } from "./visibility";

const FALLBACK_SIZE = [650, 500] as const;

type MainClass = new () => DisplayObject;

/** Puts a stage into the page and starts the program on it. */
export function openStage(
  stage: Stage,
  [main, width, height, variables, params]: StageArguments,
): void {
  // Checked before any shared hook is set, so a call without a main class leaves the hooks of a
  // stage opened earlier untouched.
  if (typeof main !== "function") throw new Error("There is no class Main to start.");
  currentStage.current = stage;
  stageSize.current = stage;
  frameClock.stage = stage.mId;
  stageHook.current = new StageServices(stage);
  contextLostHook.current = () => showReloadScreen(stage);
  if (typeof params.base === "string") URLRequest.__base = params.base;

  const size = sizeOf(width, height);
  // A missing or unreadable autoSize gives NaN and so counts as 0, which hands the page a fixed
  // size. With 200 the page gets null instead, while the viewport still receives the size together
  // with the period of 200.
  const period = Number(params.autoSize) || 0;
  const page = new Page(stage.mId, params, period === 0 ? size : null);
  stage._page = page;
  addOverlays(stage, page);
  if (device.mobile && params.mobile) takeMobileOptions(stage, params.mobile);
  listenToPage(stage, page);
  listenToPlayer(stage, page);
  stage.frameRate = Number(compiler.arguments["default-frame-rate"]);
  // Comes after the mobile options, which may have fixed the orientation, and before the viewport
  // opens.
  stage._orientation.update();
  stage._viewport.open(size[0], size[1], period);
  startProgram(stage, main as unknown as MainClass, variables);
  stage._clock.start();
  // The visibilitychange listener reports only later changes, so a page that opens in the
  // background has to be noticed here.
  setHidden(stage, document.hidden);
}

function sizeOf(width: unknown, height: unknown): readonly [number, number] {
  // Each side falls back by itself, and 0 counts as missing. With a width of 0, a height of 300
  // and a default-size of "800 600" the result is 800 by 300; without that default it is 650 by
  // 300.
  const given = String(compiler.arguments["default-size"] ?? "").split(" ");
  return [
    Number(width) || Number(given[0]) || FALLBACK_SIZE[0],
    Number(height) || Number(given[1]) || FALLBACK_SIZE[1],
  ];
}

/** The overlays may come when the stage has long been open. */
export function addOverlays(stage: Stage, { overlays: { panel, stats }, inner }: Page): void {
  // An overlay is made only while the stage has none, so a repeated call keeps the first one. If
  // the extra that makes it is absent the field stays null, and a later call can try again.
  if (panel) stage.__panel ??= extras.panel?.(panel) ?? null;
  if (stats) stage.__stats ??= extras.stats?.(stats) ?? null;
  for (const overlay of [stage.__panel, stage.__stats]) if (overlay) inner.append(overlay.body);
  stage.__stats?.setFrameRate(stage.frameRate);
}

function takeMobileOptions(
  stage: Stage,
  { maximize, orientation }: NonNullable<StageParams["mobile"]>,
): void {
  const { LANDSCAPE, PORTRAIT } = StageOrientation;
  stage._fullScreen.followsPresses = maximize;
  if (orientation === LANDSCAPE || orientation === PORTRAIT) stage._orientation.fixed = orientation;
}

function listenToPage(stage: Stage, page: Page): void {
  page.listen(window, ["resize"], () => {
    stage._orientation.update();
    stage._viewport.wait();
  });
  page.listen<DeviceOrientationEvent>(window, ["deviceorientation"], (event) =>
    stage._orientation.read(event),
  );
  page.listen(document, ["visibilitychange"], () => setHidden(stage, document.hidden));
}

function listenToPlayer(stage: Stage, page: Page): void {
  const { _pointer: pointer, _touches: touches, _keys: keys } = stage;
  const onTouch = (event: TouchEvent): void => touches.handle(event);
  const onMouse = (event: globalThis.MouseEvent): void => {
    // Browsers follow a touch with mouse events of their own, which would make one press count
    // twice.
    if (!touches.isEcho(event)) pointer.handle(event);
  };
  page.listen(page.canvas, ["touchstart"], onTouch);
  page.listen(window, ["touchmove", "touchend", "touchcancel"], onTouch);
  page.listen(page.canvas, ["mousedown", "mouseleave"], onMouse);
  // Moves and releases are heard on the window, so a drag that leaves the canvas is still followed
  // and its release is not lost.
  page.listen(window, ["mousemove", "mouseup"], onMouse);
  // Phones have no menu.
  if (!device.mobile) {
    // The method is taken off its object, so it has to work without being called on a LongTouch.
    const { follow } = new LongTouch();
    page.listen(page.canvas, ["touchstart"], follow);
    page.listen(window, ["touchmove", "touchend", "touchcancel"], follow);
  }
  page.listen<globalThis.MouseEvent>(page.canvas, ["contextmenu", wheelEvent()], (event) =>
    pointer.handle(event),
  );

  page.listen<KeyboardEvent>(document, ["keydown", "keyup"], (event) => keys.handle(event));
  // A key let go while another window has the focus sends no keyup here and would otherwise stay
  // pressed.
  page.listen(window, ["blur"], () => keys.letGo());
  const onTyped = (event: TypedEvent): void => keys.handleTyped(event);
  extras.keyboard?.addEventListener("keydown", onTyped);
  extras.keyboard?.addEventListener("textinput", onTyped);
}

/** The best that the browser has. */
function wheelEvent(): string {
  const offered = ["wheel", "mousewheel"].find((type) => `on${type}` in document);
  return offered ?? "MozMousePixelScroll";
}

/** The program stands on the stage before its constructor runs, as every timeline's objects do. */
function startProgram(stage: Stage, Main: MainClass, variables: unknown): void {
  // Allocation and construction are separate steps: the loader info, the name and the place on the
  // stage are set in between, so the constructor can already use them.
  const program = allocateDisplayObject(Main);
  const info = new LoaderInfo();
  info._content = program;
  info._frameRate = stage.frameRate;
  info._url = info.loaderURL;
  info._applicationDomain = ApplicationDomain.currentDomain;
  // The type of null is "object" too, hence the second test. Anything but an object leaves the
  // parameters as LoaderInfo made them.
  if (typeof variables === "object" && variables !== null) info._parameters = variables;
  program.__internal._loaderInfo = info;
  stage.__internal._loaderInfo = info;
  program.name = "root1";
  stage.__addChildAt(program, 0, true, false);
  constructOn(Main, program);
  // Both broadcasts follow the constructor, which may have added children by then.
  program.__broadcastSetParent(stage, false);
  program.__broadcastSetStage(stage, false, false);
}
