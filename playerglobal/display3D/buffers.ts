/*
 * Wraps the vertex buffers, index buffers and programs of the device in classes that are
 * registered under their zovir.display3D names. The buffers check the class of the data, turn
 * numbers into integers and pass the call on to the native object. Programs do more: their
 * bytecode is translated into GLSL before the device gets it, and the sampler states found on the
 * way follow.
 */
import type { WIndexBuffer3D } from "../gpu/buffers/WIndexBuffer3D";
import type { WVertexBuffer3D } from "../gpu/buffers/WVertexBuffer3D";
import type { WProgram3D } from "../gpu/programs/WProgram3D";
import { AS3Object } from "../kernel/AS3Object";
import { int } from "../kernel/numbers";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { ByteArray } from "../language/ByteArray";
import { Vector$Number, Vector$uint } from "../language/vector/typedVectors";
import { translate } from "./agal/translate";

/** Made by the context, as all classes of this file. */
export class VertexBuffer3D extends AS3Object {
  static {
    register(VertexBuffer3D, "zovir.display3D::VertexBuffer3D");
  }

  /**
   * The native object does the work; this class keeps no state besides it.
   */
  constructor(readonly __native: WVertexBuffer3D) {
    super();
  }

  dispose(): void {
    this.__native.dispose();
  }

  /** Start and count are in vertices. */
  uploadFromVector(data: Vector$Number, start: number, count: number): void {
    // Data passes strict and numbers pass int before the device sees them, as in the other upload
    // methods here.
    this.__native.uploadFromVector(strict(data, Vector$Number), int(start), int(count));
  }

  uploadFromByteArray(data: ByteArray, offset: number, start: number, count: number): void {
    const bytes = strict(data, ByteArray);
    this.__native.uploadFromByteArray(bytes, int(offset), int(start), int(count));
  }
}

export class IndexBuffer3D extends AS3Object {
  static {
    register(IndexBuffer3D, "zovir.display3D::IndexBuffer3D");
  }

  constructor(readonly __native: WIndexBuffer3D) {
    super();
  }

  dispose(): void {
    this.__native.dispose();
  }

  /**
   * Indices come as a vector of unsigned integers, unlike the Number vector of vertices.
   */
  uploadFromVector(data: Vector$uint, start: number, count: number): void {
    this.__native.uploadFromVector(strict(data, Vector$uint), int(start), int(count));
  }

  uploadFromByteArray(data: ByteArray, offset: number, start: number, count: number): void {
    const bytes = strict(data, ByteArray);
    this.__native.uploadFromByteArray(bytes, int(offset), int(start), int(count));
  }
}

export class Program3D extends AS3Object {
  static {
    register(Program3D, "zovir.display3D::Program3D");
  }

  /**
   * The version is that of the device. It must fit __native, because translate chooses the GLSL
   * text by it.
   */
  constructor(
    readonly __native: WProgram3D,
    private readonly _version: number,
  ) {
    super();
  }

  dispose(): void {
    this.__native.dispose();
  }

  /** Takes assembler bytecode. A program that is refused leaves the former one as it was. */
  upload(vertexProgram: ByteArray, fragmentProgram: ByteArray): void {
    // Both programs are translated before __native is touched, so an error in the second cannot
    // leave the first one half installed.
    const vertex = translate(strict(vertexProgram, ByteArray)!, this._version);
    const fragment = translate(strict(fragmentProgram, ByteArray)!, this._version);
    this.__native.uploadFromGLSL(vertex.text, fragment.text);
    // The position in the list is the texture unit. Units the program does not read have no entry
    // and are passed over, so their states are not set here.
    fragment.samplerStates.forEach((state, unit) => {
      if (state) this.__native.__setSamplerState(unit, state);
    });
  }
}
