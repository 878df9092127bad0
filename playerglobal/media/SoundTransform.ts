/*
 * Holds a volume and a pan that SoundChannel and SoundMixer copy into a transform of their own and
 * then pass to their audio nodes. Changing a property here applies nothing by itself; the owner
 * must have its transform set again. Values become numbers but are not limited, so a volume of 3
 * reads back as 3 and is cut to 1 only in WebAudioNodes.
 */
import { AS3Object } from "../kernel/AS3Object";
import { register } from "../kernel/register";

/** Volume and pan of a channel or of the mixer. The four mixing factors are kept, not heard. */
export class SoundTransform extends AS3Object {
  private _volume: number;
  private _pan: number;
  private _leftToLeft = 1;
  private _leftToRight = 0;
  private _rightToRight = 1;
  private _rightToLeft = 0;

  static {
    register(SoundTransform, "zovir.media::SoundTransform", { plain: true });
  }

  constructor(volume = 1, pan = 0) {
    super();
    this._volume = Number(volume);
    this._pan = Number(pan);
  }

  get volume(): number {
    return this._volume;
  }
  set volume(value: number) {
    this._volume = Number(value);
  }

  get pan(): number {
    return this._pan;
  }
  set pan(value: number) {
    this._pan = Number(value);
  }

  get leftToLeft(): number {
    return this._leftToLeft;
  }
  set leftToLeft(value: number) {
    this._leftToLeft = Number(value);
  }

  get leftToRight(): number {
    return this._leftToRight;
  }
  set leftToRight(value: number) {
    this._leftToRight = Number(value);
  }

  get rightToRight(): number {
    return this._rightToRight;
  }
  set rightToRight(value: number) {
    this._rightToRight = Number(value);
  }

  get rightToLeft(): number {
    return this._rightToLeft;
  }
  set rightToLeft(value: number) {
    this._rightToLeft = Number(value);
  }

  __identity(): this {
    return this.__setTo(1, 0);
  }

  __setTo(volume: number, pan: number): this {
    this._volume = volume;
    this._pan = pan;
    return this;
  }

  /**
   * Takes volume and pan only; the four mixing factors of this object stay as they were.
   */
  __copyFrom(other: SoundTransform): this {
    return this.__setTo(other._volume, other._pan);
  }

  /**
   * The copy starts with the default mixing factors, 1 for the straight and 0 for the crossed
   * ones.
   */
  __clone(): SoundTransform {
    return new SoundTransform(this._volume, this._pan);
  }
}
