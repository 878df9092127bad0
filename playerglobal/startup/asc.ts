/*
 * Gathers the runtime's modules into one object and publishes it as globalThis.asc for scripts
 * that cannot import. Settings and the error hook go through accessors, so a change on either side
 * is seen on the other. The last statements depend on their order: the page's debug switch is read
 * first, then the runtime's members are laid over the page's object.
 */
import { clipboard } from "../display/pageClipboard";
import { sort, sortOn } from "../kernel/arraySort";
import { scheduler } from "../kernel/async";
import { decodeBase64, decodeBase64Into, decodedSize, encodeBase64 } from "../kernel/base64";
import { areSame } from "../kernel/binding";
import { builtin, relation } from "../kernel/builtin";
import { getCanvas } from "../kernel/canvases";
import { catalog, catalogInfo } from "../kernel/catalog";
import { compiler } from "../kernel/compiler";
import { to } from "../kernel/conversions";
import { definition, ready, scope, whenFirstUsed } from "../kernel/definitions";
import { fatalErrorHook, getErrorHTMLText } from "../kernel/errorScreen";
import { In, of } from "../kernel/iteration";
import { logError } from "../kernel/log";
import { ModuleCPP } from "../kernel/native/ModuleCPP";
import { declareFields, initialize, mapping, provide } from "../kernel/provide";
import { register } from "../kernel/register";
import { scripts } from "../kernel/ScriptLoader";
import { settings } from "../kernel/settings";
import { getLocalStorage } from "../kernel/storage";
import { IDBStorage } from "../kernel/storage/IDBStorage";
import { device } from "../kernel/system/device";
import { userGesture } from "../kernel/system/userGesture";
import { isWebAssemblyUsable } from "../kernel/system/webAssembly";
import { e2e } from "../kernel/thrown";
import { as, is, iscl, strict } from "../kernel/typeTests";
import { parseCSS } from "../kernel/utils/css";
import { EReg } from "../kernel/utils/EReg";
import { MapSimple } from "../kernel/utils/MapSimple";
import { getAbsoluteURL, getDomain, getHostName, getRelativeURL } from "../kernel/utils/url";
import { getMimeType } from "../language/getMimeType";
import { swfRegistry } from "../swf/registry";
import { receive } from "./bundle";
import { getCtx } from "./contexts";
import { createStage, startProject } from "./createStage";
import { getMeta } from "./embed";
import { env, logger } from "./environment";
import { kernel } from "./kernel";
import { parts } from "./parts";

const utils = {
  NATIVE_MAP_AVAILABLE: true,
  MapSimple,
  EReg,
  Base64: { encode: encodeBase64, decode: decodeBase64 },
  Base64ASM: { decodedSize, decode: decodeBase64Into },
  getAbsoluteURL,
  getRelativeURL,
  getHostName,
  getDomain,
  // Asked anew at each access; a plain member would keep the value from start-up.
  get wasGesture() {
    return userGesture.wasGesture;
  },
};

/**
 * The runtime as scripts outside the bundle see it. Our own code imports what it needs. A room that
 * has something to offer here adds its line.
 */
const runtime = {
  get release() {
    return settings.release;
  },
  set release(value) {
    settings.release = value;
  },
  get debug() {
    return settings.debug;
  },
  set debug(value) {
    settings.debug = value;
  },
  get projectName() {
    return settings.projectName;
  },
  set projectName(value) {
    settings.projectName = value;
  },
  get onerror() {
    return fatalErrorHook.current;
  },
  set onerror(value) {
    fatalErrorHook.current = value;
  },
  // An import is a live binding, so the getter also notices a value that is set after this object
  // was built.
  get cppInitialized() {
    return ModuleCPP !== undefined;
  },
  wasmAvailable: isWebAssemblyUsable(),

  // Start-up.
  kernel,
  compiler,
  logger,
  env,
  getCanvas,
  getCtx,
  getErrorHTMLText,
  logError,
  // Browsers refuse this function when it is called as a method of another object, so it is called
  // on globalThis. Looking it up per call also picks up a later replacement.
  requestAnimationFrame: (step: FrameRequestCallback) => globalThis.requestAnimationFrame(step),

  // The class model.
  cl$: register,
  clp$: declareFields,
  clpi$: Object.assign,
  stb: whenFirstUsed,
  st$: ready,
  provide,
  initialize,
  mapping,
  scope,
  definition,
  is,
  as,
  to,
  strict,
  iscl,
  equality__F: areSame,
  in: In,
  In,
  of,
  e2e,
  sort,
  sortOn,

  // Services.
  async: scheduler,
  catalog,
  catalogInfo,
  builtin: Object.assign(builtin, {
    receive,
    // Looked up at the call, because the module that sets parts.constructAssets may run after this
    // one; without it the promise resolves to undefined. Object.assign extends builtin itself, so
    // scripts see the same tables that readBundle fills.
    construct: async () => parts.constructAssets?.(),
  }),
  relation,
  swf: swfRegistry,
  script: scripts,
  getMeta,
  getMimeType,
  clipboard,
  css: { parse: parseCSS },
  storage: { IDBStorage },
  getLocalStorage,
  system: { Capabilities: device },
  utils,
};

/**
 * The declaration uses var, since let or const would not give globalThis a typed property.
 */
declare global {
  /** Only scripts outside the bundle read it. */
  var asc: typeof runtime;
}

/** A page may have put members of its own on the object before, and have turned its switch on. */
settings.debug = globalThis.asc?.debug ?? settings.debug;
// Copies descriptors and not values: Object.assign would call each getter once and store the
// result, and then asc.debug = true would no longer reach settings. Members of the page stay
// unless the runtime has one of the same name. This must follow the line above, because it
// replaces a plain debug value with the accessor.
globalThis.asc = Object.defineProperties(
  globalThis.asc ?? {},
  Object.getOwnPropertyDescriptors(runtime),
);
// These two also become plain globals, so a page can call createStage without going through asc.
Object.assign(globalThis, { createStage, startProject });
