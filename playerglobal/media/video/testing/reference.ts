/**
 * Prints the checksums of the tests' videos as the program `ffmpeg` decodes them (Debian's package of
 * that name): `npx tsx playerglobal/media/video/testing/reference.ts`.
 */
import { execFileSync } from "node:child_process";
import { HEIGHT, noiseVideo, WIDTH } from "./noiseVideo";

const FRAMES = 12;

// Each codec name has four letters, because it goes into the file as one word of four bytes.
for (const codec of ["VP6F", "VP6A"]) {
  const options = ["-v", "warning", "-f", "avi", "-i", "-", "-f", "framecrc", "-"];
  const input = aviFile(codec, noiseVideo(FRAMES, codec === "VP6A"));
  const lines = execFileSync("ffmpeg", options, { input, encoding: "utf8" });
  // With the m flag the pattern matches at the end of each line, so a sum counts only in last
  // place, and other lines add nothing.
  console.log(codec, Array.from(lines.matchAll(/0x(\w+)$/gm), ([, sum]) => sum).join(" "));
}

function aviFile(codec: string, frames: readonly Uint8Array[]): Uint8Array {
  const count = frames.length;
  const header = words(40000, 0, 0, 0, count, 0, 1, 0, WIDTH, HEIGHT, 0, 0, 0, 0);
  const stream = words("vids", codec, 0, 0, 0, 1, 25, 0, count, 0, 0, 0, 0, 0);
  const format = words(40, WIDTH, HEIGHT, 1 | (24 << 16), codec, 0, 0, 0, 0, 0);
  const description = list("strl", chunk("strh", stream), chunk("strf", format));
  const content = list("movi", ...frames.map((frame) => chunk("00dc", frame)));
  return chunk("RIFF", words("AVI "), list("hdrl", chunk("avih", header), description), content);
}

function list(name: string, ...parts: readonly Uint8Array[]): Uint8Array {
  return chunk("LIST", words(name), ...parts);
}

/**
 * The length leaves out the padding: five bytes of content are announced as 5 and followed by one
 * zero, so that the next chunk begins at an even offset.
 */
function chunk(name: string, ...parts: readonly Uint8Array[]): Uint8Array {
  const content = Buffer.concat(parts);
  return Buffer.concat([words(name, content.length), content, Buffer.alloc(content.length & 1)]);
}

/**
 * Every value takes four bytes, numbers in little-endian order. A text must have exactly four
 * characters, since a longer one would run into the next value's place.
 */
function words(...values: readonly (number | string)[]): Buffer {
  const result = Buffer.alloc(4 * values.length);
  for (const [i, value] of values.entries()) {
    if (typeof value === "string") result.write(value, 4 * i, "latin1");
    else result.writeUInt32LE(value, 4 * i);
  }
  return result;
}
