/*
 * Importing this fills two steps of start-up: a drawing context that begins compiling programs
 * ahead, and the stage itself.
 */
import { Stage } from "../display/Stage";
import { compileAhead } from "../filters/programTexts";
import { WebGLContext2D } from "../render/WebGLContext2D";
import { parts } from "./parts";

parts.createContext = (canvas) => {
  const context = new WebGLContext2D(canvas);
  context.__render2D.compileAhead();
  compileAhead(context.context());
  return context;
};
parts.createStage = (...args) => new Stage(...args);
