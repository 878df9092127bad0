/*
 * Defines the vector classes for particular element types, each made by `vectorOf` from a few
 * conversion rules. A value stored through a vector's methods passes `convert`, except that
 * `insertAt` uses `convertParameter` where one is given; a plain write to `vector[i]` passes
 * neither. The numeric and Boolean classes name a default for new slots, the others leave them
 * absent. Element classes from elsewhere are imported as types only, and `vectorOfClass` finds
 * them by name when they are needed. Each class shares its name with the type of its instances, so
 * one import serves for both.
 */
import type { NativeWindow } from "../../air/desktop/NativeWindow";
import type { MacFilePromiseWrapper } from "../../air/files/promises";
import type { StorageVolume } from "../../air/files/volumes";
import type { StageWebView } from "../../air/media/StageWebView";
import type { ScriptMember } from "../../air/sampler";
import type { Vector3D } from "../../display/geometry/Vector3D";
import type { IGraphicsData } from "../../display/graphics/graphicsData";
import type { Stage3D } from "../../display3D/Stage3D";
import { bindTo } from "../../kernel/binding";
import { definition } from "../../kernel/definitions";
import { messageOf } from "../../kernel/errors/messages";
import { TypeError } from "../../kernel/errors/topLevel";
import { int, uint } from "../../kernel/numbers";
import { declareInterface } from "../../kernel/register";
import type { BoundMethod } from "../../kernel/types";
import { as, strict, type TypeOf } from "../../kernel/typeTests";
import type { NetStream } from "../../media/video/NetStream";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { InterfaceAddress, NetworkInterface } from "../../services/network/interfaces";
import type { Worker } from "../../services/system/workers";
import type { ContentElement } from "../../text/engine/lines/ContentElement";
import type { TextLineMirrorRegion } from "../../text/engine/lines/TextLineMirrorRegion";
import type { TabStop } from "../../text/engine/TabStop";
import { type TypedVectorClass, vectorOf } from "./vectorOf";

export type Vector$String = InstanceType<typeof Vector$String>;
export const Vector$String = vectorOf("String", {
  // Null and undefined both become null, not the words "null" and "undefined"; the number 5
  // becomes "5".
  convert: (value): string | null => (value === null || value === undefined ? null : String(value)),
  // `insertAt` takes another path than `push`: its argument goes through `as` and is not turned
  // into text here.
  convertParameter: (value) => as(value, String),
});

export type Vector$Number = InstanceType<typeof Vector$Number>;
/**
 * The default fills new slots and answers `__get` where nothing is stored. It does not replace a
 * stored undefined, which `Number` turns into NaN.
 */
export const Vector$Number = vectorOf("Number", { convert: Number, default: 0 });

export type Vector$uint = InstanceType<typeof Vector$uint>;
/**
 * Negative numbers wrap around: -1 is stored as 4294967295. NaN becomes 0.
 */
export const Vector$uint = vectorOf("uint", { convert: uint, default: 0 });

export type Vector$int = InstanceType<typeof Vector$int>;
/**
 * The fraction is dropped, so 3.7 is stored as 3; null becomes 0.
 */
export const Vector$int = vectorOf("int", { convert: int, default: 0 });

export type Vector$Boolean = InstanceType<typeof Vector$Boolean>;
/**
 * The string "0" is stored as true, because only an empty string counts as false; null becomes
 * false as well.
 */
export const Vector$Boolean = vectorOf("Boolean", { convert: Boolean, default: false });

/** A plain function is bound to the vector on which it was stored. */
export type Vector$Function = InstanceType<typeof Vector$Function>;
export const Vector$Function = vectorOf("Function", {
  // The owner is the vector itself in `push` and `__set`, but the vector's class in `create` and
  // `from`, so that is what a plain function gets bound to there.
  convert(value, owner) {
    const method = value as BoundMethod;
    // A method that is already bound is stored as it is, so storing it again keeps its identity
    // and its first receiver. Values that are no functions, null among them, pass unchanged.
    return typeof value === "function" && !method.BoundThis ? bindTo(owner, method) : method;
  },
  // With `insertAt` a function is stored as given, without being bound to the vector.
  convertParameter: (value) => value as BoundMethod,
});

export type Vector$Object = InstanceType<typeof Vector$Object>;
/**
 * Any value is accepted. The two rules differ only for undefined: `push` stores null in its place,
 * `insertAt` keeps it.
 */
export const Vector$Object = vectorOf("Object", {
  convert: (value) => value ?? null,
  convertParameter: (value) => value,
});

export type Vector$Vector$Number = InstanceType<typeof Vector$Vector$Number>;
/**
 * The elements must themselves be number vectors; a plain array is not converted into one. There
 * is no default, so the slots of a new outer vector hold no inner vectors.
 */
export const Vector$Vector$Number = vectorOf("Vector$Number", {
  convert: (value) => strict(value, Vector$Number),
});

/** Classes of higher rooms. */
interface Elements {
  "zovir.display::BitmapData": BitmapData;
  "zovir.display::IGraphicsData": IGraphicsData;
  "zovir.display::NativeWindow": NativeWindow;
  "zovir.display::Stage3D": Stage3D;
  "zovir.geom::Vector3D": Vector3D;
  "zovir.text.engine::ContentElement": ContentElement;
  "zovir.text.engine::TabStop": TabStop;
  "zovir.text.engine::TextLineMirrorRegion": TextLineMirrorRegion;
  "zovir.text.ime::CompositionAttributeRange": object;
  "zovir.media::StageWebView": StageWebView;
  "zovir.system::Worker": Worker;
  "zovir.net::NetStream": NetStream;
  "zovir.net::NetworkInterface": NetworkInterface;
  "zovir.net::InterfaceAddress": InterfaceAddress;
  "zovir.sampler::ScriptMember": ScriptMember;
  "zovir.filesystem::StorageVolume": StorageVolume;
  "zovir.desktop::MacFilePromiseWrapper": MacFilePromiseWrapper;
}

/** The class of the elements is looked up when the first object is stored. Null is accepted as well. */
function vectorOfClass<Name extends keyof Elements>(
  name: Name,
  mark: TypeOf<Elements[Name]> | null = null,
): TypedVectorClass<Name, Elements[Name] | null> {
  // Kept once for each vector class, so that all its vectors share the result of a single
  // successful lookup.
  let type = mark;
  return vectorOf(name, {
    convert(value): Elements[Name] | null {
      // Tested before the lookup, so nulls can be stored even while the element class is not
      // defined. Undefined is stored as null.
      if (value === null || value === undefined) return null;
      // A lookup that gives null is not remembered: the next object stored tries again.
      type ??= definition(name) as TypeOf<Elements[Name]> | null;
      if (type !== null) return strict(value, type);
      // Without a class there is nothing to check against, so the object is refused here. The
      // message spells "zovir.net::NetStream" as "zovir.net.NetStream".
      throw new TypeError(messageOf(1034, String(value), name.replace("::", ".")), 1034);
    },
  });
}

export type Vector$zovir_DOT_display_DOT_BitmapData = InstanceType<
  typeof Vector$zovir_DOT_display_DOT_BitmapData
>;
/**
 * The exported name has to agree with the one `vectorOf` derives for registration:
 * "zovir.display::BitmapData" gives "zovir_DOT_display_DOT_BitmapData" after the dollar sign.
 */
export const Vector$zovir_DOT_display_DOT_BitmapData = vectorOfClass("zovir.display::BitmapData");

export type Vector$zovir_DOT_display_DOT_IGraphicsData = InstanceType<
  typeof Vector$zovir_DOT_display_DOT_IGraphicsData
>;
/**
 * The interface is declared here and its mark handed over, so the check does not wait for a lookup
 * by name.
 */
export const Vector$zovir_DOT_display_DOT_IGraphicsData = vectorOfClass(
  "zovir.display::IGraphicsData",
  declareInterface("zovir.display::IGraphicsData"),
);

export type Vector$zovir_DOT_display_DOT_NativeWindow = InstanceType<
  typeof Vector$zovir_DOT_display_DOT_NativeWindow
>;
export const Vector$zovir_DOT_display_DOT_NativeWindow = vectorOfClass(
  "zovir.display::NativeWindow",
);

export type Vector$zovir_DOT_display_DOT_Stage3D = InstanceType<
  typeof Vector$zovir_DOT_display_DOT_Stage3D
>;
export const Vector$zovir_DOT_display_DOT_Stage3D = vectorOfClass("zovir.display::Stage3D");

export type Vector$zovir_DOT_geom_DOT_Vector3D = InstanceType<
  typeof Vector$zovir_DOT_geom_DOT_Vector3D
>;
/**
 * Objects of another class are refused, even a `Point`, which has coordinates too.
 */
export const Vector$zovir_DOT_geom_DOT_Vector3D = vectorOfClass("zovir.geom::Vector3D");

export type Vector$zovir_DOT_text_DOT_engine_DOT_ContentElement = InstanceType<
  typeof Vector$zovir_DOT_text_DOT_engine_DOT_ContentElement
>;
export const Vector$zovir_DOT_text_DOT_engine_DOT_ContentElement = vectorOfClass(
  "zovir.text.engine::ContentElement",
);

export type Vector$zovir_DOT_text_DOT_engine_DOT_TabStop = InstanceType<
  typeof Vector$zovir_DOT_text_DOT_engine_DOT_TabStop
>;
/**
 * As no separate parameter rule is given, `insertAt` checks its element just as `push` does.
 */
export const Vector$zovir_DOT_text_DOT_engine_DOT_TabStop = vectorOfClass(
  "zovir.text.engine::TabStop",
);

export type Vector$zovir_DOT_text_DOT_engine_DOT_TextLineMirrorRegion = InstanceType<
  typeof Vector$zovir_DOT_text_DOT_engine_DOT_TextLineMirrorRegion
>;
export const Vector$zovir_DOT_text_DOT_engine_DOT_TextLineMirrorRegion = vectorOfClass(
  "zovir.text.engine::TextLineMirrorRegion",
);

export type Vector$zovir_DOT_text_DOT_ime_DOT_CompositionAttributeRange = InstanceType<
  typeof Vector$zovir_DOT_text_DOT_ime_DOT_CompositionAttributeRange
>;
/**
 * The element type is merely `object`, so the compiler accepts any object; the class is checked by
 * its name at run time.
 */
export const Vector$zovir_DOT_text_DOT_ime_DOT_CompositionAttributeRange = vectorOfClass(
  "zovir.text.ime::CompositionAttributeRange",
);

export type Vector$zovir_DOT_media_DOT_StageWebView = InstanceType<
  typeof Vector$zovir_DOT_media_DOT_StageWebView
>;
export const Vector$zovir_DOT_media_DOT_StageWebView = vectorOfClass("zovir.media::StageWebView");

export type Vector$zovir_DOT_system_DOT_Worker = InstanceType<
  typeof Vector$zovir_DOT_system_DOT_Worker
>;
export const Vector$zovir_DOT_system_DOT_Worker = vectorOfClass("zovir.system::Worker");

export type Vector$zovir_DOT_net_DOT_NetStream = InstanceType<
  typeof Vector$zovir_DOT_net_DOT_NetStream
>;
/**
 * A new vector of length 2 has two absent slots, which read as undefined. Null appears only once
 * it has been stored.
 */
export const Vector$zovir_DOT_net_DOT_NetStream = vectorOfClass("zovir.net::NetStream");

export type Vector$zovir_DOT_net_DOT_NetworkInterface = InstanceType<
  typeof Vector$zovir_DOT_net_DOT_NetworkInterface
>;
export const Vector$zovir_DOT_net_DOT_NetworkInterface = vectorOfClass(
  "zovir.net::NetworkInterface",
);

export type Vector$zovir_DOT_net_DOT_InterfaceAddress = InstanceType<
  typeof Vector$zovir_DOT_net_DOT_InterfaceAddress
>;
/**
 * `concat` accepts vectors of this class only. One made for `NetworkInterface` is refused as a
 * whole, even when it is empty.
 */
export const Vector$zovir_DOT_net_DOT_InterfaceAddress = vectorOfClass(
  "zovir.net::InterfaceAddress",
);

export type Vector$zovir_DOT_sampler_DOT_ScriptMember = InstanceType<
  typeof Vector$zovir_DOT_sampler_DOT_ScriptMember
>;
export const Vector$zovir_DOT_sampler_DOT_ScriptMember = vectorOfClass(
  "zovir.sampler::ScriptMember",
);

export type Vector$zovir_DOT_filesystem_DOT_StorageVolume = InstanceType<
  typeof Vector$zovir_DOT_filesystem_DOT_StorageVolume
>;
export const Vector$zovir_DOT_filesystem_DOT_StorageVolume = vectorOfClass(
  "zovir.filesystem::StorageVolume",
);

export type Vector$zovir_DOT_desktop_DOT_MacFilePromiseWrapper = InstanceType<
  typeof Vector$zovir_DOT_desktop_DOT_MacFilePromiseWrapper
>;
/**
 * `from` converts the elements in order, so the first object of another class ends the call with
 * an error.
 */
export const Vector$zovir_DOT_desktop_DOT_MacFilePromiseWrapper = vectorOfClass(
  "zovir.desktop::MacFilePromiseWrapper",
);
