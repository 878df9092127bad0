/*
 * Finds the class from which a character is made and has the placer build the object. A linkage
 * name is looked up first in the file's own scope and then more widely, and weighed against the
 * type that the parent declares for the field; where that gives nothing usable, the kind of the
 * tag decides. Results are kept by file hash, so they last until that hash is forgotten. Both the
 * classes and the placer come from `symbolFactory`, and without a placer nothing is created.
 */
import type { DisplayObject } from "../display/DisplayObject";
import type { DisplayObjectContainer } from "../display/DisplayObjectContainer";
import { definition, registeredNameOf, scope } from "../kernel/definitions";
import { logError } from "../kernel/log";
import type { int, uint } from "../kernel/numbers";
import { reflectionHook } from "../kernel/reflectionHook";
import type { ClassObject } from "../kernel/types";
import { iscl } from "../kernel/typeTests";
import type { ApplicationDomain } from "../services/ApplicationDomain";
import { Place } from "./consts/placement";
import { TagType } from "./consts/TagType";
import type { SWFButtonRecord } from "./data/SWFButtonRecord";
import type { ITag } from "./ITag";
import type { SWFTimelineContainer } from "./SWFTimelineContainer";
import { type Definition, type SymbolClasses, symbolFactory } from "./symbolFactory";
import type { TagPlaceObject } from "./tags/placing/TagPlaceObject";
import type { FrameObject } from "./timeline/FrameObject";

type DisplayClass = ClassObject<DisplayObject>;

/** Stands in the cache for names whose class cannot be shown. */
const NO_DISPLAY_CLASS = Symbol("no display class");

/** Classes found so far, by the hash of their file, then by field type and linkage name. */
const foundClasses = new Map<string, Map<string, DisplayClass | typeof NO_DISPLAY_CLASS | null>>();

/**
 * Without this a file loaded again under the same hash would be given the classes found earlier.
 */
export function forgetClasses(hash: string): void {
  foundClasses.delete(hash);
}

/** The runtime's class for each kind of character that can be shown. */
const KINDS: Readonly<Record<uint, keyof Omit<SymbolClasses, "own" | "BitmapData">>> = {
  [TagType.DefineSprite]: "MovieClip",
  [TagType.DefineBitsLossless]: "Bitmap",
  [TagType.DefineBitsLossless2]: "Bitmap",
  [TagType.DefineBits]: "Bitmap",
  [TagType.DefineBitsJPEG2]: "Bitmap",
  [TagType.DefineBitsJPEG3]: "Bitmap",
  [TagType.DefineBitsJPEG4]: "Bitmap",
  [TagType.DefineShape]: "Shape",
  [TagType.DefineShape2]: "Shape",
  [TagType.DefineShape3]: "Shape",
  [TagType.DefineShape4]: "Shape",
  [TagType.DefineText]: "StaticText",
  [TagType.DefineText2]: "StaticText",
  [TagType.DefineEditText]: "DynamicText",
  [TagType.DefineButton2]: "SimpleButton",
  [TagType.DefineMorphShape]: "MorphShape",
  [TagType.DefineMorphShape2]: "MorphShape",
  [TagType.DefineVideoStream]: "Video",
};

/** A main timeline, which is no tag, and a missing character are movie clips. */
export function classByTag(tag: Definition | null): DisplayClass | null {
  const type = (tag as ITag | null)?.type ?? TagType.DefineSprite;
  const kind = KINDS[type];
  // Null for a kind that is not in the table, while the runtime's classes are not there yet, and
  // for a kind whose own class is still null, as text can be.
  return (kind && symbolFactory.classes?.[kind]) ?? null;
}

/** The class by which a character is linked, or else the runtime's class for its kind. */
export function classOf(
  file: SWFTimelineContainer,
  characterId: uint,
  fieldType: string | null,
): DisplayClass | null {
  const tag = file.getDefinitionTag(characterId);
  const name = (file.getSWFAsset(characterId) ?? file.getSWFSymbol(characterId))?.name;
  if (!name) return classByTag(tag);
  const hash = file.getHash() ?? "";
  let known = foundClasses.get(hash);
  if (known === undefined) {
    known = new Map();
    foundClasses.set(hash, known);
  }
  // The field type belongs to the key because one linkage name can lead to different classes in
  // differently declared fields.
  const key = (fieldType ?? "") + name;
  let found = known.get(key);
  if (found === undefined) {
    found = resolve(hash, name, fieldType);
    // An answer found before the runtime's classes arrive is not kept, or it would stay null
    // afterwards. Later failures are kept, so their error is logged once for each key until the
    // hash is forgotten.
    if (symbolFactory.classes) known.set(key, found);
  }
  return found === null || found === NO_DISPLAY_CLASS ? classByTag(tag) : found;
}

/** Null when there is no such class. */
function resolve(
  hash: string,
  name: string,
  fieldType: string | null,
): DisplayClass | typeof NO_DISPLAY_CLASS | null {
  const classes = symbolFactory.classes;
  if (classes === null) return null;
  // The file's own scope goes first, so that two files can use the same name. "Foo" is tried below
  // the hash, as "global.Foo" and as "Foo"; "a.Foo" skips the middle step.
  const candidates = [`${hash}.${name}`, ...(name.includes(".") ? [] : [`global.${name}`]), name];
  let at = candidates.find((candidate) => classAt(candidate) !== null) ?? null;
  let found = at && classAt(at);
  const declaredAt = fieldType && dotted(fieldType);
  const declared = declaredAt && classAt(declaredAt);
  if (declared && iscl(declared, classes.DisplayObject)) {
    // A linked class that extends the declared one stays; an unrelated one gives way to it. If no
    // linked class was found, the declared one is taken only if its prototype has
    // `constructFromTag`.
    const isTaken = found ? !iscl(found, declared) : "constructFromTag" in declared.prototype;
    if (isTaken) {
      found = declared;
      at = declaredAt;
    }
  }
  if (!found) {
    logError(`Error: decompiled class "${name}" wasn't found`);
    return null;
  }
  if (iscl(found, classes.DisplayObject)) return found as DisplayClass;
  // Bitmap data cannot stand on the display list itself, so a Bitmap is made in its place.
  if (iscl(found, classes.BitmapData)) return classes.Bitmap;
  logError(`Error: decompiled class "${at}" is not DisplayObject`);
  // Unlike null, this says that the name was found but is of no use here. `classOf` falls back to
  // the tag's kind in both cases.
  return NO_DISPLAY_CLASS;
}

/** "a.b::C" as "a.b.C", and a class without a package below "global". */
function dotted(fieldType: string): string {
  const path = fieldType.replace("::", ".");
  return path.includes(".") ? path : `global.${path}`;
}

/** A class of the model at a dotted path; classes of the browser do not count. */
function classAt(path: string): ClassObject | null {
  const end = path.lastIndexOf(".");
  // "a.b.C" becomes "a.b::C". A path without a dot gets an empty package, and the replacement
  // below strips that as well as "global", so "global.Foo" is looked up as "Foo".
  const name = `${path.slice(0, Math.max(end, 0))}::${path.slice(end + 1)}`;
  const found = scope(path).value ?? definition(name.replace(/^(?:global)?::/, ""));
  return registeredNameOf(found) === null ? null : (found as ClassObject);
}

/** The type that the parent's class declares for the field in which the child will stand. */
export function fieldTypeOf(
  file: SWFTimelineContainer,
  parent: DisplayObjectContainer | null,
  frameObject: FrameObject | null,
): string | null {
  if (parent === null || frameObject === null) return null;
  const placing = file._tags[frameObject.p] as TagPlaceObject | undefined;
  const naming = file._tags[frameObject.n] as TagPlaceObject | undefined;
  // The name may come from another tag than the one that placed the object, and that tag goes
  // first. Without the NAME flag `instanceName` is ignored.
  const tag = naming ?? placing;
  const name = tag && tag.flags1 & Place.NAME ? tag.instanceName : null;
  return name ? reflectionHook.fieldType(parent, name) : null;
}

export function create(
  file: SWFTimelineContainer,
  characterId: uint,
  parent: DisplayObjectContainer | null,
  index: int,
  frameObject: FrameObject | null,
): DisplayObject | null {
  const cls = classOf(file, characterId, fieldTypeOf(file, parent, frameObject));
  const tag = file.getDefinitionTag(characterId);
  if (cls === null || symbolFactory.placer === null) return null;
  return symbolFactory.placer.create(cls, tag, parent, index, frameObject);
}

export function createInButton(
  file: SWFTimelineContainer,
  characterId: uint,
  parent: DisplayObjectContainer,
  index: int,
  button: DisplayObject,
  record: SWFButtonRecord,
): DisplayObject | null {
  // No field type is passed for a button's child, so the linkage name or the tag's kind alone
  // decides.
  const cls = classOf(file, characterId, null);
  const tag = file.getDefinitionTag(characterId);
  if (cls === null || symbolFactory.placer === null) return null;
  return symbolFactory.placer.createInButton(cls, tag, parent, index, button, record);
}

/** For program code: the runtime's own classes come in a form that builds the symbol. */
export function publicClassOf(
  file: SWFTimelineContainer,
  characterId: uint,
  fieldType: string | null,
): DisplayClass | null {
  const cls = classOf(file, characterId, fieldType);
  const { classes, placer } = symbolFactory;
  // A class that is not among the runtime's own is handed out as it is, and so is any class while
  // there is no placer.
  if (cls === null || placer === null || !classes?.own.has(cls)) return cls;
  return placer.publicClass(cls, file.getDefinitionTag(characterId));
}

export function findDefinition(file: SWFTimelineContainer, name: string): unknown {
  // The file's own domain wins over imported files, which are asked in the order of their tags
  // until one has the name.
  const own = file.getDomainClass()?.currentDomain.__getDefinition(name);
  if (own) return own;
  for (const tag of file._tagsImportAssets) {
    const found = tag.getInstance()?.getSWFClass(name);
    if (found) return found;
  }
  return null;
}

export function domainClassOf(file: SWFTimelineContainer): typeof ApplicationDomain | null {
  const root = scope(file.getHash() ?? "").value;
  // Only an object of the file's own counts as its root. Were the global object let through, the
  // lookup below would search the whole program instead of this file.
  if (typeof root !== "object" || root === null || root === globalThis) return null;
  const found = scope("__internal.zovir.system.ApplicationDomain", root).value;
  return (found as typeof ApplicationDomain | undefined) ?? null;
}
