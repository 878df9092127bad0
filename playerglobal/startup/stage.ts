import { Stage } from "../display/Stage";
import { WebGLContext2D } from "../render/WebGLContext2D";
import { parts } from "./parts";

parts.createContext = (canvas) => new WebGLContext2D(canvas);
parts.createStage = (...args) => new Stage(...args);
