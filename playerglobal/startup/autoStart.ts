import { startProject } from "./createStage";

declare global {
  /** A page may define it to start the program in its own way. */
  var startProjectAvailable: unknown;
}

/** Starts the program as soon as the page has a body. */
export function autoStart(): void {
  if (document.body) start();
  else globalThis.addEventListener("load", start, { once: true });
}

function start(): void {
  const { startProjectAvailable } = globalThis;
  if (typeof startProjectAvailable === "function") startProjectAvailable();
  else startProject(document.body);
}
