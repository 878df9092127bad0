/*
 * Checks that imports come to an end even when files import each other. A fake loader follows a
 * table of imports and runs everything synchronously, so outcomes can be compared right after
 * decode returns.
 */
import { afterEach, expect, test } from "vitest";
import { decoders } from "../../decoders";
import { SWF } from "../../SWF";
import { TagImportAssets } from "./imports";

afterEach(() => {
  // The loader is shared by the whole module and would otherwise remain for the next test.
  decoders.file = null;
});

/** Loads files that import each other as the table says, and writes down which. */
function loaderOf(imports: Readonly<Record<string, readonly string[]>>): string[] {
  const loaded: string[] = [];
  decoders.file = {
    load(url, listener) {
      loaded.push(url);
      const swf = fileAt(url);
      let waiting = imports[url].length;
      // Serves success and failure alike, so a refused import still lets its importer complete.
      // That is how the ring unwinds: c is refused a, completes, and then b completes.
      const settle = () => {
        if (--waiting <= 0) listener.complete(swf);
      };
      // A file without imports has nobody to call settle for it.
      if (waiting === 0) settle();
      for (const target of imports[url]) importing(swf, target).decode(settle, settle);
    },
  };
  return loaded;
}

function fileAt(url: string): SWF {
  const swf = new SWF();
  swf.bytesURL = url;
  return swf;
}

function importing(swf: SWF, url: string): TagImportAssets {
  const tag = new TagImportAssets();
  tag.root = swf;
  tag.url = url;
  return tag;
}

// In the last case d is loaded twice, once for b and once for c, because a finished load is not
// reused.
test.each([
  ["itself", { a: ["a"] }, []],
  ["a ring", { a: ["b"], b: ["c"], c: ["a"] }, ["b", "c"]],
  ["one file twice", { a: ["b", "c"], b: ["d"], c: ["d"], d: [] }, ["b", "d", "c", "d"]],
])("a file that imports %s comes to an end", (_, imports, expected) => {
  const loaded = loaderOf(imports);
  const file = fileAt("a");
  const outcomes = imports.a.map((url) => {
    const tag = importing(file, url);
    let outcome = "none";
    tag.decode(
      () => {
        outcome = `loaded ${tag.getInstance()?.bytesURL}`;
      },
      (reason) => {
        outcome = String(reason);
      },
    );
    return outcome;
  });
  expect(loaded).toEqual(expected);
  expect(outcomes).toEqual(
    imports.a.map((url) =>
      url === "a" ? expect.stringContaining("The file a imports itself.") : `loaded ${url}`,
    ),
  );
});

test("without an address there is nothing to import", () => {
  const tag = new TagImportAssets();
  let completed = 0;
  expect(tag.decode(() => completed++)).toBe(0);
  // Completion is reported once, although no loader is set.
  expect([completed, tag.getInstance()]).toEqual([1, null]);
});
