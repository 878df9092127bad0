import { Point } from "../../display/geometry/Point";
import { Rectangle } from "../../display/geometry/Rectangle";
import { instanceOf } from "../../events/conversions";
import { EventDispatcher } from "../../events/EventDispatcher";
import { AS3Object } from "../../kernel/AS3Object";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import type { Vector$String } from "../../language/vector/typedVectors";
import { NetStream } from "./NetStream";

const camera = instanceOf<object>("zovir.media::Camera");
const mediaStream = instanceOf<object>("zovir.media::AVStream");

/** A plane for videos behind the stage, which shows nothing here: `Video` does. */
export class StageVideo extends EventDispatcher {
  static {
    register(StageVideo, "zovir.media::StageVideo");
  }

  attachNetStream(stream: NetStream | null): void {
    strict(stream, NetStream);
  }
  attachCamera(source: object | null): void {
    camera(source);
  }

  get viewPort(): Rectangle | null {
    return null;
  }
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

  attachAVStream(stream: object | null): void {
    mediaStream(stream);
  }
}

export class StageVideoAvailability extends AS3Object {
  static readonly AVAILABLE = "available";
  static readonly UNAVAILABLE = "unavailable";

  static {
    register(StageVideoAvailability, "zovir.media::StageVideoAvailability");
  }
}

export class StageVideoAvailabilityReason extends AS3Object {
  static readonly NO_ERROR = "noError";
  static readonly WMODE_INCOMPATIBLE = "wModeIncompatible";
  static readonly USER_DISABLED = "userDisabled";
  static readonly DRIVER_TOO_OLD = "driverTooOld";
  static readonly UNAVAILABLE = "unavailable";

  static {
    register(StageVideoAvailabilityReason, "zovir.media::StageVideoAvailabilityReason");
  }
}
