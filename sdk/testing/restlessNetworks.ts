/**
 * Fakes the globals of several ad networks, with ads that may stay silent, throw, come late, end
 * twice or never end. `play` picks one of these ways by chance and sets the timers for the begin
 * and end callbacks, and `playIn` adds a film that goes into a page element and out again. The
 * classes and the table at the end turn those two callbacks into each network's own signals:
 * handlers kept by `Source`, callbacks from the caller, or events on the document. Nothing is
 * seeded, so each run differs.
 */
type Handler = (value?: unknown) => void;
/**
 * Serves both as a table of listeners by event name and as the type of option objects that carry
 * callbacks.
 */
type Handlers = Record<string, Handler>;

/** What a network may do with a request for an ad. */
const WAYS = ["silent", "slow", "throws", "ends twice", "never ends"] as const;

const pick = <T>(list: readonly T[]): T => list[Math.floor(Math.random() * list.length)];
/**
 * Gives milliseconds: `seconds(8, 50)` lies from 8000 up to just under 50000.
 */
const seconds = (least: number, most: number) => 1000 * (least + Math.random() * (most - least));

/** Everything that an ad does happens by chance, and at some time. */
function play(begin: () => void, end: () => void): void {
  const way = pick(WAYS);
  // Thrown in the caller's own call, before any timer is set, so neither callback will follow.
  if (way === "throws") throw new Error("This network is broken");
  if (way === "silent") return;
  const start = way === "slow" ? seconds(8, 50) : seconds(0, 5);
  setTimeout(begin, start);
  if (way === "never ends") return;
  // Counted from the same start, so the end comes at least a second after the beginning.
  setTimeout(end, start + seconds(1, 30));
  // The second end cannot come before the first: with a start at 4 s, the first falls between 5
  // and 34 s and the second between 34 and 54 s.
  if (way === "ends twice") setTimeout(end, start + seconds(30, 50));
}

/** Covers all that it can. */
function makeFilm(): HTMLElement {
  const film = document.createElement("div");
  Object.assign(film.style, { position: "fixed", inset: "0px", zIndex: "2147483647" });
  film.append(document.createElement("canvas"));
  return film;
}

/** A film in an element of the page, if that is still there. */
function playIn(id: string, begin: () => void, end: () => void): void {
  // Made anew for each call, so an ad's end takes away only its own film.
  const film = makeFilm();
  play(
    () => {
      // Looked up when the ad begins, not when it is asked for. If the element is gone, no film
      // shows, but `begin` still runs.
      document.getElementById(id)?.append(film);
      begin();
    },
    () => {
      // Does nothing when the film is already out of the page, as at a second end.
      film.remove();
      end();
    },
  );
}

class Source {
  readonly handlers: Handlers = {};
  /**
   * Keeps one handler per name, the latest. It is an arrow function so that the alias below works
   * on the same object, and it must be set before that alias.
   */
  on = (name: string, handler: Handler) => {
    this.handlers[name] = handler;
  };
  addEventListener = this.on;
  tell(name: string, value?: unknown): void {
    this.handlers[name]?.(value);
  }
}

const tellPage = (target: EventTarget, name: string) => target.dispatchEvent(new Event(name));

class CrazyGames extends Source {
  init() {
    // Told within the call itself, so a listener added after `init` misses it.
    this.tell("initialized");
  }
  requestAd() {
    play(
      () => this.tell("adStarted"),
      () => this.tell("adFinished"),
    );
  }
}

class Cpmstar extends Source {
  initAd() {
    // The film appears only when the listener of "ready" calls this; being told "ready" shows
    // nothing yet.
    const showAd = () => document.getElementById("cpmstarDiv")?.append(this.film);
    play(
      () => this.tell("ready", { showAd }),
      () => {
        this.film.remove();
        this.tell("closed");
      },
    );
  }
  /**
   * One film for the object's whole life: showing it again moves the same element and adds no
   * second one.
   */
  private readonly film = makeFilm();
}

class Aniview extends Source {
  constructor(private readonly options: { position: string }) {
    super();
  }
  play() {
    playIn(
      this.options.position,
      () => this.tell("AdImpression"),
      () => this.tell("AdVideoComplete"),
    );
  }
  setAdVolume() {}
  resize() {}
  close() {}
}

/** What pages and apps have of the networks' scripts and plug-ins; each of these is restless. */
export const restlessNetworks: Readonly<Record<string, object>> = {
  crazygames: { CrazyGames: { CrazySDK: { getInstance: () => new CrazyGames() } } },
  cpmstar: { cpmstar_instreamAd: new Cpmstar() },
  aniview: { avPlayer: Aniview },
  arkadium: {
    __ark_ads__: {
      AdVideo: class {
        render({ element, finalCallback }: { element: string; finalCallback: Handler }) {
          playIn(element, () => {}, finalCallback);
        }
      },
    },
  },
  applixir: {
    invokeApplixirVideoUnit: ({ adStatusCb }: Handlers) =>
      playIn(
        "applixir_vanishing_div",
        () => {},
        () => adStatusCb("ad-watched"),
      ),
  },
  lifestreet_html5: {
    LSM_Slot({ _render_div_id, _onload, _onhide }: Handlers) {
      const slot = { state: () => "ready", show() {}, destroy() {} };
      // The type calls every option a function, but this one is used as an element's id, hence
      // `String`.
      playIn(String(_render_div_id), () => _onload(slot), _onhide);
      return slot;
    },
  },
  mintegral: {
    Vijs: {
      setAD({ ready, complete }: Handlers) {
        // When `play` throws, the caller gets no object back either.
        play(ready, complete);
        return { show() {} };
      },
    },
  },
  yandexgames: {
    YaGames: {
      init: async () => ({
        adv: {
          showFullscreenAdv({ callbacks }: { callbacks: Handlers }) {
            const film = makeFilm();
            play(
              () => {
                document.body.append(film);
                callbacks.onOpen();
              },
              () => {
                film.remove();
                callbacks.onClose(true);
              },
            );
          },
        },
      }),
    },
  },
  admob: {
    admob: {
      setOptions() {},
      interstitial: {
        config() {},
        // Loading and showing each draw their own way, so an ad may load and then never close. The
        // empty end means that LOAD comes once at most, while CLOSE may come twice.
        prepare: () =>
          play(
            () => tellPage(document, "admob.interstitial.events.LOAD"),
            () => {},
          ),
        show: () =>
          play(
            () => {},
            () => tellPage(document, "admob.interstitial.events.CLOSE"),
          ),
      },
    },
  },
};
