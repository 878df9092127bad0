import { Sound } from "./Sound";
import { SoundMixer } from "./SoundMixer";
import { SoundTransform } from "./SoundTransform";

/* Help for tests that listen: what reaches the loudspeakers is written down. */

const RECORDER = `registerProcessor("recorder", class extends AudioWorkletProcessor {
  process([[left, right = left]]) {
    if (left) this.port.postMessage([left.slice(), right.slice()]);
    return true;
  }
});`;

let tap: GainNode;
class TappedContext extends AudioContext {
  override get destination(): AudioDestinationNode {
    tap ??= this.createGain();
    return tap as unknown as AudioDestinationNode;
  }
}

const blocks: [Float32Array, Float32Array][] = [];

/** To be called before anything else asks for sound. */
export async function tapSpeakers(): Promise<void> {
  // With the device open already, the tapped context runs at once.
  const speakers = new AudioContext();
  globalThis.AudioContext = TappedContext;
  SoundMixer.soundTransform = new SoundTransform(1);
  const ctx = Sound.__getCtx()!;
  await speakers.close();
  await ctx.audioWorklet.addModule(
    URL.createObjectURL(new Blob([RECORDER], { type: "text/javascript" })),
  );
  const recorder = new AudioWorkletNode(ctx, "recorder");
  recorder.port.onmessage = ({ data }) => blocks.push(data);
  tap
    .connect(recorder)
    .connect(
      Object.getOwnPropertyDescriptor(BaseAudioContext.prototype, "destination")!.get!.call(ctx),
    );
}

export const wait = (milliseconds: number): Promise<void> =>
  new Promise((resolve) => setTimeout(resolve, milliseconds));

export interface Recording {
  readonly left: readonly number[];
  readonly right: readonly number[];
}

export async function record(milliseconds: number): Promise<Recording> {
  blocks.length = 0;
  await wait(milliseconds);
  const [left, right] = [0, 1].map((side) => blocks.flatMap((block) => [...block[side]]));
  return { left, right };
}

/** The amplitude of a tone. */
export const level = (samples: readonly number[]): number =>
  Math.sqrt((2 * samples.reduce((sum, value) => sum + value * value, 0)) / samples.length);
