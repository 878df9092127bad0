/**
 * What the portals' own pages bring, made up. Each function runs in a page before the SDK does, and
 * writes what the portal is told into `told`. In the mode "fails" every answer is a refusal, in
 * "silent" there is none.
 */
export type Mode = "ready" | "fails" | "silent" | "missing";

/**
 * The page's global object as these functions see it: a log of what the portal heard, and room for
 * each portal's own globals by name.
 */
interface PortalPage {
  told: string[];
  [name: string]: unknown;
}

declare const window: PortalPage;

/**
 * Each function must stand alone, because its source text can be run in a page: services.ts puts
 * `iwin` into a script string, where a helper from outside the function would be undefined. So
 * `told` and the helpers are made inside each function.
 */
export const portalPages: Record<string, (mode: Mode) => void> = {
  other: () => {
    window.told = [];
  },

  iwin: (mode) => {
    const told: string[] = [];
    // The page and the closures below share this one array, so it has to be pushed to, not
    // replaced.
    window.told = told;
    // In "missing" the log exists and stays empty, while the portal's global is absent.
    if (mode === "missing") return;
    const tell =
      (name: string) =>
      (...values: unknown[]) => {
        // Thrown before the push, so a refused call leaves no trace in `told`.
        if (mode === "fails") throw new Error("refused");
        // Values are written as JSON: `postHighScore(30)` gives "score 30", and a text keeps its
        // quotes.
        told.push([name, ...values.map((value) => JSON.stringify(value))].join(" "));
      };
    const answer = (value: unknown) => ({
      result(callback: (value: unknown) => void) {
        // Only "ready" calls back, 20 ms later; in "fails" these answers stay away just as in
        // "silent".
        if (mode === "ready") setTimeout(() => callback(value), 20);
      },
    });
    window.iConsole = {
      game: {
        ready: tell("ready"),
        onEvent() {},
        loadProgress: tell("progress"),
        loaded: tell("loaded"),
        hideConsoleWindow: tell("hide"),
        // Notes "saved" once, however often the game saves, and does not go through `tell`, so it
        // does not throw in "fails".
        setGameData: () => told.includes("saved") || told.push("saved"),
        getGameData: () => answer('{"user":{"data":"from the portal"}}'),
        postHighScore: tell("score"),
      },
      social: { facebook: { requestLogin: () => answer(true) } },
    };
  },

  msn: (mode) => {
    const told: string[] = [];
    window.told = told;
    if (mode === "missing") return;
    // Takes one value at most and writes it plainly: `submitScore(30)` gives "submitScore 30", and
    // a call without a value gives the bare name.
    const tell = (name: string) => (value?: unknown) => {
      told.push(value === undefined ? name : `${name} ${value}`);
    };
    window.ZoneAdWrapper = () => {};
    // `msnAdWrapper` exists only after this call. In "fails" the throw comes first, so the wrapper
    // is never set; "silent" acts like "ready" here.
    window.InitMsnAdWrapper = () => {
      if (mode === "fails") throw new Error("refused");
      const names = ["gameStarted", "completedLevel", "gameEnded", "submitScore", "gamePaused"];
      const calls = names.map((name) => [name, tell(name)]);
      window.msnAdWrapper = { readyForComm() {}, ...Object.fromEntries(calls) };
    };
  },

  shockwave: (mode) => {
    const told: string[] = [];
    window.told = told;
    if (mode === "missing") return;
    const tell =
      (name: string, answer?: unknown) =>
      (...values: unknown[]) => {
        // "saved" is noted once and without its values; other calls are noted each time with their
        // first two values, so a third argument does not show.
        if (!told.includes("saved") || name !== "saved") {
          told.push([name, ...(name === "saved" ? [] : values.slice(0, 2))].join(" "));
        }
        // The call is already in `told` by now, unlike in `iwin`, where a refusal comes before the
        // note.
        if (mode === "fails") return Promise.reject(new Error("refused"));
        // In "silent" the promise never settles, so a caller without a time limit waits forever.
        return mode === "silent" ? new Promise(() => {}) : Promise.resolve(answer);
      };
    window.SWAGAPI = {
      // The key becomes part of the noted name, so the log shows which key the session was started
      // with.
      getInstance: ({ api_key }: { api_key: string }) => ({
        startSession: tell(`session ${api_key}`),
        // Answers at once in every mode, since it does not go through `tell`.
        getCurrentEntity: () => ({ memberName: "Ada" }),
        startGame: tell("round"),
        endGame: tell("end"),
        postScore: tell("score"),
        postDatastore: tell("saved"),
        getUserDatastore: tell("load", [
          { key: "options", value: '{"user":{"data":"from the portal"}}' },
        ]),
        showDialog: tell("dialog"),
      }),
    };
  },

  gamedistribution: () => {
    // The network's script is text from `gameDistributionScript`, which pushes to `told`, so this
    // has to run before it.
    window.told = [];
  },

  fbinstant: (mode) => {
    const told: string[] = [];
    window.told = told;
    if (mode === "missing") return;
    // An empty name is not noted, and other names are noted once. A score's value follows each
    // time: sending 30 twice gives "score", "30", "30".
    const answer = (name: string, value?: unknown) => (given?: unknown) => {
      if (name && !told.includes(name)) told.push(name);
      if (name === "score") told.push(String(given));
      if (mode === "fails") return Promise.reject(new Error("refused"));
      return mode === "silent" ? new Promise(() => {}) : Promise.resolve(value);
    };
    const person = (id: string, name: string) => ({
      getID: () => id,
      getName: () => name,
      getPhoto: () => "data:image/gif;base64,R0lGODlhAQABAAAAACw=",
    });
    const entry = (rank: number, score: number, player: unknown) => ({
      getRank: () => rank,
      getScore: () => score,
      getFormattedScore: () => String(score),
      getPlayer: () => player,
    });
    // Serves both as the current player and as the second entry of the leaderboard, so the ids
    // match there.
    const me = person("me", "Ada");
    window.FBInstant = {
      player: {
        ...me,
        getDataAsync: answer("load", { options: '{"user":{"data":"from the portal"}}' }),
        setDataAsync: answer("saved"),
        getConnectedPlayersAsync: answer("", [person("1", "Bo")]),
      },
      context: { chooseAsync: answer("choose"), createAsync: answer("create") },
      payments: { onReady() {} },
      initializeAsync: answer("init"),
      startGameAsync: answer("start"),
      setLoadingProgress() {},
      getLocale: () => "fr_FR",
      getSupportedAPIs: () => [],
      getLeaderboardAsync: answer("", {
        setScoreAsync: answer("score"),
        getEntriesAsync: answer("", [entry(1, 30, person("2", "Cy")), entry(2, 5, me)]),
      }),
      updateAsync: answer("invitation"),
      switchGameAsync: answer("switch"),
    };
  },
};

/** GameDistribution's script: an ad at the start, and one after each round. */
export const gameDistributionScript = (mode: Mode): string => `{
  const tell = (name) => GD_OPTIONS.onEvent({ name });
  window.gdsdk = {
    AdType: { Interstitial: "interstitial" },
    showAd(type) {
      told.push(type);
      if (${mode === "ready"}) setTimeout(() => {
        tell("SDK_GAME_PAUSE");
        told.push(Varnok.game.getState());
        setTimeout(() => tell("SDK_GAME_START"), 100);
      }, 20);
      else if (${mode === "fails"}) throw new Error("refused");
    },
  };
  told.push(GD_OPTIONS.gameId);
  setTimeout(() => tell("SDK_READY"), 20);
}`;
