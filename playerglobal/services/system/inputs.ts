/*
 * Lets programs ask for text composition and motion sensors and learn that neither is supported.
 * The methods have empty bodies, so calling them without asking first has no effect. Sensor holds
 * what the three exported sensors share, and they add just their registered names.
 */
import { EventDispatcher } from "../../events/EventDispatcher";
import { abstractConstants } from "../../kernel/constants";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";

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
  static readonly isSupported: boolean = false;
  /** Components set both and put them back; neither changes anything. */
  static conversionMode: string | null = null;
  static enabled = false;

  static {
    register(IME, "zovir.system::IME");
  }

  static compositionAbandoned(): void {}
  static compositionSelectionChanged(_start: int, _end: int): void {}
  static doConversion(): void {}
  static setCompositionString(_composition: string): void {}
}

export const TouchscreenType = abstractConstants("zovir.system::TouchscreenType", {
  FINGER: "finger",
  STYLUS: "stylus",
  NONE: "none",
});

/**
 * Static members are inherited along with the class, so Accelerometer.isSupported reads false
 * without a declaration of its own. Listeners can be added, but nothing here dispatches an event
 * to them.
 */
class Sensor extends EventDispatcher {
  static readonly isSupported: boolean = false;
  readonly muted: boolean = false;

  /**
   * Runs while the class is being defined, so Sensor is registered before its subclasses are.
   */
  static {
    register(Sensor, "zovir.__native.sensors::Sensor");
  }

  /**
   * Any interval is accepted, even a negative one or NaN, because the value is dropped.
   */
  setRequestedUpdateInterval(_interval: number): void {}
}

export class Accelerometer extends Sensor {
  static {
    register(Accelerometer, "zovir.sensors::Accelerometer");
  }
}

export class DeviceRotation extends Sensor {
  static {
    register(DeviceRotation, "zovir.sensors::DeviceRotation");
  }
}

export class Geolocation extends Sensor {
  static {
    register(Geolocation, "zovir.sensors::Geolocation");
  }
}
