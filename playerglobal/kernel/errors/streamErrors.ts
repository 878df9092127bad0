export { EOFError } from "./EOFError";
export { IOError } from "./IOError";
