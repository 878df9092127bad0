export { NativeWindow } from "../../air/desktop/NativeWindow";
export { NativeWindowInitOptions } from "../../air/desktop/NativeWindowInitOptions";
export { Screen } from "../../air/desktop/Screen";
export { AVM1Movie } from "../../display/AVM1Movie";
export { Bitmap } from "../../display/Bitmap";
export {
  ActionScriptVersion,
  BitmapDataChannel,
  BitmapEncodingColorSpace,
  BlendMode,
  CapsStyle,
  ColorCorrection,
  ColorCorrectionSupport,
  FocusDirection,
  GradientType,
  InterpolationMethod,
  JointStyle,
  LineScaleMode,
  NativeWindowDisplayState,
  NativeWindowRenderMode,
  NativeWindowResize,
  NativeWindowSystemChrome,
  NativeWindowType,
  PixelSnapping,
  RenderingMode,
  StageAlign,
  StageAspectRatio,
  StageBatch,
  StageBrowserScroll,
  StageDisplayState,
  StageOrientation,
  StageQuality,
  StageScaleMode,
  SWFVersion,
  TriangleCulling,
} from "../../display/constants";
export { DisplayObject } from "../../display/DisplayObject";
export { DisplayObjectContainer } from "../../display/DisplayObjectContainer";
export { Graphics } from "../../display/graphics/Graphics";
export {
  GraphicsBitmapFill,
  GraphicsEndFill,
  GraphicsGradientFill,
  GraphicsPath,
  GraphicsPathCommand,
  GraphicsShaderFill,
  GraphicsSolidFill,
  GraphicsStroke,
  GraphicsTrianglePath,
  IGraphicsData,
  IGraphicsFill,
  IGraphicsPath,
  IGraphicsStroke,
} from "../../display/graphics/graphicsData";
export { InteractiveObject } from "../../display/InteractiveObject";
export { Loader } from "../../display/Loader";
export { LoaderInfo } from "../../display/LoaderInfo";
export { MorphShape } from "../../display/MorphShape";
export { MovieClip } from "../../display/MovieClip";
export { NativeMenu, NativeMenuItem } from "../../display/menu/NativeMenu";
export { Scene } from "../../display/Scene";
export { Shape } from "../../display/Shape";
export { SimpleButton } from "../../display/SimpleButton";
export { Sprite } from "../../display/Sprite";
export { Stage } from "../../display/Stage";
export { Stage3D } from "../../display3D/Stage3D";
export {
  ShaderParameterType,
  ShaderPrecision,
  SpreadMethod,
} from "../../filters/kernels/constants";
export { Shader } from "../../filters/kernels/Shader";
export { ShaderData } from "../../filters/kernels/ShaderData";
export { ShaderInput } from "../../filters/kernels/ShaderInput";
export { ShaderJob } from "../../filters/kernels/ShaderJob";
export { ShaderParameter } from "../../filters/kernels/ShaderParameter";
export { BitmapData } from "../../render/bitmap/BitmapData";
export {
  JPEGEncoderOptions,
  JPEGXREncoderOptions,
  PNGEncoderOptions,
} from "../../render/bitmap/encoderOptions";
export { IBitmapDrawable } from "../../render/bitmap/IBitmapDrawable";
export { FrameLabel } from "../../swf/FrameLabel";
