/** The area that is always in view, in units of the game. */
export const AREA = { width: 650, height: 500 } as const;

/** Where the game's area lies on the stage; `Main` keeps it up to date. */
export const Cor = {
  /** Stage pixels a unit. */
  gamepadScale: 1,
  /** The area's corner on the stage. */
  deltaX: 0,
  deltaY: 0,
  /** The whole stage, and what of it lies beside the area, in units of the game. */
  gameWidth: AREA.width as number,
  gameHeight: AREA.height as number,
  deltaX1: 0,
  deltaY1: 0,

  fit(stageWidth: number, stageHeight: number, scale: number): void {
    Cor.gamepadScale = scale;
    Cor.deltaX = (stageWidth - AREA.width * scale) / 2;
    Cor.deltaY = (stageHeight - AREA.height * scale) / 2;
    Cor.gameWidth = stageWidth / scale;
    Cor.gameHeight = stageHeight / scale;
    Cor.deltaX1 = (Cor.gameWidth - AREA.width) / 2;
    Cor.deltaY1 = (Cor.gameHeight - AREA.height) / 2;
  },

  /** From the game to the stage. */
  corX: (x: number): number => x * Cor.gamepadScale + Cor.deltaX,
  corY: (y: number): number => y * Cor.gamepadScale + Cor.deltaY,
  /** From the stage to the game. */
  corX_: (x: number): number => (x - Cor.deltaX) / Cor.gamepadScale,
  corY_: (y: number): number => (y - Cor.deltaY) / Cor.gamepadScale,
};
