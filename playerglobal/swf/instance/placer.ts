import { allocateDisplayObject, type DisplayObject } from "../../display/DisplayObject";
import type { DisplayObjectContainer } from "../../display/DisplayObjectContainer";
import { setPublicScope } from "../../display/engine/dirty";
import { treeEvents } from "../../display/engine/treeEvents";
import { constructOn } from "../../kernel/AS3Object";
import { registeredNameOf } from "../../kernel/definitions";
import { logError } from "../../kernel/log";
import type { int } from "../../kernel/numbers";
import { e2e } from "../../kernel/thrown";
import type { ClassObject } from "../../kernel/types";
import type { SWFButtonRecord } from "../data/SWFButtonRecord";
import { type Definition, type SymbolPlacer, symbolFactory } from "../symbolFactory";
import type { FrameObject } from "../timeline/FrameObject";
import type { SymbolObject } from "./SymbolObject";

type DisplayClass = ClassObject<DisplayObject>;

interface Timeline extends DisplayObjectContainer {
  __placeObject?(child: DisplayObject, frameObject: FrameObject | null, replaced: boolean): void;
}
interface Button extends DisplayObject {
  __placeObjectButtonRecord?(child: DisplayObject, record: SWFButtonRecord): void;
}

/** The program itself is "root1". */
let roots = 1;

/**
 * Symbols stand in their parent, named and transformed, before their own constructor runs: that is
 * how the code of a symbol finds its children and its place.
 */
const placer: SymbolPlacer = {
  create(cls, definition, parent, index, frameObject) {
    const object: SymbolObject = allocateDisplayObject(cls);
    start(object, definition, parent, index, frameObject, false);
    return object;
  },

  recreate(object, definition, parent, index, frameObject) {
    start(object, definition, parent, index, frameObject, true);
  },

  createRoot(cls, swf, loader, index, info) {
    const object: SymbolObject = allocateDisplayObject(cls);
    object.__name = `root${++roots}`;
    object.__internal._loaderInfo = info;
    info._content = object;
    object.presetTag?.(swf);
    loader.__addChildAt(object, index, true, false);
    construct(object);
    announce(object, loader);
    return object;
  },

  createInButton(cls, definition, parent, index, button, record) {
    const object: SymbolObject = allocateDisplayObject(cls);
    object.__internal._createdByTimeline = 1;
    object.presetTag?.(definition);
    (button as Button).__placeObjectButtonRecord?.(object, record);
    parent.__addChildAt(object, index, true, false);
    construct(object);
    return object;
  },

  publicClass: publicClassOf,
};
symbolFactory.placer = placer;

/** `isUsed`: what the placement does not speak of is left over from before. */
function start(
  object: SymbolObject,
  definition: Definition | null,
  parent: Timeline | null,
  index: int,
  frameObject: FrameObject | null,
  isUsed: boolean,
): void {
  object.presetTag?.(definition);
  if (parent === null) {
    construct(object);
    return;
  }
  object.__internal._createdByTimeline = 1;
  // The content of an object that was in use before stays as its file has it, however it is placed.
  const scope = setPublicScope(0);
  try {
    parent.__placeObject?.(object, frameObject, isUsed);
  } finally {
    setPublicScope(scope);
  }
  parent.__addChildAt(object, index, true, false);
  construct(object);
  announce(object, parent);
}

/**
 * An error in a symbol's code must not take the timeline down with it. Only such code changes the
 * content of a file: what the runtime's own classes do is that content.
 */
function construct(object: DisplayObject): void {
  const isOwn = symbolFactory.classes?.own.has(object.constructor as DisplayClass);
  const scope = setPublicScope(isOwn ? 0 : 1);
  try {
    constructOn(object.constructor as new () => DisplayObject, object);
  } catch (thrown) {
    logError(e2e(thrown).getStackTrace());
  } finally {
    setPublicScope(scope);
  }
}

/** The object is in its place already, unless its own code has taken it away. */
function announce(object: DisplayObject, parent: DisplayObjectContainer): void {
  const internal = object.__internal;
  if (internal.__parent !== parent) return;
  const scope = setPublicScope(1);
  object.__dispatch(treeEvents.added);
  treeEvents.added.__identity();
  object.__broadcastSetStage(internal._stage, internal.__stagePart, false);
  setPublicScope(scope);
}

const publicClasses = new WeakMap<object, DisplayClass>();

/** Stands for the runtime's class, and builds the symbol of the definition. */
function publicClassOf(cls: DisplayClass, definition: Definition | null): DisplayClass {
  const known = definition && publicClasses.get(definition);
  if (known) return known;
  function Symbol(): DisplayObject {
    return placer.create(cls, definition, null, 0, null);
  }
  Symbol.prototype = cls.prototype;
  Object.setPrototypeOf(Symbol, cls);
  Object.defineProperty(Symbol, "__className", { value: registeredNameOf(cls) });
  const result = Symbol as unknown as DisplayClass;
  if (definition) publicClasses.set(definition, result);
  return result;
}
