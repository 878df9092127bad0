import { readFileSync, statSync } from "node:fs";
import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { extname, join } from "node:path";

const TYPES: Readonly<Record<string, string>> = {
  ".css": "text/css",
  ".html": "text/html",
  ".js": "text/javascript",
  ".png": "image/png",
  ".wasm": "application/wasm",
};
const START = "index.html";

/**
 * The proxy of a page: it has the files for any host, so nothing gets out. Pages get theirs in a tenth
 * of the time that `page.route` takes, which sends each file through the browser's debugger.
 */
export class TestSite {
  private constructor(private readonly _server: Server) {}

  /** A file is one of those given by name, or lies in the first of the folders that has it. */
  static async start(
    folders: readonly string[],
    made: Readonly<Record<string, string | Buffer>> = {},
  ): Promise<TestSite> {
    const find = (path: string): string | Buffer | undefined => {
      const file = folders.map((folder) => join(folder, path)).find(isFile);
      return made[path] ?? (file && readFileSync(file));
    };
    const server = createServer(({ url = "" }, response) => {
      const path = new URL(url).pathname.slice(1) || START;
      const content = find(path);
      response.setHeader("Content-Type", TYPES[extname(path)] ?? "application/octet-stream");
      response.writeHead(content === undefined ? 404 : 200).end(content);
    });
    await new Promise<void>((ready) => server.listen(0, "127.0.0.1", ready));
    return new TestSite(server);
  }

  /** For the options of a new page. */
  get proxy(): { server: string } {
    return { server: `http://127.0.0.1:${(this._server.address() as AddressInfo).port}` };
  }

  close(): void {
    this._server.close();
    this._server.closeAllConnections();
  }
}

const isFile = (path: string): boolean =>
  statSync(path, { throwIfNoEntry: false })?.isFile() ?? false;
