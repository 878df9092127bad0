import { ErrorEvent } from "../../events/ErrorEvent";
import { EventDispatcher } from "../../events/EventDispatcher";
import { Timer } from "../../events/Timer";
import { AS3Object } from "../../kernel/AS3Object";
import { abstractConstants } from "../../kernel/constants";
import { Error } from "../../kernel/errors/Error";
import { ArgumentError } from "../../kernel/errors/topLevel";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { answer } from "../../language/rare/stubs";

export const MediaType = abstractConstants("zovir.media::MediaType", {
  IMAGE: "image",
  VIDEO: "video",
});

/** In milliseconds. */
const ANSWER_TIME = 20;

/** Would let the player take a picture or a film with the device's own program. */
export class CameraUI extends EventDispatcher {
  static readonly isSupported?: boolean;
  static readonly permissionStatus?: string;
  static readonly kInvalidParamError: int = 2004;
  static readonly kFeatureNotAvailableError: int = 2014;

  private _errorTimer: Timer | null = null;

  static {
    register(CameraUI, "zovir.media::CameraUI");
  }

  /** An event tells that there is no such program. */
  launch(requestedMediaType: string): void {
    const types: readonly string[] = [MediaType.IMAGE, MediaType.VIDEO];
    if (!types.includes(requestedMediaType)) {
      Error.throwError(ArgumentError, CameraUI.kInvalidParamError);
    }
    this._errorTimer ??= this._createTimer();
    this._errorTimer.reset();
    this._errorTimer.start();
  }

  requestPermission(): void {}

  private _createTimer(): Timer {
    const timer = new Timer(ANSWER_TIME, 1);
    timer.addEventListener("timer", () => {
      const { kFeatureNotAvailableError: id } = CameraUI;
      this.dispatchEvent(new ErrorEvent(ErrorEvent.ERROR, false, false, "unavailable", id));
    });
    return timer;
  }
}

export class CameraRoll extends EventDispatcher {
  static readonly supportsAddBitmapData?: boolean;
  static readonly supportsBrowseForImage?: boolean;
  static readonly permissionStatus?: string;

  static {
    register(CameraRoll, "zovir.media::CameraRoll");
  }

  addBitmapData(_bitmapData: object): void {}
  browseForImage(_options: CameraRollBrowseOptions | null = null): void {}
  requestPermission(): void {}
}

export class CameraRollBrowseOptions extends AS3Object {
  declare width?: number;
  declare height?: number;
  declare origin?: object;

  static {
    register(CameraRollBrowseOptions, "zovir.media::CameraRollBrowseOptions");
    answer(CameraRollBrowseOptions.prototype, { drops: "width height origin" });
  }
}
