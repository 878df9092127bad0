import type { LibraryTable } from "./LibraryTable";

/*
 * Logos and buttons of publishers. Where a frame does more than a plain command, the class says so
 * itself.
 */

export const KorrimundSplash: LibraryTable = {
  name: "KorrimundSplash",
  id: "__d83f90c5abc08ef8576f896f6c8b1af0",
  symbols: {
    /** Shown only with a setting. */
    Korrimund_Splash: { children: ["back_mc", "logo_mc"], inside: { logo_mc: { frames: 4 } } },
  },
};

export const SponsorBrannoc: LibraryTable = {
  name: "SponsorBrannoc",
  id: "__b820db118a2793232d72e847c74751cd",
  symbols: {
    /** Shown only with a setting. */
    sponsor_splash: { scripts: { 115: 'gotoAndPlay("static")' }, labels: ["static"] },
    /** Shown only with a setting. */
    btn_sponsor_logo: { base: "SimpleButton" },
    /** Shown only with a setting. */
    btn_sponsor_logoBig: { base: "SimpleButton" },
    /** Shown only with a setting. */
    btn_sponsor_logoBig2: { base: "SimpleButton" },
    /** Not shown by the game. */
    mc_sponsor_logo: {},
  },
};

export const SponsorFostik: LibraryTable = {
  name: "SponsorFostik",
  id: "__e57d5d13275a73902e4a053993f31e25",
  symbols: {
    /** Flags stand 105 apart, around (325, 150). Shown only with a setting. */
    flag_en: { base: "SimpleButton" },
    /** Flags stand 105 apart, around (325, 150). Shown only with a setting. */
    flag_fr: { base: "SimpleButton" },
    /** Shown only with a setting. */
    logoFostik: { base: "SimpleButton" },
  },
};

export const SponsorPelbo: LibraryTable = {
  name: "SponsorPelbo",
  id: "__dbf99c5501d828652e2a05465c2e8c00",
  symbols: {
    /** Shown only with a setting. */
    ad_pelbo_main: { children: ["main"] },
    /**
     * Frame 1 has code of its own. Frame 35 has code of its own. Frame 97 has code of its own.
     * Frame 102 has code of its own. Frame 109 has code of its own. Frame 134 has code of its
     * own. Frame 152 has code of its own. Frame 169 has code of its own. Frame 213 has code of
     * its own. Frame 256 has code of its own. Shown only with a setting.
     */
    ad_pelbo_timeline: {
      children: [
        "click_overlay",
        "eye",
        "bg_icons",
        "pelbo",
        "btn_play",
        "box",
        "game0",
        "game1",
        "game2",
        "game3",
        "game4",
        "game5",
        "game6",
        "game7",
        "game8",
        "game9",
        "game10",
      ],
      frames: 256,
      labels: ["loop"],
    },
    /**
     * Frame 1 makes the click area work. Frame 6 makes the click area work. Frame 72 makes the
     * eye blink. Shown only with a setting.
     */
    pratvo_logo_obj: {
      children: ["adobj_logo_click_overlay", "adobj_logo_eye"],
      scripts: { 216: "gotoAndPlay(1)" },
    },
    /** Frame 1 stops and keeps the label to go to. Shown only with a setting. */
    kelvane_intro: { children: ["kelvane_main"], labels: ["yourFrameLabelHere"] },
    /** Frame 1 stops and keeps the label to go to. Shown only with a setting. */
    dranek_intro: { children: ["dranek_main"], labels: ["yourFrameLabelHere"] },
    /**
     * Frame 1 makes the click area work. Frame 104 makes the play button work. Shown only with
     * a setting.
     */
    "SponsorPelbo_fla.kelvane_splashscreen_34": {
      children: ["click_overlay", "play_button", "kelvaneBlurLayer", "bg"],
      scripts: { 115: "stop" },
    },
    /**
     * Frame 1 makes the click area work. Frame 20 makes the play button work. Shown only with
     * a setting.
     */
    "SponsorPelbo_fla.dranek_splashscreen_45": {
      children: ["click_overlay", "play_button"],
      scripts: { 30: "stop" },
    },
    /** Shown only with a setting. */
    "SponsorPelbo_fla.kelvane_button_38": { children: ["bg", "btn_text"], scripts: { 11: "stop" } },
    /** Shown only with a setting. */
    "SponsorPelbo_fla.kelvane_button_hover_mc_40": {
      scripts: { 1: "stop", 6: "stop", 16: "stop" },
      labels: ["mouseover", "mouseout"],
    },
    /** Shown only with a setting. */
    "SponsorPelbo_fla.kelvane_button_text_mc_42": {
      scripts: { 1: "stop", 19: "stop", 35: "stop" },
      labels: ["mouseover", "mouseout"],
    },
    /** Shown only with a setting. */
    "SponsorPelbo_fla.dranek_button_48": {
      scripts: { 19: "stop", 39: "stop", 60: "stop" },
      labels: ["mouseover", "mouseout"],
    },
    /** Shown only with a setting. */
    "SponsorPelbo_fla.dranek_logo_animation_46": { scripts: { 20: "stop" } },
    /** Shown only with a setting. */
    "SponsorPelbo_fla.ad_bg_games_23": {
      children: [
        "game0",
        "game1",
        "game2",
        "game3",
        "game4",
        "game5",
        "game6",
        "game7",
        "game8",
        "game9",
        "game10",
        "game11",
        "game12",
        "game13",
        "game14",
        "game15",
        "game16",
        "game17",
        "game18",
        "game19",
        "game20",
        "game21",
        "game22",
        "game23",
        "game24",
        "game25",
        "game26",
        "game27",
        "game28",
        "game29",
        "game30",
        "game31",
      ],
      scripts: { 17: "stop" },
    },
    /** Shown only with a setting. */
    "SponsorPelbo_fla.ad_game_icon_14": {
      scripts: {
        1: "stop",
        2: "stop",
        3: "stop",
        4: "stop",
        5: "stop",
        6: "stop",
        7: "stop",
        8: "stop",
        9: "stop",
        10: "stop",
        11: "stop",
        12: "stop",
        13: "stop",
        14: "stop",
        15: "stop",
      },
    },
    /** Shown only with a setting. */
    "SponsorPelbo_fla.ad_play_btn_27": { children: ["bg"], scripts: { 15: "stop" } },
    /** Shown only with a setting. */
    "SponsorPelbo_fla.ad_play_mc_hover_29": {
      scripts: { 1: "stop", 6: "stop", 16: "stop" },
      labels: ["mouseover", "mouseout"],
    },
    /** Shown only with a setting. */
    "SponsorPelbo_fla.ad_mc_pelbo_15": {
      children: [
        "body",
        "eyesocket",
        "eye",
        "mouth",
        "head",
        "wheel",
        "arm_left",
        "body_logo",
        "arm_right",
      ],
      scripts: { 41: "stop" },
    },
    /** Shown only with a setting. */
    "SponsorPelbo_fla.ad_mc_eye_5": { scripts: { 1: "stop", 9: "stop" }, labels: ["blink"] },
    /** Shown only with a setting. */
    "SponsorPelbo_fla.ad_mc_mounth_22": {
      scripts: { 1: "stop", 10: "stop" },
      labels: ["big_smile"],
    },
    /** Shown only with a setting. */
    "SponsorPelbo_fla.pratvo_logo_mc_eye_50": {
      scripts: { 1: "stop", 11: "stop" },
      labels: ["ablabel_logo_blink"],
    },
  },
};

export const SponsorLurevaleGames: LibraryTable = {
  name: "SponsorLurevaleGames",
  id: "__34a89befe7986c01fd75794e9b30f88a",
  symbols: {
    /**
     * Frame 1 sets 24 frames a second. Frame 133 stops and sets the former frame rate. Shown
     * only with a setting.
     */
    LurevaleGamesStinger_anim: { frames: 133 },
    /** Shown only with a setting. */
    mc_LVlogo: {},
    /** Shown only with a setting. */
    mc_LVlogo_thin: {},
  },
};

export const SponsorTrusk: LibraryTable = {
  name: "SponsorTrusk",
  id: "__6262772b0aa7396b5b2893a61569e2b5",
  symbols: {
    /** Shown only with a setting. */
    truskBig: { children: ["in1"] },
    /** Shown only with a setting. */
    truskLogo: {},
    /** Shown only with a setting. */
    "SponsorTrusk_fla.Symbol53_72": { scripts: { 60: "stop" } },
    /** Shown only with a setting. */
    "SponsorTrusk_fla.Symbol56F_85": { scripts: { 19: "stop" } },
    /** Shown only with a setting. */
    "SponsorTrusk_fla.Symbol58_67": { scripts: { 115: "stop" } },
    /** Shown only with a setting. */
    "SponsorTrusk_fla.Symbol68_78": { scripts: { 82: "stop" } },
    /** Shown only with a setting. */
    "SponsorTrusk_fla.Symbol71_84": { scripts: { 63: "stop" } },
  },
};

export const SponsorVimbo: LibraryTable = {
  name: "SponsorVimbo",
  id: "__849e8222e5d5ef0a795f8a79c3f0479a",
  symbols: {
    /** Shown only with a setting. */
    vimbbo_intro: {},
    /** Shown only with a setting. */
    mc_vimboLogo: { base: "SimpleButton" },
  },
};

export const SponsorSumbrelgames: LibraryTable = {
  name: "SponsorSumbrelgames",
  id: "__08e94bd9032b33bb188c0a9dd555e502",
  symbols: {
    /** Shown only with a setting. */
    sumbrelgames_intro: {},
  },
};

export const Buttons: LibraryTable = {
  name: "Buttons",
  id: "__d835f744cf1d8441787aad43445ef0b7",
  symbols: {
    /** Art 185 x 44 centred on its origin. */
    "com.varnokware.Logo": {},
    /** Art 104 x 104 centred on its origin. */
    "com.varnokware.MoreGames": {},
    /** Frame 1 adds Logo and MoreGames. Not shown by the game. */
    "Buttons_fla_fla.MainTimeline": {},
  },
};
