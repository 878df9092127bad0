/*
 * Feeds short signatures to getMimeType and expects the same type from a raw buffer as from a
 * ByteArray over it.
 */
import { expect, test } from "vitest";
import { ByteArray } from "./ByteArray";
import { getMimeType } from "./getMimeType";

const UNKNOWN = "application/octet-stream";

test.each([
  ["FWS", "application/x-shockwave-zovir"],
  ["\x89PNG\r\n\x1a\n", "image/png"],
  ["GIF89a", "image/gif"],
  ["\xff\xfb", "audio/mpeg"],
  ["\xff\xfc", UNKNOWN],
  ['\xef\xbb\xbf\n<?xml version="1.0"?>\n<!-- a --><levels/>\n', "text/xml"],
  ['<?xml version="1.0"?> <svg/>', "image/svg-xml"],
  ['{"a": 1}', UNKNOWN],
  ["<a", UNKNOWN],
  ["", UNKNOWN],
])("%j is %s", (text, type) => {
  // Maps each character to one byte, so "\xff" becomes 255, where UTF-8 would give two bytes.
  const { buffer } = Uint8Array.from(text, (character) => character.charCodeAt(0));
  expect(getMimeType(buffer)).toBe(type);
  expect(getMimeType(new ByteArray().__fromArrayBuffer(buffer))).toBe(type);
});
