/*
 * Starts the real codec module and checks its initial heap size and one address allocated in it.
 */
import { expect, test } from "vitest";
import { ASM } from "./ASM";
import { startNative } from "./startNative";

test("starts in the page", async () => {
  const module = await startNative();
  expect(ASM.heapSize()).toBe(4259840);
  const address = ASM.getBuffer(16, 1);
  expect(module.HEAPU8.length).toBeGreaterThan(address);
  ASM.freeBuffer(address);
});
