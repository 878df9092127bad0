export const PublicEvent = {
  PAUSE: "pause",
  RESUME: "resume",
  MUTE: "mute",
  UNMUTE: "unmute",
  QUIT: "quit",
  SIGNED_IN: "signed.in",
  SIGNED_OUT: "signed.out",
  STORE_READY: "store.ready",
} as const;

/** What the SDK's parts tell each other. Values, if any, stand behind the name. */
export const SdkEvent = {
  /** loaded, total */
  PROGRESS: "progress",
  LOADING_STARTED: "loading.started",
  COMPLETE: "complete",
  /** a message, if there is one */
  ERROR: "error",
  ERROR_404: "error.404",
  ERROR_SECURITY: "error.security",
  /** The game's first screen is there, behind the splash. */
  GAME_READY: "game.ready",
  SDK_INITED: "sdk.inited",
  SDK_GAME_STARTED: "sdk.game.started",
  GAME_STATE_CHANGED: "game.state.changed",
  WINDOW_RESIZE: "window.resize",
  /** theme, alpha, colour */
  UI_UPDATE_THEME: "ui.update.theme",
  /** progress from 0 to 1, target rectangle */
  UI_UPDATE_LOADER: "ui.update.loader",
  UI_ANIMATE_ENDED: "ui.animate.ended",
  HIDE_PRELOADER: "hide.preloader",
  SHOW_PRELOADER: "show.preloader",
  SPLASH_REMOVED: "splash.removed",
} as const;
