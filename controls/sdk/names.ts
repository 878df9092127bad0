/*
 * Holds the strings that pass between the game and the SDK. Varnok subscribes with the event
 * values and answers "other" or "unknown" when no SDK does, and UI takes its default element and
 * theme from here. A changed value no longer matches the SDK's. The keys matter too, since Varnok
 * offers these tables to games as static fields.
 */
import { constants } from "zovir/model";

/* Names that the SDK itself uses. */

export const Events = constants("com.varnokware.__.events::Events", {
  PAUSE: "pause",
  RESUME: "resume",
  MUTE: "mute",
  UNMUTE: "unmute",
  QUIT: "quit",
  SIGNED_IN: "signed.in",
  SIGNED_OUT: "signed.out",
  STORE_READY: "store.ready",
});

export const States = constants("com.varnokware.__.game::States", {
  LOAD: "load",
  IDLE: "idle",
  PLAY: "play",
  PAUSE: "pause",
});

/** Some of the portals; there are others. */
export const Providers = constants("com.varnokware.__.provider::Providers", {
  QUENMAR: "varnok",
  DORVALE: "dorvale",
  FACEBOOK_INSTANT: "fbinstant",
  MSN: "msn",
  AOL: "aol",
  GAME_HOUSE: "gamehouse",
  ZYLOM: "zylom",
  IWIN: "iwin",
  IPLAY: "iplay",
  WILD_TANGENT: "wildtangent",
  HYVES_GAMES: "hyvesgames",
  OTHER: "other",
});

export const DevicePlatforms = constants("com.varnokware.__.system::DevicePlatforms", {
  WINDOWS: "windows",
  MACOS: "macos",
  IOS: "ios",
  ANDROID: "android",
  LINUX: "linux",
  UNKNOWN: "unknown",
});

export const Themes = constants("com.varnokware.__.ui::Themes", {
  DARK: "dark",
  LIGHT: "light",
});

export const UIElementsEnum = constants("com.varnokware.__.ui::UIElementsEnum", {
  MORE_GAMES: "moregames",
  LOGO: "logo",
});
