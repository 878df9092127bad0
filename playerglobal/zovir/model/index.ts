export { constants } from "../../kernel/constants";
export { lazy } from "../../kernel/definitions";
export { libraryReady, whenLibraryReady } from "../../kernel/deliveries";
export { logError, trace } from "../../kernel/log";
export { int, uint } from "../../kernel/numbers";
export { declareInterface, register } from "../../kernel/register";
export { as, is, strict } from "../../kernel/typeTests";
export { Base64 } from "../../language/Base64";
export { Vector$any } from "../../language/vector/Vector";
