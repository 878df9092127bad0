/*
 * Holds the small public types around HTML pages: status constants, a history entry, options for
 * new windows, an error and a bitmap class. They are registered under their zovir.html names, by
 * which the program can look them up, and carry data rather than behaviour.
 */
import { AS3Object } from "../../kernel/AS3Object";
import { constants } from "../../kernel/constants";
import { Error, registerError } from "../../kernel/errors/Error";
import { register } from "../../kernel/register";
import { as, strict } from "../../kernel/typeTests";
import { fail, record } from "../../language/rare/stubs";
import { BitmapData } from "../../render/bitmap/BitmapData";

export const HTMLPDFCapability = constants("zovir.html::HTMLPDFCapability", {
  STATUS_OK: 0,
  ERROR_INSTALLED_READER_NOT_FOUND: 3201,
  ERROR_INSTALLED_READER_TOO_OLD: 3202,
  ERROR_PREFERRED_READER_TOO_OLD: 3203,
  ERROR_CANNOT_LOAD_READER: 3204,
});

export const HTMLSWFCapability = constants("zovir.html::HTMLSWFCapability", {
  STATUS_OK: 0,
  ERROR_INSTALLED_PLAYER_NOT_FOUND: 3221,
  ERROR_INSTALLED_PLAYER_TOO_OLD: 3222,
});

const text = (value: unknown): string | null => as(value, String);

export const HTMLHistoryItem = record("zovir.html::HTMLHistoryItem", AS3Object, {
  url: text,
  originalUrl: text,
  isPost: Boolean,
  title: text,
});
/**
 * The class made by record is only a value, so the type of its instances has to be declared
 * separately under the same name.
 */
export type HTMLHistoryItem = InstanceType<typeof HTMLHistoryItem>;

export class HTMLWindowCreateOptions extends AS3Object {
  /**
   * NaN marks a place or size that was not given, since 0 would be a valid one. With y 5 and width
   * 200 alone, createWindow opens a window at x 0.
   */
  x = Number.NaN;
  y = Number.NaN;
  width = Number.NaN;
  height = Number.NaN;
  menuBarVisible = false;
  statusBarVisible = false;
  toolBarVisible = false;
  locationBarVisible = false;
  scrollBarsVisible = true;
  resizable = false;
  fullscreen = false;

  static {
    register(HTMLWindowCreateOptions, "zovir.html::HTMLWindowCreateOptions");
  }
}

export class ControlInitializationError extends Error {
  static {
    registerError(ControlInitializationError, "zovir.html::ControlInitializationError");
  }

  constructor() {
    super("HTMLLoader failed to initialize");
  }
}

export class HTMLBitmap extends AS3Object {
  static {
    register(HTMLBitmap, "zovir.html::HTMLBitmap");
  }

  constructor(bitmapData: BitmapData | null) {
    super();
    strict(bitmapData, BitmapData);
    fail("nativeInit");
  }
}
