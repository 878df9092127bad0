/*
 * Lists the public names whose values can be read: variables that are also writable, and accessors
 * that aren't write-only. Members of Object stay out, and unknown classes give an empty list.
 */
import { reflectionHook } from "../kernel/reflectionHook";
import {
  describeTypeJSON,
  HIDE_OBJECT,
  INCLUDE_ACCESSORS,
  INCLUDE_TRAITS,
  INCLUDE_VARIABLES,
  USE_ITRAITS,
} from "./describeType";

const FLAGS = INCLUDE_TRAITS | INCLUDE_VARIABLES | INCLUDE_ACCESSORS | USE_ITRAITS | HIDE_OBJECT;

reflectionHook.readableNames = (value) => {
  const { variables, accessors } = describeTypeJSON(value, FLAGS)?.traits ?? {};
  return [
    ...(variables ?? []).filter(({ access }) => access === "readwrite"),
    ...(accessors ?? []).filter(({ access }) => access !== "writeonly"),
  ].map(({ name }) => name);
};
