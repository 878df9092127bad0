// Runs before the game's script is there.

// Some browsers zoom the page with two fingers whatever the viewport says.
document.addEventListener("gesturestart", (event) => event.preventDefault());
if (/iPad|iPhone|iPod/.test(navigator.userAgent)) {
  /** @param {TouchEvent & { scale?: number }} event */
  const stopPinch = (event) => event.scale !== 1 && event.preventDefault();
  document.addEventListener("touchmove", stopPinch, { passive: false });
}

// What the first picture waits for: how far the bar is when it is there, on top of the start.
/** @type {Record<string, number>} */
const shares = { "Wumbas.js": 0.25, "Wumbas.assets": 0.3, "codecs.wasm": 0.15 };
let done = 0.3;
new PerformanceObserver((list) => {
  for (const { name } of list.getEntries()) done += shares[name.replace(/.*\//, "")] ?? 0;
}).observe({ type: "resource", buffered: true });

let shown = 0;
const timer = setInterval(() => {
  const loading = document.getElementById("loading");
  if (!loading && document.readyState === "complete") clearInterval(timer);
  // Files come seldom on a slow line; meanwhile the bar moves on, ever more slowly.
  shown += Math.max(done - shown, 0) / 4 + (1 - shown) / 100;
  loading?.querySelector("i")?.style.setProperty("transform", `scaleX(${shown})`);
  // A splash may lie over the bar, and shows this in its own way.
  loading?.setAttribute("aria-valuenow", String(Math.round(100 * shown)));
}, 250);

addEventListener(
  "error",
  ({ target }) => {
    if (!(target instanceof HTMLScriptElement) || !target.src.endsWith("/Wumbas.js")) return;
    const failure = document.createElement("p");
    failure.id = "failure";
    failure.textContent =
      "The game could not be loaded. Please check the connection and open it again.";
    document.body.replaceChildren(failure);
  },
  true,
);
