import { EventDispatcher } from "../../events/EventDispatcher";
import { abstractConstants } from "../../kernel/constants";
import { register } from "../../kernel/register";
import { answer } from "../../language/rare/stubs";

/* Ways of input that the browser keeps to itself. */

export const IMEConversionMode = abstractConstants("zovir.system::IMEConversionMode", {
  ALPHANUMERIC_FULL: "ALPHANUMERIC_FULL",
  ALPHANUMERIC_HALF: "ALPHANUMERIC_HALF",
  CHINESE: "CHINESE",
  JAPANESE_HIRAGANA: "JAPANESE_HIRAGANA",
  JAPANESE_KATAKANA_FULL: "JAPANESE_KATAKANA_FULL",
  JAPANESE_KATAKANA_HALF: "JAPANESE_KATAKANA_HALF",
  KOREAN: "KOREAN",
  UNKNOWN: "UNKNOWN",
});

export class IME extends EventDispatcher {
  /** Components set both and put them back; neither changes anything. */
  static conversionMode: string | null = null;
  static enabled = false;

  static {
    register(IME, "zovir.system::IME");
    answer(IME, {
      reads: { isSupported: false },
      returns: {
        compositionAbandoned: undefined,
        compositionSelectionChanged: undefined,
        doConversion: undefined,
        setCompositionString: undefined,
      },
    });
  }
}

export const TouchscreenType = abstractConstants("zovir.system::TouchscreenType", {
  FINGER: "finger",
  STYLUS: "stylus",
  NONE: "none",
});

export const Accelerometer = sensor("zovir.sensors::Accelerometer");
export const DeviceRotation = sensor("zovir.sensors::DeviceRotation");
export const Geolocation = sensor("zovir.sensors::Geolocation");

function sensor(name: string): typeof EventDispatcher {
  class Sensor extends EventDispatcher {}
  register(Sensor, name);
  answer(Sensor, { reads: { isSupported: false } });
  answer(Sensor.prototype, {
    reads: { muted: false },
    returns: { setRequestedUpdateInterval: undefined },
  });
  return Sensor;
}
