export { drawAhead, endDrawingAhead } from "../../display/graphics/drawingAhead";
export { constants } from "../../kernel/constants";
export { lazy } from "../../kernel/definitions";
export { libraryReady, whenLibraryReady } from "../../kernel/deliveries";
export { logError, trace } from "../../kernel/log";
export { int, uint } from "../../kernel/numbers";
export { declareInterface, register } from "../../kernel/register";
export { as, is, strict } from "../../kernel/typeTests";
export { Base64 } from "../../language/Base64";
export { RegExp } from "../../language/rare/RegExp";
export {
  Vector$Boolean,
  Vector$Function,
  Vector$int,
  Vector$Number,
  Vector$Object,
  Vector$String,
  Vector$uint,
  Vector$Vector$Number,
  Vector$zovir_DOT_desktop_DOT_MacFilePromiseWrapper,
  Vector$zovir_DOT_display_DOT_BitmapData,
  Vector$zovir_DOT_display_DOT_IGraphicsData,
  Vector$zovir_DOT_display_DOT_NativeWindow,
  Vector$zovir_DOT_display_DOT_Stage3D,
  Vector$zovir_DOT_filesystem_DOT_StorageVolume,
  Vector$zovir_DOT_geom_DOT_Vector3D,
  Vector$zovir_DOT_media_DOT_StageWebView,
  Vector$zovir_DOT_net_DOT_InterfaceAddress,
  Vector$zovir_DOT_net_DOT_NetStream,
  Vector$zovir_DOT_net_DOT_NetworkInterface,
  Vector$zovir_DOT_sampler_DOT_ScriptMember,
  Vector$zovir_DOT_system_DOT_Worker,
  Vector$zovir_DOT_text_DOT_engine_DOT_ContentElement,
  Vector$zovir_DOT_text_DOT_engine_DOT_TabStop,
  Vector$zovir_DOT_text_DOT_engine_DOT_TextLineMirrorRegion,
  Vector$zovir_DOT_text_DOT_ime_DOT_CompositionAttributeRange,
} from "../../language/vector/typedVectors";
export { Vector$any } from "../../language/vector/Vector";
export { mastering } from "../../media/mastering";
