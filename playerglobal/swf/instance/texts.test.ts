/*
 * Draws the text fields and static text of a SWF file and compares the result with the same words
 * drawn by a 2D canvas. `readLibrary` loads the test font twice: first to measure its letters,
 * which the file needs before it can be made, then under a key with the hash of the finished file.
 * The test places the sprite on a bare stage, checks what was read, renders one frame and paints
 * the wanted picture with the same canvas that did the measuring.
 */
import { afterEach, beforeAll, expect, test } from "vitest";
import { currentStage } from "../../display/currentStage";
import type { DisplayObjectContainer } from "../../display/DisplayObjectContainer";
import { bareStage, drawFrame } from "../../display/testing";
import { openContext, readPicture } from "../../render/testing";
import { comparePictures } from "../../testing/comparePictures";
import type { TextField } from "../../text/field/TextField";
import type { StaticText } from "../../text/StaticText";
import { loadDeviceFonts, loadTestFont } from "../../text/testing";
import type { SWF } from "../SWF";
import { createEditText, createFont, createText } from "../tags/create/createText";
import { EditText2 } from "../tags/text/TagDefineEditText";
import { library, place, sprite } from "./testing";

const FONT = 502;
const pen = document.createElement("canvas").getContext("2d", { willReadFrequently: true })!;

beforeAll(loadDeviceFonts);
afterEach(() => {
  // The current stage is shared by the whole module graph, so it is cleared for whatever runs
  // next.
  currentStage.current = null;
});

/** The prepared font is known by the file that it belongs to. */
async function readLibrary(): Promise<SWF> {
  pen.font = "1000px Fredoka-SemiBold";
  // Has to be awaited before measuring, or the widths would be those of a fallback font. The file
  // has no hash yet, so the key names another one.
  await loadTestFont("Fredoka-SemiBold.ttf", "embedded|regular::__none|1|Other");
  // Measured at 1000 pixels and divided by 1000, the widths are parts of the font size. Repeated
  // letters fall together: the ten characters give eight entries.
  const advances = new Map(
    [..."Play again"].map((letter) => [letter, pen.measureText(letter).width / 1000]),
  );
  const font = createFont({
    characterId: FONT,
    name: "Fredoka",
    ascent: 1,
    descent: 0.25,
    advances,
  });
  const shown = { width: 200, height: 40, fontId: FONT, size: 24, color: 0xff203060 };
  const label = createEditText({ ...shown, characterId: 2, text: "Play again", align: "center" });
  const markup = createEditText({ ...shown, characterId: 3, text: "<p>A &amp; <b>B</b></p>" });
  // Without this flag the tags and `&amp;` would be plain characters, and the test could not
  // expect "A & B".
  markup.flags2 |= EditText2.HTML;
  const text = createText({
    characterId: 4,
    font,
    text: "Play again",
    size: 30,
    color: 0x80ff0000,
  });
  const clip = sprite(5, [
    place(1, { characterId: 2, instanceName: "label_txt", x: 10 }),
    place(2, { characterId: 3, instanceName: "markup_txt" }),
    place(3, { characterId: 4, x: 20 }),
  ]);
  const swf = library([font, label, markup, text, clip]);
  // The hash is known only after the file was built and read, hence the second loading.
  await loadTestFont("Fredoka-SemiBold.ttf", `embedded|regular::${swf.getHash()}|${FONT}|Fredoka`);
  return swf;
}

test("fields and texts of a file are shown in the font that belongs to it", async () => {
  const [width, height] = [260, 80];
  const swf = await readLibrary();
  const ctx = openContext(2, width, height);
  const stage = bareStage();
  const clip = swf.newDisplayObject(5) as DisplayObjectContainer;
  stage.addChild(clip);
  const [label, markup, text] = [0, 1, 2].map((i) => clip.getChildAt(i));
  expect((markup as TextField).text).toBe("A & B");
  expect((label as TextField).type).toBe("dynamic");
  expect((text as StaticText).text).toBe("Play again");
  // Only its parsed text is of interest; it would otherwise lie over the label in the picture.
  markup.visible = false;
  text.y = 70;
  drawFrame(stage, ctx);

  pen.canvas.width = width;
  pen.canvas.height = height;
  pen.fillStyle = "white";
  pen.fillRect(0, 0, width, height);
  pen.textRendering = "geometricPrecision";
  pen.fillStyle = "#203060";
  pen.font = "24px Fredoka-SemiBold";
  pen.textAlign = "center";
  // The field is 200 wide and stands at x 10, so its centre is 10 + 100 = 110.
  pen.fillText("Play again", 110, 2 + 24 * 0.999);
  pen.fillStyle = "#ff000080";
  pen.font = "30px Fredoka-SemiBold";
  // The static text is set from advances measured letter by letter, which know nothing of kerning
  // between pairs.
  pen.fontKerning = "none";
  pen.textAlign = "left";
  pen.fillText("Play again", 20, 70);
  const wanted = pen.getImageData(0, 0, width, height);
  await comparePictures("texts-of-a-file", readPicture(ctx, width, height), wanted);
});
