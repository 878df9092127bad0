/** "\0asm" and version 1: the smallest module there is. */
const EMPTY_MODULE = Uint8Array.of(0, 0x61, 0x73, 0x6d, 1, 0, 0, 0);

/** Versions of Chrome on Android whose WebAssembly fails on larger modules. */
const FAULTY_CHROMES = [91, 92];

export function isWebAssemblyUsable(userAgent = globalThis.navigator?.userAgent ?? ""): boolean {
  if (userAgent.includes("Android")) {
    const version = Number(/Chrome.(\d+)/.exec(userAgent)?.[1]);
    if (FAULTY_CHROMES.includes(version)) return false;
  }
  try {
    const module = new WebAssembly.Module(EMPTY_MODULE);
    return new WebAssembly.Instance(module) instanceof WebAssembly.Instance;
  } catch {
    return false;
  }
}
