import type { Button } from "../../compiler/characters/Button";
import { disc, posedButton, type Spot } from "../../compiler/clips";
import { Figure } from "../../compiler/figure/Figure";
import type { Pose } from "../../compiler/figure/Pose";

/** Of the round buttons in their drawings, with some room for thumbs. */
const REACH = 104;
/** So that a disc fills a slot of 40 and its upper left corner is the button's origin. */
const SLOT: Spot = { x: 19.5, y: 19.5, scale: 0.224 };

/** A round button; `off` shows it struck through. */
export function roundButton(name: string, spot: Spot = { scale: 0.27 }, off = false): Button {
  const figure = new Figure(`buttons/${name}`);
  const pose = (state: string): Pose =>
    figure.pose(off ? `off${state}` : state[0].toLowerCase() + state.slice(1));
  const poses = { up: pose("Up"), over: pose("Over"), down: pose("Down") };
  return posedButton(figure, poses, disc(REACH), spot);
}

export const soundButtons = {
  btnMusic: roundButton("music", SLOT),
  btnMusicNo: roundButton("music", SLOT, true),
  btnSound: roundButton("sound", SLOT),
  btnSoundNo: roundButton("sound", SLOT, true),
};

/** The stone wheel. Under the pointer it lights up and grows; pressed, it sinks into its rim. */
export function playWheel(): Button {
  const hidden = { shown: false };
  const size = (scale: number) => ({ scaleX: scale, scaleY: scale });
  return posedButton(
    new Figure("title/play"),
    {
      up: { plateOver: hidden, plateDown: hidden },
      over: { plate: hidden, plateDown: hidden, icon: size(1.12) },
      down: { plate: hidden, plateOver: hidden, icon: { ...size(0.92), y: 2 } },
    },
    disc(62),
  );
}
