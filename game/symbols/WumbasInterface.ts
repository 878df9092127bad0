import type { LibraryTable } from "./LibraryTable";

const LEVEL_STATE = {
  frames: 3,
  children: ["nums_mc", "current_mc", "won_mc", "locked_mc"],
} as const;

export const WumbasInterface = {
  name: "WumbasInterface",
  id: "__e884b9252ea00c57f5539411023c8e42",
  symbols: {
    /** Not shown by the game. */
    arrow_up: { base: "SimpleButton" },
    /** Shown only with a setting. */
    btnHelp: { base: "SimpleButton" },
    /** Shown only with a setting. */
    btnHelp_fr: { base: "SimpleButton" },
    /** At x 491 of the level screen. Not shown by the game. */
    btnHelpNo: { base: "SimpleButton" },
    /** Shown only with a setting. */
    btnHelpNo_fr: { base: "SimpleButton" },
    /** At (0, 0) of the sound panel, which stands at (7, 5); slots are 40 wide. */
    btnMusic: { base: "SimpleButton" },
    /** Shown only with a setting. */
    btnMusic_fr: { base: "SimpleButton" },
    /** At (0, 0) of the sound panel, which stands at (7, 5); slots are 40 wide. */
    btnMusicNo: { base: "SimpleButton" },
    /** Shown only with a setting. */
    btnMusicNo_fr: { base: "SimpleButton" },
    /** At (40, 0) of the sound panel. */
    btnSound: { base: "SimpleButton" },
    /** Shown only with a setting. */
    btnSound_fr: { base: "SimpleButton" },
    /** At (40, 0) of the sound panel. */
    btnSoundNo: { base: "SimpleButton" },
    /** Shown only with a setting. */
    btnSoundNo_fr: { base: "SimpleButton" },
    /** Not shown by the game. */
    btn_copyright: { base: "SimpleButton" },
    /** At (571,5). */
    btn_exit: { base: "SimpleButton" },
    /** Shown only with a setting. */
    btn_exit_fr: { base: "SimpleButton" },
    /** At (531,5). */
    btn_replay: { base: "SimpleButton" },
    /** Shown only with a setting. */
    btn_replay_fr: { base: "SimpleButton" },
    /** Comic levels, at (7,440). */
    btn_skip: { base: "SimpleButton" },
    /** Shown only with a setting. */
    btn_skip_fr: { base: "SimpleButton" },
    /** At (531, 5), over btn_replay: drawn 40 to the left of its origin. */
    btn_skip_compact: { base: "SimpleButton" },
    /** Shown only with a setting. */
    btn_skip_compact_fr: { base: "SimpleButton" },
    /** Not shown by the game. */
    button_play: { base: "SimpleButton" },
    /** Of the loading screen. Shown only with a setting. */
    button_play2: { base: "SimpleButton" },
    /** Of the loading screen. Shown only with a setting. */
    button_play2_fr: { base: "SimpleButton" },
    /**
     * Frame (number mod 3) + 1 of each state. In nums_mc frame N shows the number N up to 23,
     * frames 40 to 49 the comics; the first child there is a sprite, which is recoloured. The
     * current_mc is what the current level has around its number, the others mark a won and a locked one.
     */
    btn_level: {
      children: ["up_mc", "down_mc", "over_mc"],
      inside: {
        up_mc: LEVEL_STATE,
        over_mc: LEVEL_STATE,
        down_mc: LEVEL_STATE,
      },
    },
    /** As large as btn_level; they stand 78 x 84 apart. */
    closed_level: {},
    /** Shown in one flat colour. */
    el_circle_tip: { element: "CircleTip" },
    /** Shown in one flat colour. */
    el_circle_tip2: { element: "CircleTip" },
    /**
     * The level's `frame` picks the frame. The bounding box is the area to reach, and holds
     * three heroes.
     */
    el_exit: { element: "Exit", scripts: { 1: "stop" }, frames: 2 },
    /**
     * The level's `frame` picks the frame. The bounding box is the area to reach, and holds
     * three heroes.
     */
    el_exit_right: { element: "Exit", scripts: { 1: "stop" }, frames: 2 },
    /** Demonstrations play from frame 2 to their last frame; go_btn appears at the end. */
    el_help1: {
      element: "WindowHelp",
      children: ["exit_btn", "all_mc", "go_btn"],
      inside: {
        all_mc: {
          inside: {
            anim1_mc: { labels: ["select", "action", "end_action"] },
            anim2_mc: { labels: ["select", "action", "end_action"] },
            anim3_mc: { labels: ["select", "action", "end_action"] },
          },
        },
      },
    },
    /** Shown only with a setting. */
    el_help1_fr: { element: "WindowHelp", children: ["exit_btn", "all_mc", "go_btn"] },
    el_thought: {
      element: "Thought",
      children: ["in1"],
      inside: {
        in1: { frames: 51, labels: ["disappear"], inside: { in2: { children: ["x_txt"] } } },
      },
    },
    /**
     * Frame 1 has no arrow, frame n + 1 the arrow n; the text is on all. Shown in one flat
     * colour.
     */
    el_tip: { element: "Tip", children: ["x_txt"], scripts: { 1: "stop" }, frames: 9 },
    /** Shown in one flat colour. */
    el_tip_go: { element: "Tip" },
    /** Shown in one flat colour. */
    el_tip_hang: { element: "Tip" },
    /** Shown in one flat colour. */
    el_tip_jump_right: { element: "Tip" },
    /** Shown in one flat colour. */
    el_tip_jump_up: { element: "Tip" },
    /** Shown in one flat colour. */
    el_tip_pyramid: { element: "Tip" },
    /** Shown in one flat colour. */
    el_tip_throw: { element: "Tip" },
    /** Shown in one flat colour. */
    el_tip_throw_arrow: { element: "Tip" },
    /** One frame for each action: throw, pyramid, hang. */
    mc_actions_ico: { children: ["down_mc"], scripts: { 1: "stop" } },
    /**
     * A short burst where a hero was killed. Nobody removes it: it ends with a long empty
     * tail.
     */
    mc_zovir: {},
    /** Petals that fly up from a hero. It has a frame for each of them, and stays when it is over. */
    mc_petals: { scripts: { 1: "stop" } },
    /** In2_mc has a label for every kind of item. */
    mc_items_taken: {
      children: ["in_mc"],
      scripts: { 1: "stop" },
      inside: {
        in_mc: {
          frames: 13,
          inside: {
            in2_mc: {
              labels: ["t3_bag", "t3_fruit", "t3_grass", "t3_hand1", "t3_hand2", "scarecrow"],
            },
          },
        },
      },
    },
    /** Registration point on the pointer; mirrored for go-left; rotated 180 for ladder down. */
    mc_jumpHelper: {
      scripts: { 1: "stop" },
      frames: 7,
      labels: ["go", "up", "left", "right", "ladder", "onTrampoline", "onWumba"],
    },
    /** Alpha 0: only its shape matters (press area at the hero's origin). */
    mc_wumbaOnePlace: {},
    /** In_mc points right at rotation 0, origin at its tail. */
    mc_throw_arrow: { children: ["in_mc"] },
    /** At (0,-20) over the item. */
    mc_tip_click: {},
    /** At (-29,20) of the wheel. */
    mc_wheelHelper: {},
    /** At (31,20) of the wheel. */
    mc_wheelHelper2: {},
    /** Not shown by the game. */
    mouseHelpText: { children: ["x_txt"] },
    /** The frame is the part of the game. At (277, 436) of the map. */
    wumbas_clickable: {
      children: ["wumba1", "wumba2", "wumba3", "wumba2_", "teni", "wumba3_", "wumba1_"],
      scripts: { 1: "stop" },
      frames: 2,
      inside: {
        wumba1: { labels: ["hello"] },
        wumba2: { labels: ["hello"] },
        wumba3: { labels: ["hello"] },
        wumba1_: { labels: ["hello"] },
        wumba2_: { labels: ["hello"] },
        wumba3_: { labels: ["hello"] },
      },
    },
    /** Not shown by the game. */
    facebook_pic: {},
    /** Not shown by the game. */
    mc_devLevelTips: {},
    /** Not shown by the game. */
    mc_facebook_btn: {},
    /** Opaque dark sheet over 650 x 500 or more; alpha is tweened. */
    mc_layer: {},
    /**
     * Close_btn stands at x 571. The levels take x 41 to 275 and y 166 to 418, the pictures
     * stand right of them, the heroes from y 436 on.
     */
    mc_mapScreen1: {
      children: ["lang_en", "right_btn", "left_btn", "lang_fr", "levels_mc"],
      scripts: { 1: "stop" },
      inside: {
        lang_en: { children: ["close_btn", "caps_mc"] },
        lang_fr: { children: ["close_btn", "caps_mc"] },
      },
    },
    mc_mapScreen2: { children: ["right_btn", "caps_mc", "left_btn", "close_btn", "levels_mc"] },
    /** Not shown by the game. */
    mc_soundPanel: {},
    /** Of the loading screen. Shown only with a setting. */
    screen1Loading1: {
      children: ["korrimund_btn", "like_btn", "korrimund_fr_btn", "perc_txt"],
      scripts: { 1: "stop" },
    },
    /** Of the loading screen. Shown only with a setting. */
    screen1Loading2: { children: ["korrimund_btn", "like_btn", "perc_txt"] },
    /** The child at index 18 is hidden by the screen; close_btn stands at x 571. */
    screenCredits1: {
      children: [
        "team_txt",
        "lang_en",
        "lang_fr",
        "contributor1_txt",
        "contributor2_txt",
        "contributor3_txt",
      ],
      scripts: { 1: "stop" },
      inside: { lang_en: { children: ["close_btn"] }, lang_fr: { children: ["close_btn"] } },
    },
    /** The child at index 18 is hidden by the screen. */
    screenCredits2: {
      children: [
        "team_txt",
        "fb_btn",
        "close_btn",
        "contributor1_txt",
        "contributor2_txt",
        "contributor3_txt",
      ],
    },
    /** Buttons of publishers come to (565, 410) and (58, 397). */
    screenMenu1: {
      children: ["logo_mc", "lang_en", "fostik_txt", "like_btn", "lang_fr", "play3wumbas2_btn"],
      inside: {
        logo_mc: { labels: ["start"] },
        lang_en: { children: ["play_btn", "credits_btn", "moregames_btn"] },
        lang_fr: { children: ["play_btn", "credits_btn", "moregames_btn"] },
      },
    },
    /** Not shown by the game. */
    screenMenu1_fr: {
      children: ["logo_mc", "credits_btn", "like_btn", "moregames_btn", "play_btn"],
    },
    /** Play3wumbas1_btn stays hidden. */
    screenMenu2: {
      children: [
        "shadows_mc",
        "credits_btn",
        "like_btn",
        "moregames_btn",
        "play_btn",
        "play3wumbas1_btn",
      ],
      inside: { shadows_mc: { frames: 134 } },
    },
    /** The pictures of the second map. */
    "WumbasInterface_fla.beach_levels2_44": { scripts: { 1: "stop" } },
    /** The pictures of the first map. */
    "WumbasInterface_fla.beach_levels_34": { scripts: { 1: "stop" } },
    "WumbasInterface_fla.button_2w3_120": { scripts: { 1: "stop" } },
    /** In mc_soundPanel. Not shown by the game. */
    "WumbasInterface_fla.button_music_x_281": { scripts: { 1: "stop" } },
    /** In mc_soundPanel. Not shown by the game. */
    "WumbasInterface_fla.button_sound_x_280": { scripts: { 1: "stop" } },
    "WumbasInterface_fla.dim_146": { scripts: { 22: "stop" } },
    /** The in_mc of mc_items_taken. */
    "WumbasInterface_fla.zovir2_137": { children: ["in2_mc"], scripts: { 12: "stop" } },
    /** The items of mc_items_taken. */
    "WumbasInterface_fla.zovir_138": { scripts: { 1: "stop" } },
    "WumbasInterface_fla.flt2_74": { scripts: { 25: "stop" } },
    /** The all_mc of el_help1. */
    "WumbasInterface_fla.helps_223": {
      children: ["anim2_mc", "anim3_mc", "anim1_mc"],
      scripts: { 1: "stop" },
    },
    /** The captions of the map. */
    "WumbasInterface_fla.level_caps_40": { scripts: { 1: "stop" } },
    /** The captions of the map in French. */
    "WumbasInterface_fla.level_caps_fr_42": { scripts: { 1: "stop" } },
    /** The title. */
    "WumbasInterface_fla.logo_x2_70": { scripts: { 53: "stop" } },
    /** The numbers of btn_level. */
    "WumbasInterface_fla.nums_151": { scripts: { 1: "stop" } },
    "WumbasInterface_fla.wumba2_detuned2_283": { scripts: { 224: "gotoAndPlay(1)" } },
    "WumbasInterface_fla.wumba4_dontknow2_287": { scripts: { 161: "gotoAndPlay(1)" } },
    "WumbasInterface_fla.wumba5_dntknow2_290": { scripts: { 289: "gotoAndPlay(1)" } },
    "WumbasInterface_fla.wumba5_hello33_250": { scripts: { 21: "stop" } },
    /** The in1 of el_thought. */
    "WumbasInterface_fla.thoughts2_216": { children: ["in2"], scripts: { 40: "stop", 51: "stop" } },
    /** The states of btn_level. */
    "WumbasInterface_fla.up_l_196": { children: ["nums_mc"], scripts: { 1: "stop" } },
  },
} as const satisfies LibraryTable;
