/*
 * Builds the theme from the real parameter files, put into the bundle in memory, and checks two
 * things: that the clear look falls back on the solid one, and that a parameter found nowhere
 * stops the construction with a message.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { ByteArray } from "zovir/utils";
import { builtin } from "../../playerglobal/kernel/builtin";
import { define } from "../../playerglobal/kernel/definitions";
import { GamepadConstants } from "../GamepadConstants";
import { DeveloperTheme } from "./DeveloperTheme";

type Parameters = Record<string, unknown>;

function read(name: string): Parameters {
  return JSON.parse(readFileSync(`assets/themes/${name}`, "utf8"));
}

/** Puts the theme's files into the bundle, and classes for the symbols that they name. */
function provide(files: Readonly<Record<string, Parameters>>): void {
  for (const [name, parameters] of Object.entries(files)) {
    const bytes = new ByteArray();
    bytes.writeUTFBytes(JSON.stringify(parameters));
    // The path has to match the folder that the theme reads from, and the content has to be bytes,
    // since the theme decodes it itself.
    builtin.files[`{Gamepad}/assets/Config/Themes/Developer/${name}`] = { bytes };
    for (const [key, value] of Object.entries(parameters)) {
      // The theme looks these symbols up while it is constructed, so they must exist before that;
      // an empty class is enough, as no view is made.
      if (key.endsWith("_graphicClass")) define(String(value), class {});
    }
  }
}

test("the clear look changes what it names and keeps the rest of the solid one", () => {
  const solid = read("default.json");
  const clear = read("transparent.json");
  provide({ "default.json": solid, "transparent.json": clear });
  const { CONTROL_TYPE_BUTTON } = GamepadConstants;
  const button = new DeveloperTheme(true).getModel(CONTROL_TYPE_BUTTON);
  expect(button).toMatchObject({ isClear: true, textColors: null, minAreaWidth: 86 });
  const solidButton = new DeveloperTheme(false).getModel(CONTROL_TYPE_BUTTON);
  expect(solidButton).toMatchObject({ isClear: false, textColors: solid.ButtonModel_textColors });

  // This comes last because it changes the object that the checks above compare with. Each theme
  // reads its files anew, so the next one meets the gap.
  delete solid.ArrowsModel_minAreaHeight;
  provide({ "default.json": solid });
  expect(() => new DeveloperTheme(true)).toThrow(
    "Parameter: minAreaHeight for model: ArrowsModel was not found in  default.json  !!!Update default.json!!!\n",
  );
});
