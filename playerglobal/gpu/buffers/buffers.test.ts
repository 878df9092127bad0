/*
 * Uploads ranges to vertex and index buffers of a WebGL 2 device and reads them back from the GPU,
 * so the checks see what GL holds. The reads name only a target, so they depend on each upload
 * leaving its buffer bound.
 */
import { expect, test } from "vitest";
import { ByteArray } from "../../language/ByteArray";
import { makeDevice } from "../testing";

test("uploads select a range of their source and replace the whole content", () => {
  const device = makeDevice(2);
  const gl = device.__gl as WebGL2RenderingContext;
  const content = <A extends Float32Array | Uint16Array>(target: number, into: A) => {
    const bytes = gl.getBufferParameter(target, gl.BUFFER_SIZE);
    gl.getBufferSubData(target, 0, into);
    return [...into.subarray(0, bytes / into.BYTES_PER_ELEMENT)];
  };
  const floats = () => content(gl.ARRAY_BUFFER, new Float32Array(30).subarray(0, size()));
  const size = () => gl.getBufferParameter(gl.ARRAY_BUFFER, gl.BUFFER_SIZE) / 4;
  const values = Array.from({ length: 30 }, (_, i) => i);

  const vertices = device.createVertexBuffer(10, 3);
  vertices.uploadFromVector(values, 2, 4);
  expect(floats()).toEqual(values.slice(6, 18));
  vertices.uploadFromTypedArray(new Float32Array(values), 2);
  expect(floats()).toEqual([0, 1]);
  const bytes = new ByteArray();
  bytes.__fromArrayBuffer(new Float32Array(values).buffer);
  vertices.uploadFromByteArray(bytes, 4, 1, 2);
  expect(floats()).toEqual([4, 5, 6, 7, 8, 9]);
  expect(() => vertices.uploadFromByteArray(bytes, 0, 9, 2)).toThrow(globalThis.RangeError);
  // The refused range changed nothing: there are still 2 vertices of 3 floats.
  expect(size()).toBe(6);

  device.createIndexBuffer(3).uploadFromVector([9, 65535, 65536, 7], 1, 3);
  // Start 1 and count 3 skip the 9; 65536 is one too many for 16 bits and wraps to 0.
  expect(content(gl.ELEMENT_ARRAY_BUFFER, new Uint16Array(3))).toEqual([65535, 0, 7]);
});
