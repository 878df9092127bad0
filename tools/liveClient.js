// Comes into the page with `npm start`: what has changed is seen at once.

(() => {
  // Programs that drive the page load it when they want to.
  if (navigator.webdriver) return;

  const KEPT = "level before the page was loaded anew";
  const { version } = /** @type {HTMLScriptElement} */ (document.currentScript).dataset;
  /** Who draws a level would lose what is not saved. */
  const isEditor = new URLSearchParams(location.search).has("develop");
  const note = document.createElement("pre");
  note.style.cssText =
    "position:fixed;z-index:9999;inset:auto 0 0;margin:0;padding:12px;max-height:50%;overflow:auto;" +
    "background:#2b1b4d;color:#fff;font:13px monospace;white-space:pre-wrap;touch-action:auto";

  /** @param {string} text */
  const say = (text) => {
    note.textContent = text;
    if (text) document.body.append(note);
    else note.remove();
  };

  /** @param {string} name @returns {any} */
  const current = (name) => /** @type {any} */ (globalThis.asc?.definition?.(name))?.iAm;

  const reload = () => {
    const zone = current("VurArev::WorkZone");
    const names = current("VurArev::Game")?.part.names;
    if (zone?.stage) sessionStorage.setItem(KEPT, names[zone.levelNumber - 1]);
    location.reload();
  };

  let isOnItsWay = false;
  const goBack = () => {
    const game = current("VurArev::Game");
    if (!game?.stage) return;
    const level = 1 + game.part.names.indexOf(sessionStorage.getItem(KEPT));
    if (level > 0 && !current("VurArev::WorkZone")?.stage) {
      if (!isOnItsWay) game.goScreenGame(level);
      isOnItsWay = true;
      return;
    }
    // Not before it is there: the next change may come while the level is being built.
    clearInterval(waiting);
    sessionStorage.removeItem(KEPT);
  };
  const waiting = sessionStorage.getItem(KEPT) ? setInterval(goBack, 50) : 0;

  /** @type {EventSource | null} */
  let server = null;
  // A browser has six lines to a server: pages in the background leave them to others.
  const listen = () => {
    server?.close();
    server = document.hidden ? null : new EventSource("live");
    server?.addEventListener("message", ({ data }) => {
      const news = JSON.parse(data);
      const isNew = String(news.version) !== version;
      if (isNew && !isEditor) reload();
      else say(news.fault || (isNew ? "There is something new. Load the page when it suits." : ""));
    });
  };
  document.addEventListener("visibilitychange", listen);
  document.addEventListener("DOMContentLoaded", listen);
})();
