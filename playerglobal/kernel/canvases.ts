const canvases: HTMLCanvasElement[] = [];

/** The canvas of a stage; it exists before the stage, which puts it into its own element. */
export function getCanvas(stageIndex = 0): HTMLCanvasElement {
  canvases[stageIndex] ??= document.createElement("canvas");
  return canvases[stageIndex];
}
