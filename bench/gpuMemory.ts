/**
 * How much GPU memory the game's textures take, on a phone and on a large desktop, in the title and
 * in levels: `npx tsx bench/gpuMemory.ts`. Phones end pages that take too much.
 */
import { buildGame, GamePage } from "../game/testing/GamePage";

const LEVELS = [1, 12, 20];
/** Frames after which any story in front of a level is over. */
const STORY = 60 * 24;

const devices = [
  { name: "phone", width: 390, height: 844, ratio: 3, aim: 64 },
  { name: "desktop", width: 1920, height: 1080, ratio: 2, aim: 128 },
];

interface Watched {
  /** Bytes by the size of a texture, as in "512 x 256". */
  textureBytes(): Record<string, number>;
}

/** Runs in the page before the game: notes what each texture was given. */
function watch(ratio: number): void {
  Object.defineProperty(globalThis, "devicePixelRatio", { value: ratio });
  const sizes = new Map<WebGLTexture, readonly [number, number]>();
  const note = (gl: WebGL2RenderingContext, target: number, width: number, height: number) => {
    const isCube = target !== gl.TEXTURE_2D;
    const binding = isCube ? gl.TEXTURE_BINDING_CUBE_MAP : gl.TEXTURE_BINDING_2D;
    const texture = gl.getParameter(binding) as WebGLTexture;
    sizes.set(texture, [width, isCube ? 6 * height : height]);
  };
  for (const { prototype } of [WebGLRenderingContext, WebGL2RenderingContext]) {
    const gl = prototype as WebGL2RenderingContext;
    const { texImage2D, texStorage2D, deleteTexture } = gl;
    gl.texImage2D = function (this: WebGL2RenderingContext, ...args: unknown[]) {
      const [target, level] = args as number[];
      if (args.length > 6) note(this, target, args[3] as number, args[4] as number);
      else if (level === 0) {
        const { width, height } = args[5] as HTMLCanvasElement;
        note(this, target, width, height);
      }
      return (texImage2D as (...all: unknown[]) => void).apply(this, args);
    } as typeof texImage2D;
    if (texStorage2D) {
      gl.texStorage2D = function (target, levels, format, width, height) {
        note(this, target, width, height);
        texStorage2D.call(this, target, levels, format, width, height);
      };
    }
    gl.deleteTexture = function (texture) {
      if (texture) sizes.delete(texture);
      deleteTexture.call(this, texture);
    };
  }
  const watched = globalThis as unknown as Watched;
  watched.textureBytes = () => {
    const result: Record<string, number> = {};
    for (const [width, height] of sizes.values()) {
      const name = `${width} x ${height}`;
      result[name] = (result[name] ?? 0) + width * height * 4;
    }
    return result;
  };
}

async function measure(game: GamePage): Promise<{ total: number; largest: string }> {
  const bytes = await game.page.evaluate(() => (globalThis as unknown as Watched).textureBytes());
  const sizes = Object.entries(bytes).sort(([, a], [, b]) => b - a);
  const megabytes = (value: number) => Math.round(value / 2 ** 20);
  const total = megabytes(sizes.reduce((sum, [, value]) => sum + value, 0));
  const largest = sizes.slice(0, 6).map(([name, value]) => `${name}: ${megabytes(value)}`);
  return { total, largest: largest.join(", ") };
}

const site = await buildGame();
for (const { name, width, height, ratio, aim } of devices) {
  // The compiler of this file wraps functions in a helper that the page lacks.
  const script = `{ const __name = (value) => value; (${watch})(${ratio}); }\n${site.script}`;
  const game = await GamePage.open({ ...site, script }, { width, height });
  // Such large pages are drawn slowly in software.
  game.page.setDefaultTimeout(300_000);
  await game.drive();
  const report = async (place: string) => {
    // Long enough for what is idle to go; each time the last frame is drawn.
    for (let i = 0; i < 4; i++) await game.run(48, true);
    const { total, largest } = await measure(game);
    console.log(`${name}, ${place}: ${total} MB of at most ${aim} (${largest})`);
  };
  await report("title");
  for (const level of LEVELS) {
    await game.openLevel(level);
    await report(`level ${level}, its story`);
    await game.run(STORY);
    await report(`level ${level}`);
  }
  await game.close();
}
