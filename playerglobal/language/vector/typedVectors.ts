import type { Vector3D } from "../../display/geometry/Vector3D";
import { bindTo } from "../../kernel/binding";
import { definition } from "../../kernel/definitions";
import { messageOf } from "../../kernel/errors/messages";
import { TypeError } from "../../kernel/errors/topLevel";
import { int, uint } from "../../kernel/numbers";
import { declareInterface } from "../../kernel/register";
import type { BoundMethod } from "../../kernel/types";
import { as, strict, type TypeOf } from "../../kernel/typeTests";
import type { BitmapData } from "../../render/bitmap/BitmapData";
import type { Vector$any } from "./Vector";
import { type TypedVectorClass, vectorOf } from "./vectorOf";

export type Vector$String = Vector$any<string | null>;
export const Vector$String = vectorOf<string | null>("String", {
  convert: (value) => (value === null || value === undefined ? null : String(value)),
  convertParameter: (value) => as(value, String),
});

export type Vector$Number = Vector$any<number>;
export const Vector$Number = vectorOf<number>("Number", { convert: Number, default: 0 });

export type Vector$uint = Vector$any<number>;
export const Vector$uint = vectorOf<number>("uint", { convert: uint, default: 0 });

export type Vector$int = Vector$any<number>;
export const Vector$int = vectorOf<number>("int", { convert: int, default: 0 });

export type Vector$Boolean = Vector$any<boolean>;
export const Vector$Boolean = vectorOf<boolean>("Boolean", { convert: Boolean, default: false });

/** A plain function is bound to the vector on which it was stored. */
export type Vector$Function = Vector$any<BoundMethod>;
export const Vector$Function = vectorOf<BoundMethod>("Function", {
  convert(value, owner) {
    const method = value as BoundMethod;
    return typeof value === "function" && !method.BoundThis ? bindTo(owner, method) : method;
  },
  convertParameter: (value) => value as BoundMethod,
});

export type Vector$Object = Vector$any;
export const Vector$Object = vectorOf<unknown>("Object", {
  convert: (value) => value ?? null,
  convertParameter: (value) => value,
});

export type Vector$Vector$Number = Vector$any<Vector$Number | null>;
export const Vector$Vector$Number = vectorOf<Vector$Number | null>("Vector$Number", {
  convert: (value) => strict(value, Vector$Number),
});

/**
 * The vector of a class that lives in a higher room: it is looked up when the first object is
 * stored. Null is accepted as well.
 */
function vectorOfClass<T extends object>(
  name: string,
  mark: TypeOf<T> | null = null,
): TypedVectorClass<T | null> {
  let type = mark;
  return vectorOf<T | null>(name, {
    convert(value) {
      if (value === null || value === undefined) return null;
      type ??= definition(name) as TypeOf<T> | null;
      if (type !== null) return strict(value, type);
      throw new TypeError(messageOf(1034, String(value), name.replace("::", ".")), 1034);
    },
  });
}

export type Vector$zovir_DOT_display_DOT_BitmapData = Vector$any<BitmapData | null>;
export const Vector$zovir_DOT_display_DOT_BitmapData = vectorOfClass<BitmapData>(
  "zovir.display::BitmapData",
);

export type Vector$zovir_DOT_geom_DOT_Vector3D = Vector$any<Vector3D | null>;
export const Vector$zovir_DOT_geom_DOT_Vector3D = vectorOfClass<Vector3D>("zovir.geom::Vector3D");

export const Vector$zovir_DOT_display_DOT_IGraphicsData = vectorOfClass(
  "zovir.display::IGraphicsData",
  declareInterface("zovir.display::IGraphicsData"),
);
export const Vector$zovir_DOT_display_DOT_Stage3D = vectorOfClass("zovir.display::Stage3D");
export const Vector$zovir_DOT_display_DOT_NativeWindow = vectorOfClass(
  "zovir.display::NativeWindow",
);
export const Vector$zovir_DOT_text_DOT_engine_DOT_ContentElement = vectorOfClass(
  "zovir.text.engine::ContentElement",
);
export const Vector$zovir_DOT_text_DOT_engine_DOT_TabStop = vectorOfClass(
  "zovir.text.engine::TabStop",
);
export const Vector$zovir_DOT_text_DOT_engine_DOT_TextLineMirrorRegion = vectorOfClass(
  "zovir.text.engine::TextLineMirrorRegion",
);
export const Vector$zovir_DOT_text_DOT_ime_DOT_CompositionAttributeRange = vectorOfClass(
  "zovir.text.ime::CompositionAttributeRange",
);
export const Vector$zovir_DOT_media_DOT_StageWebView = vectorOfClass("zovir.media::StageWebView");
export const Vector$zovir_DOT_system_DOT_Worker = vectorOfClass("zovir.system::Worker");
export const Vector$zovir_DOT_net_DOT_NetStream = vectorOfClass("zovir.net::NetStream");
export const Vector$zovir_DOT_net_DOT_NetworkInterface = vectorOfClass(
  "zovir.net::NetworkInterface",
);
export const Vector$zovir_DOT_net_DOT_InterfaceAddress = vectorOfClass(
  "zovir.net::InterfaceAddress",
);
export const Vector$zovir_DOT_sampler_DOT_ScriptMember = vectorOfClass(
  "zovir.sampler::ScriptMember",
);
export const Vector$zovir_DOT_filesystem_DOT_StorageVolume = vectorOfClass(
  "zovir.filesystem::StorageVolume",
);
export const Vector$zovir_DOT_desktop_DOT_MacFilePromiseWrapper = vectorOfClass(
  "zovir.desktop::MacFilePromiseWrapper",
);
