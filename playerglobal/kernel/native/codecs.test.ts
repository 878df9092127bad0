/*
 * Runs the shared codec tests in the page, with fixtures fetched; a missing one throws.
 */
import { testCodecs } from "./codecs.cases";

testCodecs(async (name) => {
  const response = await fetch(`/playerglobal/kernel/native/fixtures/${name}`);
  if (!response.ok) throw new globalThis.Error(`${response.url} is missing`);
  return new Uint8Array(await response.arrayBuffer());
});
