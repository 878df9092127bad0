export { IndexBuffer3D, Program3D, VertexBuffer3D } from "../../display3D/buffers";
export { Context3D } from "../../display3D/Context3D";
export {
  Context3DBlendEquation,
  Context3DBlendFactor,
  Context3DBufferUsage,
  Context3DCompareMode,
  Context3DMipFilter,
  Context3DProfile,
  Context3DProgramType,
  Context3DStencilAction,
  Context3DTextureFilter,
  Context3DTextureFormat,
  Context3DTriangleFace,
  Context3DVertexBufferFormat,
  Context3DWrapMode,
} from "../../display3D/enumerations";
