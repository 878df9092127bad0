/*
 * What browsers of 2020 do not know yet; the page's scripts begin with it. The types of the project allow
 * nothing newer than this.
 */

declare global {
  // Readonly and mutable arrays are separate interfaces to TypeScript, so each needs the
  // declarations.
  interface ReadonlyArray<T> {
    findLast<S extends T>(test: (item: T, index: number) => item is S): S | undefined;
    findLast(test: (item: T, index: number) => unknown): T | undefined;
    findLastIndex(test: (item: T, index: number) => unknown): number;
  }
  interface Array<T> {
    findLast<S extends T>(test: (item: T, index: number) => item is S): S | undefined;
    findLast(test: (item: T, index: number) => unknown): T | undefined;
    findLastIndex(test: (item: T, index: number) => unknown): number;
  }
}

/**
 * Adds only what is missing, so the browser's own methods stay. An undefined owner is passed over.
 */
function complete(owner: object | undefined, members: Readonly<Record<string, unknown>>): void {
  for (const [name, value] of Object.entries(members)) {
    if (!owner || name in owner) continue;
    // Not enumerable by default, so a for-in loop over an array does not meet these names.
    Object.defineProperty(owner, name, { value, configurable: true, writable: true });
  }
}

function at(this: ArrayLike<unknown>, index: number): unknown {
  // NaN counts as 0. With three items, -1 becomes place 2, while -5 becomes -2, where nothing is
  // found.
  const place = Math.trunc(index) || 0;
  return this[place < 0 ? place + this.length : place];
}

function findLastIndex<T>(this: readonly T[], test: (item: T, index: number) => unknown): number {
  // An empty array starts at -1, which is also the answer when no item passes; findLast then reads
  // undefined there.
  let i = this.length - 1;
  while (i >= 0 && !test(this[i], i)) i--;
  return i;
}

function findLast<T>(this: readonly T[], test: (item: T, index: number) => unknown): T | undefined {
  return this[findLastIndex.call(this, test as (item: unknown) => unknown)];
}

complete(Array.prototype, { at, findLast, findLastIndex });
// All typed arrays inherit from this one prototype.
complete(Object.getPrototypeOf(Int8Array.prototype), { at });

complete(String.prototype, {
  at,
  replaceAll(this: string, what: string | RegExp, by: string): string {
    if (what instanceof RegExp) return this.replace(what, by);
    // Escapes what a pattern would interpret: "a.b" must not match "axb".
    const text = String(what).replace(/[\\^$.*+?()[\]{}|]/g, "\\$&");
    return this.replace(new RegExp(text, "g"), by);
  },
});

const { hasOwnProperty } = Object.prototype;
complete(Object, {
  // Works for objects without a prototype, too.
  hasOwn: (object: object, key: PropertyKey) => hasOwnProperty.call(object, key),
});

complete(DataView.prototype, {
  setBigUint64(this: DataView, place: number, value: bigint, isLittle = false): void {
    // Cuts the value into two unsigned halves: 0x100000002n gives low 2 and high 1, and -1n gives
    // 0xffffffff twice.
    const [low, high] = [value, value >> 32n].map((part) => Number(BigInt.asUintN(32, part)));
    this.setUint32(place, isLittle ? low : high, isLittle);
    this.setUint32(place + 4, isLittle ? high : low, isLittle);
  },
});

// Where there is no DOM, Element is undefined and this does nothing.
complete(globalThis.Element?.prototype, {
  replaceChildren(this: Element, ...nodes: (string | Node)[]): void {
    this.textContent = "";
    this.append(...nodes);
  },
});

// These let go of nothing: the page takes more memory, and works.
complete(globalThis, {
  WeakRef: class {
    /**
     * A strong reference, so deref never gives undefined.
     */
    constructor(private readonly _target: object) {}
    deref(): object {
      return this._target;
    }
  },
  FinalizationRegistry: class {
    /**
     * The target is not kept, and no cleanup callback ever runs.
     */
    register(): void {}
    unregister(): void {}
  },
});

/**
 * Makes this a module, without which "declare global" is an error.
 */
export {};
