// Points and vectors turn into each other, so that both classes stand in one file.
export { Vector3D } from "./Point";
