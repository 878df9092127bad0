import { builtin, relation } from "../kernel/builtin";
import { nextArrival } from "../kernel/deliveries";
import { trace } from "../kernel/log";
import type { int } from "../kernel/numbers";
import { libraryId } from "./libraryId";
import type { SWF } from "./SWF";
import { SWFTimelineContainer } from "./SWFTimelineContainer";
import type { Definition } from "./symbolFactory";
import { registeredSWFs } from "./usage";

let lastUid = 0;

function log(action: string, hash: string, uid: int): void {
  const total = registeredSWFs.size;
  trace(`[swf] ${action} with hash: ${hash}, uid: ${uid} (total registered: ${total})`);
}

function tagIn(id: string, symbolName: string): Definition | null {
  const file = builtin.files[id]?.instance;
  if (!(file instanceof SWFTimelineContainer)) return null;
  const characterId =
    file.getSWFSymbol(symbolName)?.tagId ?? file.getSWFAsset(symbolName)?.characterId;
  return characterId === undefined ? null : file.getDefinitionTag(characterId);
}

/** All files in use, embedded libraries and loaded movies alike. */
export const swfRegistry = {
  /** Names the library of the bytes; see `libraryId`. */
  hash: libraryId,

  /** The address of a file that was made from bytes alone; null when the bundle knows none. */
  url(id: string): string | null {
    return relation.compressed[id] ?? null;
  },

  /** Answers the number under which the file is known. */
  register(swf: SWF): int {
    const hash = swf.getHash() ?? "";
    if (swf.uid === undefined) {
      swf.uid = ++lastUid;
      registeredSWFs.set(swf.uid, swf);
      log("register", hash, swf.uid);
    }
    builtin.files[hash] ??= { instance: swf, runtime: true };
    return swf.uid;
  },

  unregister(swf: SWF | null): void {
    const hash = swf?.getHash();
    if (!swf || !hash) return;
    if (swf.uid !== undefined && registeredSWFs.delete(swf.uid)) log("unregister", hash, swf.uid);
    const file = builtin.files[hash];
    if (!file?.runtime) return;
    // The same file may have been loaded twice.
    const other = [...registeredSWFs.values()].find((each) => each.getHash() === hash);
    if (other) file.instance = other;
    else delete builtin.files[hash];
  },

  get __instancesUids(): int[] {
    return [...registeredSWFs.keys()];
  },

  iterate(callback: (swf: SWF) => void): void {
    registeredSWFs.forEach(callback);
  },

  /** What a symbol of a library is made from; null when the library has no such symbol. */
  tag(id: string, symbolName: string, _mode: 1 = 1): Definition | null {
    const parts = relation.parts[id];
    if (parts === undefined) return tagIn(id, symbolName);
    for (const part of [id, ...parts]) {
      const found = tagIn(part, symbolName);
      if (found !== null) return found;
    }
    return null;
  },

  /** The same, as soon as the part of the library has come that brings it. */
  async arrivingTag(id: string, symbolName: string): Promise<Definition | null> {
    let found = this.tag(id, symbolName);
    while (found === null && (await nextArrival())) found = this.tag(id, symbolName);
    return found;
  },
};
