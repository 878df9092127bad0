export {
  CubeTexture,
  RectangleTexture,
  Texture,
  TextureBase,
  VideoTexture,
} from "../../../display3D/textures";
