import { Rectangle } from "../display/geometry/Rectangle";
import { Sprite } from "../display/Sprite";
import { EventDispatcher } from "../events/EventDispatcher";
import { AS3Object } from "../kernel/AS3Object";
import { constants } from "../kernel/constants";
import { Error } from "../kernel/errors/Error";
import { int, type uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";

export const PrintJobOrientation = constants("zovir.printing::PrintJobOrientation", {
  LANDSCAPE: "landscape",
  PORTRAIT: "portrait",
});

export const PrintMethod = constants("zovir.printing::PrintMethod", {
  AUTO: "auto",
  VECTOR: "vector",
  BITMAP: "bitmap",
});

export const PaperSize = constants("zovir.printing::PaperSize", {
  LETTER: "letter",
  LEGAL: "legal",
  EXECUTIVE: "executive",
  STATEMENT: "statement",
  FOLIO: "folio",
  ENV_10: "env_10",
  ENV_MONARCH: "env_monarch",
  A4: "a4",
  A5: "a5",
  A6: "a6",
  ENV_B5: "env_b5",
  JIS_B5: "jis_b5",
  ENV_DL: "env_dl",
  ENV_C5: "env_c5",
  CHOUKEI3GOU: "choukei3gou",
  CHOUKEI4GOU: "choukei4gou",
  ENV_PERSONAL: "env_personal",
});

export class PrintJobOptions extends AS3Object {
  printAsBitmap: boolean;

  static {
    register(PrintJobOptions, "zovir.printing::PrintJobOptions");
  }

  constructor(printAsBitmap = false) {
    super();
    this.printAsBitmap = Boolean(printAsBitmap);
  }
}

export class PrintUIOptions extends AS3Object {
  minPage: uint = 0;
  maxPage: uint = 0;
  disablePageRange = false;

  static {
    register(PrintUIOptions, "zovir.printing::PrintUIOptions");
  }
}

interface ClassicRectangle {
  readonly xMin: number;
  readonly yMin: number;
  readonly xMax: number;
  readonly yMax: number;
}

/** All that a job does goes through `_invoke`, where a print service would answer. */
export class PrintJob extends EventDispatcher {
  static readonly kGetPaperHeight: uint = 1;
  static readonly kGetPaperWidth: uint = 3;
  static readonly kGetPageHeight: uint = 5;
  static readonly kGetPageWidth: uint = 7;
  static readonly kGetOrientation: uint = 9;
  static readonly kStart: uint = 100;
  static readonly kAddPage: uint = 101;
  static readonly kSend: uint = 102;

  static {
    register(PrintJob, "zovir.printing::PrintJob");
  }

  static get isSupported(): boolean {
    return PrintJob._checkSupported();
  }

  static _checkSupported(): boolean {
    return false;
  }

  get paperHeight(): unknown {
    return this._invoke(PrintJob.kGetPaperHeight);
  }

  get paperWidth(): unknown {
    return this._invoke(PrintJob.kGetPaperWidth);
  }

  get pageHeight(): unknown {
    return this._invoke(PrintJob.kGetPageHeight);
  }

  get pageWidth(): unknown {
    return this._invoke(PrintJob.kGetPageWidth);
  }

  get orientation(): unknown {
    return this._invoke(PrintJob.kGetOrientation);
  }

  start(): boolean {
    return Number(this._invoke(PrintJob.kStart)) === 1;
  }

  send(): void {
    this._invoke(PrintJob.kSend);
  }

  addPage(
    sprite: Sprite | null,
    printArea: Rectangle | null = null,
    options: PrintJobOptions | null = null,
    frame: int = 0,
  ): void {
    const page = strict(sprite, Sprite);
    const area = this.toClassicRectangle(printArea);
    const given = strict(options, PrintJobOptions);
    const record = given && { printAsBitmap: given.printAsBitmap };
    const number = int(frame) > 0 ? int(frame) : -1;
    const result = this._invoke(PrintJob.kAddPage, page, area, record, number);
    if (result === undefined || result === null || Number(result) !== 0) return;
    Error.throwError(Error, 2057);
  }

  toClassicRectangle(area: Rectangle | null): ClassicRectangle | null {
    const given = strict(area, Rectangle);
    if (given === null) return null;
    return { xMin: given.left, yMin: given.top, xMax: given.right, yMax: given.bottom };
  }

  invoke(code: uint, ...values: readonly unknown[]): unknown {
    return this._invoke(code, ...values);
  }

  _invoke(_code: uint, ..._values: readonly unknown[]): unknown {
    return undefined;
  }
}
