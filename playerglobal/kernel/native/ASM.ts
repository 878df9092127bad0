/*
 * Hands out and frees buffers in the native module's heap and reports on the blocks in use. The
 * report starts at the last block and follows the links in the block headers back to the first,
 * summing sizes in `Usage` records, one for the total and one for each owner.
 */
import { Error } from "../errors/Error";
import { uint } from "../numbers";
import { register } from "../register";
import { ASMMemOwner } from "./ASMMemOwner";
import { ModuleCPP } from "./ModuleCPP";

/** Words of the header in front of every block of the native heap. */
const GUARD = 0;
const PREVIOUS = 1;
/**
 * Offsets count 32-bit words, so the size lies 12 bytes into the header.
 */
const SIZE = 3;
const OWNER = 4;

/**
 * Exceeds the signed 32-bit range, so it can match only words that are read as unsigned.
 */
const GUARD_VALUE = 0xab2253ab;
/**
 * Limits only the list of single blocks; the sums take in all of them.
 */
const LISTED_BLOCKS = 10;

class Usage {
  size = 0;
  cnt = 0;
  max = 0;

  add(size: number): void {
    this.size += size;
    this.cnt++;
    // The largest single block, not the highest total.
    this.max = Math.max(this.max, size);
  }
}

/** Buffers in the native module's heap. */
export class ASM {
  static _ready = false;
  static _heapSize = 0;

  static {
    register(ASM, "zovir.__native.utils::ASM");
  }

  static ready(): void {
    ASM._ready = true;
  }

  /** Called before the heap grows. */
  static heapRealloc(size: number): void {
    // Only notes the number; `heapSize` measures the current heap view instead.
    ASM._heapSize = uint(size);
  }

  static heapSize(): number {
    return ModuleCPP.HEAPU8.length;
  }

  static heapUsageSize(): number {
    return ModuleCPP.heapUsageSize();
  }

  static heapLastSize(): number {
    return ModuleCPP.heapLastSize();
  }

  /** Never answers 0: it throws when the memory does not suffice. */
  static getBuffer(size: number, owner: number): number {
    // The shift makes an address above 2 GB positive if it arrives as a signed number.
    const address = ModuleCPP.CPPBuffer.getBuffer(size, owner) >>> 0;
    if (address === 0) throw new Error(`Not enough c++ memory to allocate ${size} bytes`);
    return address;
  }

  static freeBuffer(address: number): void {
    ModuleCPP.CPPBuffer.freeBuffer(address);
  }

  /** A report of the blocks in use, the newest first. */
  static toString(): string {
    const total = new Usage();
    const owners = new Map<number, Usage>();
    const newest: string[] = [];
    const words = ModuleCPP.HEAPU32;
    // Links are byte addresses and become word indexes: 4096 gives 1024, with the size at word
    // 1027. A link of 0 ends the walk.
    for (let at = ModuleCPP.heapLastFragment() >>> 2; at !== 0; at = words[at + PREVIOUS] >>> 2) {
      // Tested before the other words are used, since a damaged header could hold a wrong size or
      // link; the whole report is given up then.
      if (words[at + GUARD] !== GUARD_VALUE) throw new Error("c++ memory corruption was detected");
      const size = words[at + SIZE];
      const owner = words[at + OWNER];
      if (total.cnt < LISTED_BLOCKS) {
        newest.push(`\t\t${megabytes(size)} MB - ${ASMMemOwner.toString(owner)}\n`);
      }
      total.add(size);
      if (!owners.has(owner)) owners.set(owner, new Usage());
      owners.get(owner)!.add(size);
    }
    return [
      "ASM memory state:\n",
      `\t size: \t${megabytes(total.size)}MB\n`,
      `\t max: \t${megabytes(total.max)}MB\n`,
      `\t cnt: \t${total.cnt}\n`,
      `\t heap: \t${megabytes(ASM.heapSize())}MB\n`,
      "\towners:\n",
      ...Array.from(owners, ([owner, use]) => ownerLine(owner, use)),
      "\tlast allocations:\n",
      ...newest,
    ].join("");
  }
}

function ownerLine(owner: number, { size, max, cnt }: Usage): string {
  const name = ASMMemOwner.toString(owner);
  return `\t\t${name}: size: \t${megabytes(size)}MB, max: \t${megabytes(max)}MB, cnt: ${cnt}\n`;
}

/** Cut, not rounded, to three decimals. */
function megabytes(bytes: number): number {
  // 1572864 bytes give 1.5, and anything below 1049 bytes gives 0.
  return Math.trunc((bytes / 1048576) * 1000) / 1000;
}
