/*
 * Lets programs written against a camera load and run where none is offered. The support flag is
 * false and both the name list and the lookup answer null, so a program can find out before it
 * uses an instance. The setters drop their arguments, and the methods that copy a picture only
 * pass theirs through type checks and leave the destination unwritten.
 */
import { Rectangle } from "../../display/geometry/Rectangle";
import { instanceOf } from "../../events/conversions";
import { EventDispatcher } from "../../events/EventDispatcher";
import { abstractConstants } from "../../kernel/constants";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { ByteArray } from "../../language/ByteArray";
import { Vector$uint } from "../../language/vector/typedVectors";
import type { BitmapData } from "../../render/bitmap/BitmapData";

export const CameraPosition = abstractConstants("zovir.media::CameraPosition", {
  FRONT: "front",
  BACK: "back",
  UNKNOWN: "unknown",
});

/**
 * Finds the class by its registered name. The import of BitmapData is for types only, so this
 * module does not load the bitmap code at run time.
 */
const bitmap = instanceOf<BitmapData>("zovir.display::BitmapData");

/**
 * Programs get none: the player asks nobody for a camera.
 *
 * [Event(name="videoFrame", type="zovir.events.Event")]
 * [Event(name="status", type="zovir.events.StatusEvent")]
 * [Event(name="permissionStatus", type="zovir.events.PermissionEvent")]
 * [Event(name="activity", type="zovir.events.ActivityEvent")]
 */
export class Camera extends EventDispatcher {
  /**
   * The wider type is deliberate: without it the compiler would infer the literal `false` and
   * treat callers' supported branches as unreachable.
   */
  static readonly isSupported: boolean = false;
  static readonly names: readonly string[] | null = null;
  readonly activityLevel: number = 0;
  readonly bandwidth: int = 0;
  readonly currentFPS: number = 0;
  readonly fps: number = 0;
  readonly height: int = 0;
  readonly index: int = 0;
  readonly keyFrameInterval: int = 0;
  readonly loopback: boolean = false;
  readonly motionLevel: int = 0;
  readonly motionTimeout: int = 0;
  readonly muted: boolean = false;
  readonly name: string | null = null;
  readonly position: string | null = null;
  readonly quality: int = 0;
  readonly width: int = 0;

  static {
    register(Camera, "zovir.media::Camera");
  }

  /**
   * The name is ignored, so callers must expect null even when they ask for a particular camera.
   */
  static getCamera(_name: string | null = null): Camera | null {
    return null;
  }

  setCursor(_value: boolean): void {}
  setKeyFrameInterval(_keyFrameInterval: int): void {}
  setLoopback(_compress = false): void {}
  setMode(_width: int, _height: int, _fps: number, _favorArea = true): void {}
  setMotionLevel(_motionLevel: int, _timeout: int = 2000): void {}
  setQuality(_bandwidth: int, _quality: int): void {}

  drawToBitmapData(destination: BitmapData | null): void {
    bitmap(destination);
  }

  copyToByteArray(area: Rectangle | null, destination: ByteArray | null): void {
    strict(area, Rectangle);
    strict(destination, ByteArray);
  }

  copyToVector(area: Rectangle | null, destination: Vector$uint | null): void {
    strict(area, Rectangle);
    strict(destination, Vector$uint);
  }
}
