/*
 * Carries two settings for loading a sound, a buffer time defaulting to 1000 and a policy flag,
 * converted to primitives on construction.
 */
import { AS3Object } from "../kernel/AS3Object";
import { register } from "../kernel/register";

export class SoundLoaderContext extends AS3Object {
  bufferTime: number;
  checkPolicyFile: boolean;

  static {
    register(SoundLoaderContext, "zovir.media::SoundLoaderContext");
  }

  constructor(bufferTime = 1000, checkPolicyFile = false) {
    super();
    this.bufferTime = Number(bufferTime);
    this.checkPolicyFile = Boolean(checkPolicyFile);
  }
}
