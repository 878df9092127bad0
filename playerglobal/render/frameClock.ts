/** What the renderer knows of the stage's clock; the stage writes it once a movie frame. */
export const frameClock = {
  /** Movie frames so far: the age of caches and textures is counted in them. */
  frame: 0,
  frameRate: 24,
  /** Index of the current stage: which drawing context new bitmaps belong to. */
  stage: 0,
};
