/*
 * Turns one frame of a character into SVG text by walking down from it: shapes become paths, the
 * layers of buttons and clips become groups, anything else becomes nothing. Gradients met on the
 * way are gathered in one list that the whole walk shares, and paths refer to them by id. The
 * frame asked for is handed down as it is, and each clip fits it to its own length.
 */
import { Button } from "./characters/Button";
import type { Character } from "./characters/Character";
import { Clip, type Layer } from "./characters/Clip";
import { Shape } from "./characters/Shape";
import type { Fill } from "./svg/Fill";

/** A frame of a character as SVG, to look at without the player. Texts and sounds are left out. */
export function preview(character: Character, frame: number, box: readonly number[]): string {
  const definitions: string[] = [];
  // Has to come before the text is put together: drawing fills `definitions`, which are joined
  // ahead of the body.
  const body = draw(character, frame, definitions);
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${box.join(" ")}" fill-rule="evenodd">`,
    `<defs>${definitions.join("")}</defs>`,
    body,
    "</svg>",
  ].join("\n");
}

function draw(character: Character, frame: number, definitions: string[]): string {
  if (character instanceof Shape) {
    return character.fills.map((fill) => drawFill(fill, definitions)).join("");
  }
  const all = (layers: readonly Layer[], at: number) =>
    layers.map((layer) => drawLayer(layer, frame, at, definitions)).join("");
  if (character instanceof Button) return all(character.source.up, 1);
  if (character instanceof Clip) {
    // Frames count from 1 and start over at the end: frame 23 of a clip with 10 frames is (22 %
    // 10) + 1 = 3.
    return all(character.source.layers, ((frame - 1) % character.frames) + 1);
  }
  return "";
}

function drawLayer(layer: Layer, frame: number, at: number, definitions: string[]): string {
  const place = layer.at(at);
  if (place === null || layer.masks !== undefined) return "";
  // The frame of the whole goes down, not `at`: at frame 13, a clip of 4 frames within one of 10
  // shows its frame 1, while the outer one shows 3.
  const content = draw(layer.show, frame, definitions);
  const opacity = place.alpha === undefined ? "" : ` opacity="${place.alpha}"`;
  return `<g transform="matrix(${place.matrix.join(" ")})"${opacity}>${content}</g>`;
}

function drawFill({ steps, paint }: Fill, definitions: string[]): string {
  const letters = { move: "M", line: "L", curve: "Q", close: "Z" };
  const path = steps.map(([kind, ...values]) => letters[kind] + values.join(" ")).join("");
  if (paint.kind === "color") return `<path d="${path}" ${fillOf(paint.color, "fill")}/>`;
  // Unique within one preview, as each gradient adds one definition before the next fill is drawn.
  const id = `gradient${definitions.length}`;
  const stops = paint.stops.map(
    ([ratio, color]) => `<stop offset="${ratio / 255}" ${fillOf(color, "stop")}/>`,
  );
  const name = `${paint.kind}Gradient`;
  // The unit line lies on the x axis, where y1 and y2 are 0 by default. The matrix then carries it
  // to the shape.
  const ends =
    paint.kind === "linear" ? 'x1="-1" x2="1"' : `cx="0" cy="0" r="1" fx="${paint.focus}"`;
  const matrix = `gradientTransform="matrix(${paint.matrix.join(" ")})"`;
  definitions.push(
    `<${name} id="${id}" gradientUnits="userSpaceOnUse" ${ends} ${matrix}>${stops.join("")}</${name}>`,
  );
  return `<path d="${path}" fill="url(#${id})"/>`;
}

/**
 * 0x80123456 gives "#123456" and an opacity of 128 / 255. Without the zeros in front, blue
 * 0x0000ff would become "#ff".
 */
function fillOf(color: number, kind: "fill" | "stop"): string {
  const rgb = (color & 0xffffff).toString(16).padStart(6, "0");
  const opacity = (color >>> 24) / 255;
  return `${kind === "fill" ? "fill" : "stop-color"}="#${rgb}" ${kind}-opacity="${opacity}"`;
}
