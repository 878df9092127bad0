/*
 * Builds the SDK with changed settings and opens it in a browser page whose requests are all
 * answered here. The page and the script come from memory under any host, and other requests are
 * noted in a list that the caller can compare.
 */
import type { BrowserContext, Page, Route } from "playwright";
import type { Plugin } from "vite";
import { pageScript } from "../../tools/pageScript";

/** The SDK as pages load it, with other settings. */
export function buildSdk(settings: string): Promise<string> {
  // The given text is appended to the settings module, so it runs after the definitions there and
  // can change them. Other modules pass unchanged.
  const set: Plugin = {
    name: "settings",
    transform: (code, id) =>
      id.endsWith("/sdk/core/settings.ts") ? `${code}\n${settings}` : undefined,
  };
  return pageScript("sdk/start.ts", { plugins: [set] });
}

type Answer = (route: Route) => Promise<void>;

const html = `<!doctype html><html><head><style>html, body { margin: 0; height: 100% }</style>
<script src="sdk.js"></script></head><body></body></html>`;

/** A page under any host name. No request gets out: those without an answer fail. */
export async function openPage(
  context: BrowserContext,
  address: string,
  sdk: string,
  answers: Record<string, string | Answer>,
): Promise<{ page: Page; requests: string[] }> {
  const page = await context.newPage();
  const requests: string[] = [];
  // Set up before goto(), so that even the first request of the page is caught.
  await page.route("**/*", async (route) => {
    const { pathname, host } = new URL(route.request().url());
    if (pathname === "/") return route.fulfill({ contentType: "text/html", body: html });
    if (pathname === "/sdk.js") return route.fulfill({ contentType: "text/javascript", body: sdk });
    requests.push(`${route.request().method()} ${host}${pathname}${contentOf(route)}`);
    // Looked up by path alone: two hosts with the same path get the same answer, but the list
    // tells them apart.
    const answer = answers[pathname];
    // A function has to fulfil or abort the route itself.
    if (typeof answer === "function") return answer(route);
    if (answer === undefined) return route.fulfill({ status: 404 });
    return route.fulfill({
      headers: { "Access-Control-Allow-Origin": "*", "Access-Control-Allow-Headers": "*" },
      contentType: pathname.endsWith(".js") ? "text/javascript" : "application/json",
      body: answer,
    });
  });
  await page.goto(address);
  return { page, requests };
}

/** What a request carries: a form as it is, of a JSON document the names. */
function contentOf(route: Route): string {
  const text = route.request().postData();
  if (!text) return "";
  // A form such as a=1 becomes ": a=1", while {"a":1,"b":{"c":2}} becomes ": a, b (c)", so
  // changing values do not disturb a comparison.
  if (!text.startsWith("{")) return `: ${text}`;
  const names = (value: object): string =>
    Object.entries(value)
      .map(([name, each]) => (typeof each === "object" ? `${name} (${names(each)})` : name))
      .join(", ");
  return `: ${names(JSON.parse(text))}`;
}
