/** A program for tests of typing: one input field in a page of its own. */
import "../asc";
import "../stage";
import "../../text/input/NativeKeyboard";
import { deviceFaces } from "../../../assets/fonts/faces";
import { Clipboard } from "../../air/desktop/Clipboard";
import { Sprite } from "../../display/Sprite";
import type { TextEvent } from "../../events/TextEvent";
import { register } from "../../kernel/register";
import { TextField } from "../../text/field/TextField";
import { loadFont } from "../../text/font/loadFont";
import { TextFormat } from "../../text/TextFormat";

declare global {
  var field: TextField;
  var clipboard: Clipboard;
  var createStage: typeof import("../createStage").createStage;
  /** What the program was told: each typed text before it is there and after, and each change. */
  var told: string[];
}
globalThis.told = [];
globalThis.clipboard = Clipboard.generalClipboard;

async function addField(main: Sprite): Promise<void> {
  const { file, style, name } = deviceFaces.find((face) => face.style === "regular")!;
  const bytes = await (await fetch(`/assets/fonts/${file}`)).arrayBuffer();
  loadFont(`device|${style}::${name}`, new Uint8Array(bytes));
  const field = new TextField();
  field.type = "input";
  field.border = true;
  field.defaultTextFormat = new TextFormat(null, 20);
  field.x = 100;
  field.y = 380;
  field.width = 300;
  field.height = 60;
  field.addEventListener("change", () => told.push(`= ${field.text}`));
  field.addEventListener("textInput", (event: TextEvent) => told.push(event.text));
  main.addChild(field);
  globalThis.field = field;
}

export class Main extends Sprite {
  static {
    register(Main, "Main");
  }

  constructor() {
    super();
    addField(this);
  }
}
