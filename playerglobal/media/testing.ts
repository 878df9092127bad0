import { Sound } from "./Sound";
import { SoundMixer } from "./SoundMixer";
import { SoundTransform } from "./SoundTransform";

/* Help for tests that listen: what reaches the loudspeakers is written down. */

const RECORDER = `registerProcessor("recorder", class extends AudioWorkletProcessor {
  process([[left, right = left]]) {
    if (left) this.port.postMessage({ frame: currentFrame, sides: [left.slice(), right.slice()] });
    return true;
  }
});`;

interface Block {
  /** On the clock of the context. */
  readonly frame: number;
  readonly sides: readonly [Float32Array, Float32Array];
}

let tap: GainNode;
class TappedContext extends AudioContext {
  override get destination(): AudioDestinationNode {
    tap ??= this.createGain();
    return tap as unknown as AudioDestinationNode;
  }
}

const blocks: Block[] = [];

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

/** Tests may replace the page's clock; the loudspeakers have their own. */
const timer = setTimeout.bind(globalThis);
export const wait = (milliseconds: number): Promise<void> =>
  new Promise((resolve) => timer(resolve, milliseconds));

export interface Recording {
  readonly left: readonly number[];
  readonly right: readonly number[];
}

/** What is played from now on, by the clock of the context: a busy machine changes nothing in it. */
export async function record(milliseconds: number): Promise<Recording> {
  const ctx = Sound.__getCtx()!;
  const start = Math.round(ctx.currentTime * ctx.sampleRate);
  const end = start + Math.round((milliseconds / 1000) * ctx.sampleRate);
  blocks.length = 0;
  while (!blocks.some(({ frame }) => frame >= end)) await wait(10);
  const inTime = blocks.filter(({ frame }) => frame >= start && frame < end);
  const [left, right] = [0, 1].map((side) => inTime.flatMap(({ sides }) => [...sides[side]]));
  return { left, right };
}

/** The amplitude of a tone. */
export const level = (samples: readonly number[]): number =>
  Math.sqrt((2 * samples.reduce((sum, value) => sum + value * value, 0)) / samples.length);
