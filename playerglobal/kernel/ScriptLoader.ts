import { builtin } from "./builtin";
import { Error } from "./errors/Error";
import { getAbsoluteURL, parseURL } from "./utils/url";

interface Caller {
  resolve(): void;
  reject(reason: unknown): void;
}
interface Request {
  readonly urls: readonly string[];
  readonly callers: Caller[];
}

/** Where the program itself is from, which a page of another site may have put in. */
const HOME = parseURL(import.meta.url);
/** Below the page. */
const FRAGMENT_FOLDER = "fragments/";

/**
 * Runs scripts of the site, each once, those of one request one after another. What comes neither from
 * there nor from where the program is from is refused: nobody has checked it.
 */
export class ScriptLoader {
  /** By address; a script that failed may be tried again. */
  private readonly _scripts = new Map<string, Promise<void>>();
  private readonly _requests: Request[] = [];

  /** Takes one address or a list. Rejects with the first script that fails; the rest is left out. */
  load(urls?: unknown): Promise<void> {
    return this._request(textsOf(urls), () => {});
  }

  /** Loads the classes of libraries that are not in the page yet. */
  loadFragment(names?: unknown): Promise<void> {
    const missing = new Map<string, string>();
    for (const name of textsOf(names)) {
      if (!isPresent(name)) missing.set(this.fragmentURL(name), name);
    }
    return this._request([...missing.keys()], (url) => {
      // A script that breaks off has loaded too; its last statement is the mark.
      if (!isPresent(missing.get(url)!)) throw new Error(`${url} has not brought its classes.`);
    });
  }

  fragmentURL(name: string): string {
    return `${FRAGMENT_FOLDER}${encodeURIComponent(name)}.js`;
  }

  /** Callers that ask for the same list wait for the same scripts. */
  private _request(urls: readonly string[], check: (url: string) => void): Promise<void> {
    return new Promise((resolve, reject) => {
      const caller = { resolve, reject };
      const running = this._requests.find((each) => each.urls.join("\n") === urls.join("\n"));
      if (running) {
        running.callers.push(caller);
        return;
      }
      const request: Request = { urls, callers: [caller] };
      this._requests.push(request);
      this._run(urls, check).then(
        () => this._end(request, (each) => each.resolve()),
        (reason) => this._end(request, (each) => each.reject(reason)),
      );
    });
  }

  private async _run(urls: readonly string[], check: (url: string) => void): Promise<void> {
    for (const url of urls) {
      const script = this._scripts.get(url) ?? runScript(url).then(() => check(url));
      this._scripts.set(url, script);
      try {
        await script;
      } catch (reason) {
        this._scripts.delete(url);
        throw reason;
      }
    }
  }

  /** The caller that came last is told first. */
  private _end(request: Request, tell: (caller: Caller) => void): void {
    this._requests.splice(this._requests.indexOf(request), 1);
    request.callers.reverse().forEach(tell);
  }
}

export const scripts = new ScriptLoader();

function textsOf(value: unknown): string[] {
  return [...new Set([value].flat().filter((each) => typeof each === "string"))];
}

function isPresent(name: string): boolean {
  return Object.hasOwn(builtin.fragments, name);
}

async function runScript(url: string): Promise<void> {
  const address = new URL(getAbsoluteURL(url));
  const isOwn = [location, HOME].some(
    (site) => site?.protocol === address.protocol && site.host === address.host,
  );
  if (!isOwn) {
    throw new Error(`${address.href} is no script of this site.`);
  }
  const script = document.createElement("script");
  script.src = address.href;
  const isLoaded = await new Promise<boolean>((end) => {
    script.onload = () => end(true);
    script.onerror = () => end(false);
    document.head.append(script);
  });
  script.remove();
  if (!isLoaded) throw new Error(`${address.href} could not be loaded.`);
}
