/** Help for tests: the game's fonts, in the player and on the page's canvas. */
import { deviceFaces } from "../../assets/fonts/faces";
import { startNative } from "../kernel/native/startNative";
import { loadFont } from "./font/loadFont";

const FOLDER = "/assets/fonts/";

/** Loads the device fonts; the canvas knows each by its file name without the ending. */
export async function loadDeviceFonts(): Promise<void> {
  await startNative();
  for (const { file, style, name } of deviceFaces) {
    await loadTestFont(file, `device|${style}::${name}`);
  }
}

export async function loadTestFont(file: string, key: string): Promise<void> {
  const bytes = new Uint8Array(await (await fetch(FOLDER + file)).arrayBuffer());
  loadFont(key, bytes);
  const face = new FontFace(file.replace(".ttf", ""), bytes);
  document.fonts.add(await face.load());
}
