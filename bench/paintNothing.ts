import type { GamePage } from "../game/testing/GamePage";

/**
 * From here on the page gives the GPU the same orders, but no pixel comes of them: without a GPU, the
 * browser would paint by the processor, and take ten times as long for that as the page for all else.
 */
export function paintNothing(game: GamePage): Promise<void> {
  return game.page.evaluate(() => {
    const { prototype } = WebGL2RenderingContext;
    const { disable, cullFace } = prototype;
    prototype.disable = function (capability) {
      if (capability !== this.CULL_FACE) disable.call(this, capability);
    };
    prototype.cullFace = () => {};
    for (const canvas of document.querySelectorAll("canvas")) {
      canvas.style.visibility = "hidden";
      const gl = canvas.getContext("webgl2");
      if (gl === null) continue;
      gl.enable(gl.CULL_FACE);
      cullFace.call(gl, gl.FRONT_AND_BACK);
    }
  });
}
