import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { extname } from "node:path";

const TYPES: Readonly<Record<string, string>> = {
  "": "text/html",
  ".css": "text/css",
  ".html": "text/html",
  ".js": "text/javascript",
  ".png": "image/png",
  ".wasm": "application/wasm",
};

/**
 * The proxy of a page: it has the files for any host, so nothing gets out. Pages get theirs in a tenth
 * of the time that `page.route` takes, which sends each file through the browser's debugger.
 */
export class TestSite {
  private constructor(private readonly _server: Server) {}

  /** Paths begin behind the host's slash; what is not found is answered with 404. */
  static async start(find: (path: string) => string | Buffer | undefined): Promise<TestSite> {
    const server = createServer(({ url = "" }, response) => {
      const path = new URL(url).pathname.slice(1);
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
