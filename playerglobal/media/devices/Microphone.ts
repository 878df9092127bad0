/*
 * Offers the microphone interface with no device behind it, next to an options object that does
 * keep state. Both lookups answer null whatever the index, and the methods of the microphone drop
 * their arguments, while its writable fields simply hold what is assigned. The options check mode
 * and echo path against fixed lists and ignore other values without an error.
 */
import { EventDispatcher } from "../../events/EventDispatcher";
import { AS3Object } from "../../kernel/AS3Object";
import { abstractConstants } from "../../kernel/constants";
import { int } from "../../kernel/numbers";
import { register, registerFunctions } from "../../kernel/register";
import type { SoundTransform } from "../SoundTransform";

export const MicrophoneEnhancedMode = abstractConstants("zovir.media::MicrophoneEnhancedMode", {
  FULL_DUPLEX: "fullDuplex",
  HALF_DUPLEX: "halfDuplex",
  HEADSET: "headset",
  SPEAKER_MUTE: "speakerMute",
  OFF: "off",
});

/**
 * Holds the values, such as "headset", not the key names. Being derived from the constants, it
 * lets the mode setter accept a newly added one.
 */
const MODES: readonly string[] = Object.values(MicrophoneEnhancedMode);
/** Milliseconds of sound in which an echo is looked for. */
const ECHO_PATHS = [128, 256];

export class MicrophoneEnhancedOptions extends AS3Object {
  isVoiceDetected = -1;
  nonLinearProcessing = true;
  private _mode: string = MicrophoneEnhancedMode.FULL_DUPLEX;
  private _echoPath = ECHO_PATHS[0];

  static {
    register(MicrophoneEnhancedOptions, "zovir.media::MicrophoneEnhancedOptions");
  }

  get autoGain(): boolean {
    return false;
  }
  /**
   * Kept although it does nothing: in a module, assigning to a property that has only a getter
   * throws a TypeError.
   */
  set autoGain(_value: boolean) {}

  get mode(): string {
    return this._mode;
  }
  set mode(value: string) {
    if (MODES.includes(value)) this._mode = value;
  }

  get echoPath(): int {
    return this._echoPath;
  }
  /**
   * The same conversion is applied for the test and for storing, so what is kept is a listed
   * value. Setting 256 replaces the initial 128; setting 200 afterwards leaves 256.
   */
  set echoPath(value: int) {
    if (ECHO_PATHS.includes(int(value))) this._echoPath = int(value);
  }
}

/** Programs get none: the player asks nobody for a microphone. */
export class Microphone extends EventDispatcher {
  static readonly isSupported: boolean = false;
  static readonly names: readonly string[] | null = null;
  readonly activityLevel: number = 0;
  readonly index: int = 0;
  readonly muted: boolean = false;
  readonly name: string | null = null;
  readonly silenceLevel: number = 0;
  readonly silenceTimeout: int = 0;
  readonly useEchoSuppression: boolean = false;
  codec: string | null = null;
  enableVAD = false;
  encodeQuality: int = 0;
  enhancedOptions: MicrophoneEnhancedOptions | null = null;
  framesPerPacket: int = 0;
  /**
   * NaN equals nothing, itself included, so a test for this initial value needs `Number.isNaN`.
   */
  gain = Number.NaN;
  noiseSuppressionLevel: int = 0;
  rate: int = 0;
  soundTransform: SoundTransform | null = null;

  static {
    register(Microphone, "zovir.media::Microphone");
  }

  static getMicrophone(_index: int = -1): Microphone | null {
    return null;
  }
  static getEnhancedMicrophone(_index: int = -1): Microphone | null {
    return null;
  }

  setLoopBack(_state = true): void {}
  setSilenceLevel(_silenceLevel: number, _timeout: int = -1): void {}
  setUseEchoSuppression(_useEchoSuppression: boolean): void {}
}

/** New devices are the browser's to find. */
export function scanHardware(): void {}

registerFunctions("zovir.media", { scanHardware });
