// Runs before the game's script is there.

// Some browsers zoom the page with two fingers whatever the viewport says.
document.addEventListener("gesturestart", (event) => event.preventDefault());
if (/iPad|iPhone|iPod/.test(navigator.userAgent)) {
  /** @param {TouchEvent & { scale?: number }} event */
  const stopPinch = (event) => event.scale !== 1 && event.preventDefault();
  document.addEventListener("touchmove", stopPinch, { passive: false });
}

// The game takes the height of the page, which has none when its style sheet is lost.
document.addEventListener("DOMContentLoaded", () => {
  if (getComputedStyle(document.body).margin === "0px") return;
  const filling = { height: "100%", margin: "0", overflow: "hidden" };
  for (const { style } of [document.documentElement, document.body]) Object.assign(style, filling);
});

/** @param {string} reason */
const giveUp = (reason) => {
  const failure = document.createElement("p");
  failure.id = "failure";
  failure.textContent = reason;
  document.body.textContent = "";
  document.body.append(failure);
};

/** Whether the browser lacks words of the language that the game is written in. */
const isOld = () => {
  try {
    new Function("a?.b ?? 0n");
  } catch (error) {
    // Some pages allow no text to become a script.
    return error instanceof SyntaxError || typeof BigInt === "undefined";
  }
  return false;
};

/** @param {EventTarget | null} target */
const isGame = (target) => target instanceof HTMLScriptElement && /\/Wumbas\.js$/.test(target.src);

let hasFailed = false;
addEventListener(
  "error",
  (event) => {
    if (isGame(event.target)) {
      giveUp("The game could not be loaded. Please check the connection and open it again.");
    }
    if (/\/Wumbas\.js$/.test(event.filename)) hasFailed = true;
  },
  true,
);
// It has come, and has run or not.
document.addEventListener(
  "load",
  ({ target }) => {
    if (!isGame(target) || !hasFailed) return;
    giveUp(
      isOld()
        ? "This browser is too old for the game. Please update it, or try another one."
        : "The game has arrived incomplete. Please open it again.",
    );
  },
  true,
);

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
