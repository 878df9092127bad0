import { readFileSync } from "node:fs";
import { relative } from "node:path";
import { parseXml } from "@rgrove/parse-xml";
import type { Plugin } from "vite";

/** Levels are read by the page itself, which could not start, and faults in texts would have no place. */
export const checkedData: Plugin = {
  name: "checked-data",
  enforce: "pre",
  load: {
    filter: { id: /\/assets\/.*\.(json|xml\?raw)$/ },
    handler(id) {
      const file = id.replace("?raw", "");
      const text = readFileSync(file, "utf8");
      try {
        if (file.endsWith(".xml")) parseXml(text);
        else JSON.parse(text);
      } catch (error) {
        const { message } = error as Error;
        const [, position] = /at position (\d+)/.exec(message) ?? [];
        const line = position ? `, line ${text.slice(0, Number(position)).split("\n").length}` : "";
        this.error(`${relative(".", file)}${line}: ${message}`);
      }
      return null;
    },
  },
};
