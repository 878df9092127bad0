import { cpSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { BUNDLE_FILE, scriptOf } from "../../playerglobal/startup/bundleFormat";
import { builtAssets } from "../../tools/builtOnce";
import { pageScript } from "../../tools/pageScript";

const PAGE = `<!doctype html>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Controls</title>
<style>html, body, #game { height: 100%; margin: 0 }</style>
<div id="game"></div>
<script src="demo.js"></script>
<script>createStage({ parent: "game", autoSize: 100 }, null, null, globalThis.whenStarted)</script>
`;

/** Writes the page with the controls, and all that it loads. */
export async function buildDemo(folder: string): Promise<void> {
  // The controls are in the first library. The game's others, and its music, only take time.
  const assets = await builtAssets();
  for (const file of [BUNDLE_FILE, scriptOf(BUNDLE_FILE)]) {
    cpSync(join(assets, file), join(folder, file));
  }
  writeFileSync(join(folder, "demo.js"), await pageScript("controls/testing/program.ts"));
  cpSync("native/built", join(folder, "native/built"), { recursive: true });
  writeFileSync(join(folder, "index.html"), PAGE);
}
