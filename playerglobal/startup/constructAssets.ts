import { Bitmap } from "../display/Bitmap";
import { Event } from "../events/Event";
import { IOErrorEvent } from "../events/IOErrorEvent";
import { stageHook } from "../events/stageHook";
import { scheduler } from "../kernel/async";
import { decodeBase64 } from "../kernel/base64";
import { builtin, type EmbeddedFile, type EmbeddedFont } from "../kernel/builtin";
import { Error } from "../kernel/errors/Error";
import { logError, trace } from "../kernel/log";
import { settings } from "../kernel/settings";
import { e2e } from "../kernel/thrown";
import { ByteArray } from "../language/ByteArray";
import { getMimeType } from "../language/getMimeType";
import { Sound } from "../media/Sound";
import { readHead } from "../render/bitmap/imageDecoder";
import { decodeInBrowser } from "../render/bitmap/imageFiles";
import { SystemBitmapData } from "../render/bitmap/SystemBitmapData";
import { SWF } from "../swf/SWF";
import { SWFData } from "../swf/SWFData";
import { loadFont } from "../text/font/loadFont";

interface Asset {
  readonly key: string;
  readonly file: EmbeddedFile;
  readonly bytes: ByteArray;
  readonly type: string;
}

/** What becomes of a file, by the type that its bytes show. Other files stay bytes. */
const builds = new Map<string, (asset: Asset) => unknown>([
  ["application/x-shockwave-zovir", prepareLibrary],
  ["audio/mpeg", decodeSound],
  ["image/gif", embedImage],
  ["image/jpeg", embedImage],
  ["image/png", embedImage],
  ["image/svg-xml", embedDrawing],
]);
/** Of these there is no instance. */
const JPEG_XR = "image/vnd.ms-photo";

/** Side of an image whose record does not tell its size. */
const UNKNOWN_SIZE = 32;
/** The fragment that a key begins with. */
const FRAGMENT = /^\{.*\}\//;

/**
 * Makes live objects of the embedded fonts and files. One that fails is logged, and the program
 * starts without it.
 */
export async function constructAssets(): Promise<void> {
  for (const [key, font] of Object.entries(builtin.fonts)) {
    if (font) await attempt(key, () => addFont(key, font));
  }
  log("start prepare files...");
  // Until there is a stage, no frames run the deferred calls of the builds.
  const clock = setInterval(() => stageHook.current ?? scheduler.resolve());
  const files = Object.entries(builtin.files);
  await Promise.all(files.map(([key, file]) => file && attempt(key, () => construct(key, file))));
  clearInterval(clock);
}

function log(message: string): void {
  if (!settings.release) trace(`[embed] ${message}`);
}

async function attempt(key: string, work: () => unknown): Promise<void> {
  try {
    await work();
  } catch (thrown) {
    logError(`"${key}" is left out: ${e2e(thrown).getStackTrace()}`);
  }
}

function addFont(key: string, font: EmbeddedFont): void {
  const file = font.array ? new Uint8Array(font.array) : font.base64;
  const loaded = file ? loadFont(key.replace(FRAGMENT, ""), file) : null;
  if (loaded === null) return;
  font.fontName = loaded._webFontName ?? undefined;
  font.array = null;
  font.base64 = null;
}

async function construct(key: string, file: EmbeddedFile): Promise<void> {
  const buffer = file.array ?? (file.base64 ? decodeBase64(file.base64).buffer : null);
  // A library is listed by its id, too, and then is under construction already.
  if (buffer === null) return;
  file.array = null;
  file.base64 = undefined;
  const bytes = new ByteArray().__fixed(true).__fromArrayBuffer(buffer);
  file.bytes = bytes;
  const type = getMimeType(bytes);
  if (type === JPEG_XR) return;
  const build = builds.get(type);
  if (build) {
    log(`${key} decoding...`);
    await build({ key, file, bytes, type });
  } else file.instance = bytes;
  log(`${key} done`);
}

function prepareLibrary({ key, file, bytes }: Asset): Promise<void> {
  // Both see the same bytes: a copy of all libraries would cost time and memory.
  const swf = SWF.createInstance(new SWFData().__fromArrayBuffer(bytes.buffer), key);
  file.instance = swf;
  return new Promise((end) => {
    SWF.prepareInstance(
      swf,
      () => end(),
      (event) => {
        logError(`SWF decoding "${key}" failed with error: ${event?.reason}`);
        end();
      },
    );
  });
}

function decodeSound({ file, bytes }: Asset): Promise<void> {
  const sound = new Sound();
  file.instance = sound;
  return new Promise((ready, fail) => {
    sound.addEventListener(Event.COMPLETE, () => ready());
    sound.addEventListener(IOErrorEvent.IO_ERROR, () =>
      fail(new Error("The sound cannot be decoded.")),
    );
    sound.loadCompressedDataFromByteArray(bytes, bytes.length);
  });
}

/** The pixels are decoded when the image is first drawn. */
function embedImage({ file, bytes, type }: Asset): void {
  const data = showImage(file, type !== "image/jpeg");
  readHead(bytes);
  data.__fromEncoded(bytes);
}

async function embedDrawing({ file, bytes }: Asset): Promise<void> {
  const data = showImage(file, true);
  data.__fromElement(await decodeInBrowser(bytes, "image/svg+xml"));
}

/** Also a damaged image has its object, which shows nothing. */
function showImage(file: EmbeddedFile, transparent: boolean): SystemBitmapData {
  const { EMBED } = SystemBitmapData;
  const width = file.width || UNKNOWN_SIZE;
  const height = file.height || UNKNOWN_SIZE;
  const data = new SystemBitmapData(EMBED, width, height, transparent, 0);
  file.instance = new Bitmap(data);
  return data;
}
