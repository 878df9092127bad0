/*
 * Adds up the bytes that the WebGL textures of a game's page take. watchTextures puts the source
 * of watch before the site's own script, so the WebGL prototypes are patched before the game uses
 * them. From then on the patched calls keep a map from texture to size, and a function on the
 * page's global object sums it up. measureTextures calls that function, so its page must come from
 * a site that went through watchTextures.
 */
import type { GamePage, Site } from "../game/testing/GamePage";

interface Watched {
  /** Bytes by the size of a texture, as in "512 x 256". */
  textureBytes(): Record<string, number>;
}

/** Runs in the page before the game: notes what each texture was given. */
function watch(ratio: number): void {
  // This function reaches the page as source text, so it may use only its parameter and the page's
  // globals, nothing else from this module. The ratio is fixed here, whatever the screen has.
  Object.defineProperty(globalThis, "devicePixelRatio", { value: ratio });
  const sizes = new Map<WebGLTexture, readonly [number, number]>();
  const note = (gl: WebGL2RenderingContext, target: number, width: number, height: number) => {
    // The six faces of a cube are counted as one tall picture: faces of 128 x 128 are noted as 128
    // x 768.
    const isCube = target !== gl.TEXTURE_2D;
    const binding = isCube ? gl.TEXTURE_BINDING_CUBE_MAP : gl.TEXTURE_BINDING_2D;
    // Asks for the texture bound to the active unit, which is the one the upload goes to.
    const texture = gl.getParameter(binding) as WebGLTexture;
    sizes.set(texture, [width, isCube ? 6 * height : height]);
  };
  for (const { prototype } of [WebGLRenderingContext, WebGL2RenderingContext]) {
    const gl = prototype as WebGL2RenderingContext;
    const { texImage2D, texStorage2D, deleteTexture } = gl;
    gl.texImage2D = function (this: WebGL2RenderingContext, ...args: unknown[]) {
      const [target, level] = args as number[];
      // The long form of the call carries width and height itself; the form with six arguments
      // ends in a source that has them.
      if (args.length > 6) note(this, target, args[3] as number, args[4] as number);
      else if (level === 0) {
        const { width, height } = args[5] as HTMLCanvasElement;
        note(this, target, width, height);
      }
      return (texImage2D as (...all: unknown[]) => void).apply(this, args);
    } as typeof texImage2D;
    // WebGL 1 has no such method.
    if (texStorage2D) {
      gl.texStorage2D = function (target, levels, format, width, height) {
        note(this, target, width, height);
        texStorage2D.call(this, target, levels, format, width, height);
      };
    }
    // Deleted textures leave the map, so the sum covers those still in use.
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
      // Four bytes are assumed for each pixel, whatever the format. Two textures of 512 x 256 give
      // 1,048,576.
      result[name] = (result[name] ?? 0) + width * height * 4;
    }
    return result;
  };
}

/** The same site, whose page knows what its textures take. */
export function watchTextures(site: Site, ratio: number): Site {
  // The compiler of this file wraps functions in a helper that the page lacks.
  const watching = `{ const __name = (value) => value; (${watch})(${ratio}); }`;
  return { ...site, script: `${watching}\n${site.script}` };
}

/** In megabytes, with the largest sizes. */
export async function measureTextures(game: GamePage): Promise<{ total: number; largest: string }> {
  // Only plain data can cross from the page, which is why it sends sums by size and not the map of
  // textures.
  const bytes = await game.page.evaluate(() => (globalThis as unknown as Watched).textureBytes());
  const sizes = Object.entries(bytes).sort(([, a], [, b]) => b - a);
  const megabytes = (value: number) => Math.round(value / 2 ** 20);
  const total = Math.round(10 * (sizes.reduce((sum, [, value]) => sum + value, 0) / 2 ** 20)) / 10;
  // Whole megabytes, so a size that takes less than half of one shows as 0, while the total keeps
  // one decimal.
  const largest = sizes.slice(0, 6).map(([name, value]) => `${name}: ${megabytes(value)}`);
  return { total, largest: largest.join(", ") };
}
