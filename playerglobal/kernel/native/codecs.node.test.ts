/*
 * Runs the shared codec tests in Node, with fixtures read from disk.
 */
import { readFile } from "node:fs/promises";
import { testCodecs } from "./codecs.cases";

testCodecs(
  async (name) => new Uint8Array(await readFile(new URL(`fixtures/${name}`, import.meta.url))),
);
