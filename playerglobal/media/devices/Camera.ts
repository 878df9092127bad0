import { Rectangle } from "../../display/geometry/Rectangle";
import { instanceOf } from "../../events/conversions";
import { EventDispatcher } from "../../events/EventDispatcher";
import { abstractConstants } from "../../kernel/constants";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { ByteArray } from "../../language/ByteArray";
import { answer } from "../../language/rare/stubs";
import { Vector$uint } from "../../language/vector/typedVectors";
import type { BitmapData } from "../../render/bitmap/BitmapData";

export const CameraPosition = abstractConstants("zovir.media::CameraPosition", {
  FRONT: "front",
  BACK: "back",
  UNKNOWN: "unknown",
});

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
  static {
    register(Camera, "zovir.media::Camera");
    answer(Camera, { reads: { names: null, isSupported: false }, returns: { getCamera: null } });
    answer(Camera.prototype, {
      reads: {
        activityLevel: 0,
        bandwidth: 0,
        currentFPS: 0,
        fps: 0,
        height: 0,
        index: 0,
        keyFrameInterval: 0,
        loopback: false,
        motionLevel: 0,
        motionTimeout: 0,
        muted: false,
        name: null,
        position: null,
        quality: 0,
        width: 0,
      },
      returns: {
        setCursor: undefined,
        setKeyFrameInterval: undefined,
        setLoopback: undefined,
        setMode: undefined,
        setMotionLevel: undefined,
        setQuality: undefined,
      },
    });
  }

  drawToBitmapData(destination: BitmapData | null): void {
    bitmap(destination);
  }

  copyToByteArray(area: Rectangle | null, destination: ByteArray | null): void {
    strict(area, Rectangle);
    strict(destination, ByteArray);
  }

  copyToVector(area: Rectangle | null, destination: InstanceType<typeof Vector$uint> | null): void {
    strict(area, Rectangle);
    strict(destination, Vector$uint);
  }
}
