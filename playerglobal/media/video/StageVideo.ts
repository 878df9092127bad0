/*
 * Gives programs a stage video object that accepts settings and keeps none of them. The attach
 * methods and the setters for objects run their argument through `strict` and drop it, while the
 * getters answer fixed values: null for objects and 0 for numbers. No call leaves state behind for
 * another, so their order does not matter. Two holders of string constants, for availability and
 * its reasons, stand beside the class.
 */
import { Point } from "../../display/geometry/Point";
import { Rectangle } from "../../display/geometry/Rectangle";
import { EventDispatcher } from "../../events/EventDispatcher";
import { abstractConstants } from "../../kernel/constants";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import type { Vector$String } from "../../language/vector/typedVectors";
import { Camera } from "../devices/Camera";
import { AVStream } from "../streaming/streams";
import { NetStream } from "./NetStream";

/**
 * A plane for videos behind the stage, which shows nothing here: `Video` does.
 *
 * [Event(name="renderState", type="zovir.events.StageVideoEvent")]
 */
export class StageVideo extends EventDispatcher {
  static {
    register(StageVideo, "zovir.media::StageVideo");
  }

  attachNetStream(stream: NetStream | null): void {
    // The result is not stored, unlike in `Video.attachNetStream`; the call is here for its check
    // alone.
    strict(stream, NetStream);
  }
  attachCamera(source: Camera | null): void {
    strict(source, Camera);
  }

  get viewPort(): Rectangle | null {
    return null;
  }
  /**
   * A rectangle set here does not come back: the getter still answers null afterwards.
   */
  set viewPort(value: Rectangle | null) {
    strict(value, Rectangle);
  }

  get pan(): Point | null {
    return null;
  }
  set pan(value: Point | null) {
    strict(value, Point);
  }

  get zoom(): Point | null {
    return null;
  }
  set zoom(value: Point | null) {
    strict(value, Point);
  }

  get depth(): int {
    return 0;
  }
  /**
   * Setting 3 still reads back as 0.
   */
  set depth(_value: int) {}

  get videoWidth(): int {
    return 0;
  }
  get videoHeight(): int {
    return 0;
  }

  get colorSpaces(): Vector$String | null {
    return null;
  }

  attachAVStream(stream: AVStream | null): void {
    strict(stream, AVStream);
  }
}

export const StageVideoAvailability = abstractConstants("zovir.media::StageVideoAvailability", {
  AVAILABLE: "available",
  UNAVAILABLE: "unavailable",
});

export const StageVideoAvailabilityReason = abstractConstants(
  "zovir.media::StageVideoAvailabilityReason",
  {
    NO_ERROR: "noError",
    WMODE_INCOMPATIBLE: "wModeIncompatible",
    USER_DISABLED: "userDisabled",
    DRIVER_TOO_OLD: "driverTooOld",
    UNAVAILABLE: "unavailable",
  },
);
