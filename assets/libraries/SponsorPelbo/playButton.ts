import { Clip, type Layer } from "../../compiler/characters/Clip";
import { group, put } from "../../compiler/clips";
import { Figure } from "../../compiler/figure/Figure";
import { ease, keys } from "../../compiler/figure/motions";
import { asOne } from "../../compiler/layers";
import { picture } from "../../compiler/pictures";
import { swell } from "../branded";

/*
 * The game's play button, as the publishers' films have it. It goes to one label when the pointer comes,
 * and to the other when it leaves.
 */

const button = new Figure("buttons/play");
const part = (id: string): Layer => put(button.part(id).shape, { y: button.part(id).base[5] });
const plate = picture(part("base"), part("plate"));

const shine = (): Clip =>
  new Clip({
    frames: 16,
    labels: { mouseover: 2, mouseout: 7 },
    layers: [
      put(button.part("plateOver").shape, {
        motion: keys([1, { it: { alpha: 0 } }], [6, {}], [7, {}], [16, { it: { alpha: 0 } }]),
      }),
    ],
  });

/** Each has a name of its own in the library. */
export const pelboShine = shine();
export const kelvaneShine = shine();

/** The triangle leans forward. */
export const triangle = new Clip({
  frames: 35,
  labels: { mouseover: 2, mouseout: 20 },
  layers: [
    put(button.part("icon").shape, {
      motion: keys(
        [1, {}],
        [7, { it: { x: 8, scaleX: 1.12, scaleY: 1.12 } }, ease.over],
        [19, { it: { x: 8, scaleX: 1.12, scaleY: 1.12 } }],
        [27, {}, ease.over],
      ),
    }),
  ],
});

export const pelboButton = new Clip({
  frames: 15,
  layers: [
    put(group(put(plate), put(pelboShine, { name: "hover" }), part("icon")), {
      name: "bg",
      motion: swell(1, 15),
    }),
  ],
});

export const kelvaneButton = new Clip({
  frames: 11,
  layers: asOne(
    [
      put(group(put(plate), put(kelvaneShine, { name: "hover" })), { name: "bg" }),
      put(triangle, { name: "btn_text", y: -2 }),
    ],
    swell(1, 11),
  ),
});

const LARGE = { it: { scaleX: 1.12, scaleY: 1.12 } };

/** It grows once more under the pointer. */
export const dranekButton = new Clip({
  frames: 60,
  labels: { mouseover: 20, mouseout: 40 },
  layers: [
    put(picture(part("base"), part("plate"), part("icon")), {
      motion: keys(
        [1, { it: { scaleX: 0.2, scaleY: 0.2 } }],
        [12, {}, ease.over],
        [19, {}],
        [28, LARGE, ease.over],
        [40, LARGE],
        [48, {}, ease.over],
      ),
    }),
  ],
});
