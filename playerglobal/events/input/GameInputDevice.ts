/*
 * Stands in as a controller that reports nothing. Getters give 0, false or null, setters drop what
 * they are given, and no state is kept between calls.
 */
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { ByteArray } from "../../language/ByteArray";
import { Vector$any } from "../../language/vector/Vector";

/** A controller without controls. */
export class GameInputDevice {
  static readonly MAX_BUFFER_SIZE = 32000;

  static {
    register(GameInputDevice, "zovir.ui::GameInputDevice");
  }

  get numControls(): int {
    return 0;
  }

  get sampleInterval(): int {
    return 0;
  }
  /**
   * The empty setter matters: with a getter alone, an assignment would throw a TypeError in strict
   * mode.
   */
  set sampleInterval(_value: int) {}

  get enabled(): boolean {
    return false;
  }
  set enabled(_value: boolean) {}

  get id(): string | null {
    return null;
  }

  get name(): string | null {
    return null;
  }

  getControlAt(_index: int): object | null {
    return null;
  }

  startCachingSamples(_numSamples: int, controls: Vector$any<string>): void {
    // The argument's type is still checked, though no sample is ever cached.
    strict(controls, Vector$any);
  }

  stopCachingSamples(): void {}

  getCachedSamples(data: ByteArray, _append = false): int {
    strict(data, ByteArray);
    // No samples were written, whatever _append says.
    return 0;
  }
}
