/*
 * Names the formats in which `URLLoader` can hand over a response.
 */
import { abstractConstants } from "../kernel/constants";

export const URLLoaderDataFormat = abstractConstants("zovir.net::URLLoaderDataFormat", {
  TEXT: "text",
  BINARY: "binary",
  VARIABLES: "variables",
});
