// Serves the page with the controls, to be looked at on a phone: npx tsx controls/testing/show.ts
import { preview } from "vite";
import { buildDemo } from "./buildDemo";

const FOLDER = "node_modules/.cache/controls-demo";

await buildDemo(FOLDER);
const host = process.env.HOST ?? "localhost";
const port = Number(process.env.PORT ?? 8090);
const server = await preview({
  configFile: false,
  logLevel: "warn",
  build: { outDir: FOLDER },
  preview: { host, port },
});
server.printUrls();
