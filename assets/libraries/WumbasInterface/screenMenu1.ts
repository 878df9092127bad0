/*
 * Stacks the title screen: the beach and what lies under its ground, then the logo, leaves and
 * shadows, and last the buttons, the big hero and a text field, so that later layers lie over
 * earlier ones. The buttons are built once and put in twice, under the names lang_en and lang_fr;
 * the text field is made anew at each call, from the given font.
 */
import { Clip } from "../../compiler/characters/Clip";
import type { Font } from "../../compiler/characters/Font";
import { TextField } from "../../compiler/characters/TextField";
import { put } from "../../compiler/clips";
import { beach, nearLeaves, shadows } from "./beach";
import { partButton, playWheel, roundButton } from "./buttons";
import { bigPushes, PUSH, rolling } from "./heroes";
import { logo } from "./logo";
import { beach as outdoors } from "./outdoors";

/**
 * Goes both to bigPushes and to the scale of what it returns, so the two change together.
 */
const BIG = 0.66;

/** The same in every language, since they need no words. */
const buttons = new Clip({
  frames: PUSH,
  layers: [
    put(playWheel(), { name: "play_btn", x: 352, y: 373, motion: rolling }),
    put(roundButton("credits", { scale: 0.2 }), { name: "credits_btn", x: 86, y: 467 }),
    put(roundButton("moreGames", { scale: 0.2 }), { name: "moregames_btn", x: 564, y: 467 }),
  ],
});

/** The title screen of the first part. */
export function screenMenu1(font: Font): Clip {
  const parameters = new TextField({ font, width: 300, height: 60, size: 12, color: 0xff3d1340 });
  return new Clip({
    layers: [
      ...beach,
      outdoors.underground,
      put(logo, { name: "logo_mc" }),
      ...nearLeaves,
      ...shadows.play,
      ...shadows.big,
      put(buttons, { name: "lang_en" }),
      put(buttons, { name: "lang_fr" }),
      put(bigPushes(BIG), { x: 226, y: 430, scale: BIG }),
      put(roundButton("like", { scale: 0.2 }), { name: "like_btn", x: 622, y: 28 }),
      put(partButton(2, 0.24), { name: "play3wumbas2_btn", x: 490, y: 467 }),
      put(parameters, { name: "fostik_txt", x: 8, y: 8 }),
    ],
  });
}
