export { IndexBuffer3D, Program3D, VertexBuffer3D } from "../../display3D/buffers";
export { Context3D } from "../../display3D/Context3D";
