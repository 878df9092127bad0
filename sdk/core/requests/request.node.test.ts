/*
 * Checks in a real browser which closing events a `RequestLoader` tells for each kind of reply. A
 * local server takes the status from the path, except for three paths that break off, stall or
 * stay silent. The bundled module is put into a page of that server, and each case records there
 * what it hears.
 */
import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import type { Page } from "playwright";
import { afterAll, beforeAll, test } from "vitest";
import { pageScript } from "../../../tools/pageScript";
import { closePages, testBrowser } from "../../../tools/testBrowser";

let server: Server;
let page: Page;

beforeAll(async () => {
  server = createServer(({ url = "", method }, answer) => {
    // "/404" gives 404; "/" gives 0, which becomes 200 below.
    const status = Number(url.slice(1));
    if (url === "/silent") return;
    if (url === "/half" || url === "/stalled") {
      // Twelve of the 100 promised bytes arrive. "/half" then loses its connection, which is a
      // network error, while "/stalled" stays open until the loader's time limit.
      answer.writeHead(200, { "Content-Length": 100 });
      answer.write("half a reply");
      if (url === "/half") setTimeout(() => answer.destroy(), 50);
      return;
    }
    answer
      .writeHead(status || 200, { "Content-Type": "text/html" })
      .end(status === 204 ? "" : method);
  });
  // Port 0 lets the system choose a free one.
  await new Promise<void>((resolve) => server.listen(0, "localhost", resolve));
  page = await (await testBrowser()).newPage();
  // The page comes from the same server, so the short paths are requests to its own origin.
  await page.goto(`http://localhost:${(server.address() as AddressInfo).port}/`);
  const content = await pageScript("sdk/core/requests/request.ts", { name: "requests" });
  await page.addScriptTag({ content });
});

afterAll(async () => {
  await closePages();
  // Connections that are still open would keep `close` from completing.
  server.closeAllConnections();
  server.close();
});

declare const requests: typeof import("./request");

// Side by side, since each listens for a while whether something more comes.
test.concurrent.for([
  { path: "/200", ends: ["complete"] },
  { path: "/204", ends: ["error"] },
  { path: "/400", ends: ["error"] },
  { path: "/404", ends: ["error.404", "error"] },
  { path: "/500", ends: ["error"] },
  { path: "/half", ends: ["error.security"] },
  { path: "/stalled", ends: ["error"] },
  { path: "/silent", ends: ["error"] },
  { path: "http://localhost:1/", ends: ["error.security"] },
  { path: "http://[/", ends: ["error"] },
])("a request to $path ends once, with $ends", async ({ path, ends }, { expect }) => {
  // The function runs inside the page and sees nothing of the test's own variables, so the path is
  // handed over as `url`.
  const heard = await page.evaluate(async (url) => {
    const loader = new requests.RequestLoader();
    const names: string[] = [];
    for (const name of ["complete", "error", "error.404", "error.security"]) {
      loader.on(name, () => names.push(name));
    }
    loader.load({ url, method: "POST", data: { a: 1 }, timeLimit: 500 });
    // Stalled requests end after 500 ms, which leaves 300 ms to catch a second, unwanted event.
    await new Promise((resolve) => setTimeout(resolve, 800));
    return names;
  }, path);
  // The order counts too: a 404 tells "error.404" before "error".
  expect(heard).toEqual(ends);
});
