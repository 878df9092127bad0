import { existsSync, readFileSync } from "node:fs";
import type { ServerResponse } from "node:http";
import { join } from "node:path";
import type { Plugin } from "vite";
import type { DraftSite } from "./DraftSite";

const CLIENT = readFileSync(new URL("liveClient.js", import.meta.url), "utf8");
/** Shown while there has never been a good one. */
const NO_PAGE = "<!doctype html><html><head><title>3 Wumbas</title></head><body></body></html>";

/** Open pages hear of what is new in the site, and of what is wrong with it. */
export class LivePages {
  private readonly _pages = new Set<ServerResponse>();
  constructor(private readonly _site: Pick<DraftSite, "folder" | "version" | "fault">) {}

  tell(): void {
    for (const page of this._pages) this._greet(page);
  }

  /** For the site's server. */
  readonly plugin: Plugin = {
    name: "live-pages",
    configurePreviewServer: ({ middlewares }) => {
      middlewares.use((request, response, next) => {
        // To pack them takes longer than the way to a page nearby.
        delete request.headers["accept-encoding"];
        const path = (request.url ?? "").replace(/\?.*/, "");
        if (path === "/live") this._add(response);
        else if (path === "/live.js") send(response, "text/javascript", CLIENT);
        else if (path === "/" || path === "/index.html") send(response, "text/html", this._page());
        else next();
      });
    },
  };

  private _page(): string {
    const file = join(this._site.folder, "index.html");
    const page = existsSync(file) ? readFileSync(file, "utf8") : NO_PAGE;
    const client = `<script src="live.js" data-version="${this._site.version}"></script>`;
    return page.replace("</head>", `${client}</head>`);
  }

  private _add(page: ServerResponse): void {
    page.writeHead(200, { "Content-Type": "text/event-stream", "Cache-Control": "no-store" });
    this._pages.add(page);
    page.on("close", () => this._pages.delete(page));
    this._greet(page);
  }

  private _greet(page: ServerResponse): void {
    const { version, fault } = this._site;
    page.write(`data: ${JSON.stringify({ version, fault })}\n\n`);
  }
}

function send(response: ServerResponse, type: string, content: string): void {
  response.writeHead(200, { "Content-Type": type, "Cache-Control": "no-store" }).end(content);
}
