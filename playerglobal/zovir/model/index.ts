export { lazy } from "../../kernel/definitions";
export { int, uint } from "../../kernel/numbers";
export { register } from "../../kernel/register";
export { as, is, strict } from "../../kernel/typeTests";
