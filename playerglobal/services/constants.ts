/*
 * Groups three sets of named strings: request methods, settings panels and privileges.
 */
import { abstractConstants } from "../kernel/constants";

/**
 * `buildRequest` falls back to GET when no method is set, and compares with POST to decide whether
 * variables travel in the body or in the query.
 */
export const URLRequestMethod = abstractConstants("zovir.net::URLRequestMethod", {
  POST: "POST",
  GET: "GET",
  PUT: "PUT",
  DELETE: "DELETE",
  HEAD: "HEAD",
  OPTIONS: "OPTIONS",
});

export const SecurityPanel = abstractConstants("zovir.system::SecurityPanel", {
  CAMERA: "camera",
  DEFAULT: "default",
  DISPLAY: "display",
  LOCAL_STORAGE: "localStorage",
  MICROPHONE: "microphone",
  PRIVACY: "privacy",
  SETTINGS_MANAGER: "settingsManager",
});

export const SecurityPrivilege = abstractConstants("zovir.system::SecurityPrivilege", {
  FILE: "file",
  FILE_READ: "fileRead",
  FILE_WRITE: "fileWrite",
  FILE_APPSTORE: "fileAppstore",
  FILE_PATHACCESS: "filePathAccess",
  FILE_TEMP: "fileTemp",
  FILE_WRITE_RESOURCE: "fileWriteResource",
  HTTP_ALL: "httpAll",
  HTML: "html",
  WINDOW: "window",
  SCREEN: "screen",
});
