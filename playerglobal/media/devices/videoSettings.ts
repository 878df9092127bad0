/*
 * Describes settings for a video stream that accept calls without acting on them: the base class
 * keeps its start values and its setters drop what they are given. The subclass names a codec and
 * does hold state, a profile and a level, which change together through one checked call. The
 * accepted texts are drawn from the constant objects when the module loads, so one that is added
 * there passes the check as well.
 */
import { AS3Object } from "../../kernel/AS3Object";
import { abstractConstants } from "../../kernel/constants";
import { Error } from "../../kernel/errors/Error";
import { ArgumentError } from "../../kernel/errors/topLevel";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { as } from "../../kernel/typeTests";
import { VideoCodec } from "./codecs";

export class VideoStreamSettings extends AS3Object {
  readonly bandwidth: int = 0;
  readonly codec: string | null = null;
  readonly fps: number = 0;
  readonly height: int = 0;
  readonly keyFrameInterval: int = 0;
  readonly quality: int = 0;
  readonly width: int = 0;

  static {
    register(VideoStreamSettings, "zovir.media::VideoStreamSettings");
  }

  setKeyFrameInterval(_keyFrameInterval: int): void {}
  setMode(_width: int, _height: int, _fps: number): void {}
  setQuality(_bandwidth: int, _quality: int): void {}
}

export const H264Profile = abstractConstants("zovir.media::H264Profile", {
  BASELINE: "baseline",
  MAIN: "main",
});

export const H264Level = abstractConstants("zovir.media::H264Level", {
  LEVEL_1: "1",
  LEVEL_1B: "1b",
  LEVEL_1_1: "1.1",
  LEVEL_1_2: "1.2",
  LEVEL_1_3: "1.3",
  LEVEL_2: "2",
  LEVEL_2_1: "2.1",
  LEVEL_2_2: "2.2",
  LEVEL_3: "3",
  LEVEL_3_1: "3.1",
  LEVEL_3_2: "3.2",
  LEVEL_4: "4",
  LEVEL_4_1: "4.1",
  LEVEL_4_2: "4.2",
  LEVEL_5: "5",
  LEVEL_5_1: "5.1",
});

const PROFILES: readonly string[] = Object.values(H264Profile);
const LEVELS: readonly string[] = Object.values(H264Level);

export class H264VideoStreamSettings extends VideoStreamSettings {
  /**
   * Replaces the null of the base class: a subclass's fields are set once the base constructor has
   * returned.
   */
  override readonly codec = VideoCodec.H264AVC;
  private _profile: string = H264Profile.BASELINE;
  private _level: string = H264Level.LEVEL_2_1;

  static {
    register(H264VideoStreamSettings, "zovir.media::H264VideoStreamSettings");
  }

  get profile(): string {
    return this._profile;
  }

  get level(): string {
    return this._level;
  }

  /**
   * Both checks come before both assignments, so a bad level leaves the old profile in place too.
   * The texts are stored as given: "MAIN" passes, and `profile` then answers "MAIN", not "main".
   */
  setProfileLevel(profile: string, level: string): void {
    requireOneOf(PROFILES, profile, "profile");
    requireOneOf(LEVELS, level, "level");
    this._profile = profile;
    this._level = level;
  }
}

/** In any case of letters. */
function requireOneOf(accepted: readonly string[], value: string, name: string): void {
  // Where `as` answers null, the fallback text takes part in the lookup, so `toLowerCase` is not
  // called on null.
  if (!accepted.includes(as(value, String)?.toLowerCase() ?? "")) {
    Error.throwError(ArgumentError, 2008, name);
  }
}
