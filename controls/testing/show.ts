// Serves the page with the controls, to be looked at on a phone: npx tsx controls/testing/show.ts
import { addressesFor, serveSite } from "../../tools/serve";
import { buildDemo } from "./buildDemo";

const FOLDER = "node_modules/.cache/controls-demo";

await buildDemo(FOLDER);
const host = process.env.HOST ?? "localhost";
const port = Number(process.env.PORT ?? 8090);
await serveSite(host, port, {}, FOLDER);
console.log(`The controls are at ${addressesFor(host, port).join(" and ")}`);
