// Runs before the game's script is there.

// Some browsers zoom the page with two fingers whatever the viewport says.
document.addEventListener("gesturestart", (event) => event.preventDefault());
if (/iPad|iPhone|iPod/.test(navigator.userAgent)) {
  /** @param {TouchEvent & { scale?: number }} event */
  const stopPinch = (event) => event.scale !== 1 && event.preventDefault();
  document.addEventListener("touchmove", stopPinch, { passive: false });
}

// What the first picture waits for: where the bar moves to when it is there, on top of the start.
/** @type {Record<string, number>} */
const shares = { "Wumbas.js": 0.25, "Wumbas.assets": 0.3, "codecs.wasm": 0.15 };
let done = 0.3;
const showProgress = () => {
  const bar = /** @type {HTMLElement | null} */ (document.querySelector("#loading i"));
  if (bar) bar.style.transform = `scaleX(${done})`;
};
document.addEventListener("DOMContentLoaded", showProgress);
document.addEventListener("readystatechange", showProgress);
new PerformanceObserver((list) => {
  for (const { name } of list.getEntries()) done += shares[name.replace(/.*\//, "")] ?? 0;
  showProgress();
}).observe({ type: "resource", buffered: true });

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
