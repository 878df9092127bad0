import type { LibraryTable } from "./LibraryTable";

/* Looks of the controls on the screen. */

export const Gamepad = {
  name: "Gamepad",
  id: "__73e241bf0ba40ebd1ef3d0e5d8cc12ce",
  symbols: {
    /** Not shown by the game. */
    "com.varnokware.ui.base.BaseComponent": { base: "Sprite" },
    /** Not shown by the game. */
    "com.varnokware.ui.base.ThemeBackground": { base: "Sprite" },
    /** Not shown by the game. */
    "com.varnokware.themes.developer.DevBaseComponent": { base: "Sprite" },
    /** Not shown by the game. */
    "com.varnokware.themes.developer.DevArrows": { base: "Sprite" },
    /** Not shown by the game. */
    "com.varnokware.themes.developer.DevWheelRotate": { base: "Sprite" },
    /** Not shown by the game. */
    "com.varnokware.themes.developer.DevButton": { base: "Sprite" },
    /** Not shown by the game. */
    "com.varnokware.themes.developer.DevCheckBox": { base: "Sprite" },
    /** Not shown by the game. */
    "com.varnokware.themes.developer.DevShooterFire": { base: "Sprite" },
    /** Not shown by the game. */
    "com.varnokware.themes.developer.DevSysButton": { base: "Sprite" },
    /** Not shown by the game. */
    "com.varnokware.themes.developer.DevJoystick": { base: "Sprite" },
    /** Not shown by the game. */
    "com.varnokware.themes.developer.DevCamera": { base: "Sprite" },
    /** Not shown by the game. */
    "com.varnokware.themes.developer.DevPedal": { base: "Sprite" },
    /** Not shown by the game. */
    "com.varnokware.themes.developer.DevPedalGas": { base: "Sprite" },
    /** Not shown by the game. */
    "com.varnokware.themes.developer.DevPedalBrake": { base: "Sprite" },
    /** Not shown by the game. */
    "com.varnokware.themes.developer.DevBackground": { base: "Sprite" },
  },
} as const satisfies LibraryTable;

export const controls = {
  name: "controls",
  id: "__37f1b28b6545accf943772446480e423",
  symbols: {
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game.
     */
    DeveloperArrowsControl: { children: ["btnUp", "btnDown", "btnLeft", "btnRight"] },
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game.
     */
    DeveloperArrowsControlTransparent: { children: ["btnUp", "btnDown", "btnLeft", "btnRight"] },
    /** Frames: up, down, disabled. Not shown by the game. */
    DeveloperButtonsControl: { children: ["btn"] },
    /** Frames: up, down, disabled. Not shown by the game. */
    DeveloperButtonsControlTransparent: { children: ["btn"] },
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game.
     */
    DeveloperCameraControl: { children: ["bg", "btnJoystic"] },
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game.
     */
    DeveloperCameraControlTransparent: { children: ["bg", "btnJoystic"] },
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game.
     */
    DeveloperJoysticControl: { children: ["bg", "btnJoystic"] },
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game.
     */
    DeveloperJoysticControl2: { children: ["bg", "btnJoystic"] },
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game.
     */
    DeveloperJoysticControlTransparent: { children: ["bg", "btnJoystic"] },
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game.
     */
    DeveloperPedalBrakeControl: {},
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game.
     */
    DeveloperPedalBrakeControlTransparent: {},
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game. pedalGas is a DeveloperPedalGasControl. pedalBrake is a
     * DeveloperPedalBrakeControl.
     */
    DeveloperPedalControl: { children: ["pedalGas", "pedalBrake"] },
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game. pedalGas is a DeveloperPedalGasControlTransparent. pedalBrake is a
     * DeveloperPedalBrakeControlTransparent.
     */
    DeveloperPedalControlTransparent: { children: ["pedalGas", "pedalBrake"] },
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game.
     */
    DeveloperPedalGasControl: { children: ["bg", "btnArrow"] },
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game.
     */
    DeveloperPedalGasControlTransparent: { children: ["bg", "btnArrow"] },
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game.
     */
    DeveloperShooterFireControl: {},
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game.
     */
    DeveloperShooterFireControlTransparent: {},
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game.
     */
    DeveloperSystemButton: { scripts: { 1: "stop", 2: "stop" } },
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game.
     */
    DeveloperSystemButton1: {},
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game.
     */
    DeveloperSystemButtonTransparent: {},
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game.
     */
    DeveloperWheelRotateControl: { children: ["bg", "btnWheel"] },
    /**
     * Frames: up, down, disabled; of each named part, or else of the whole. Not shown by the
     * game.
     */
    DeveloperWheelRotateControlTransparent: { children: ["bg", "btnWheel"] },
    /** Not shown by the game. */
    Developer_down_bg: {},
    /** Not shown by the game. */
    Developer_left_BG: {},
    /** Not shown by the game. */
    Developer_hor_line: {},
    /** Not shown by the game. */
    Developer_ver_line: {},
    /** Not shown by the game. */
    Developer_ver_line_2: {},
    /** Not shown by the game. logo is a logo_quenmar1. */
    logo_quenmar: { children: ["logo"] },
    /** Not shown by the game. */
    logo_quenmar1: {},
    /** Not shown by the game. */
    logo_quenmar2: {},
  },
} as const satisfies LibraryTable;
