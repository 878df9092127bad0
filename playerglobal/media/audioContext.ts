import { logError } from "../kernel/log";
import { audioHook } from "../services/audioHook";
import { Capabilities } from "../services/Capabilities";
import { SoundMixer } from "./SoundMixer";

/** How forgiving decoding and playing are. */
export const DecoderLevel = {
  NO_AUDIO: 0,
  /** What cannot be decoded counts as loaded, and stays silent. */
  FORGIVING: 1,
  STRICT: 2,
  STRICT_CHROMIUM: 3,
} as const;

const DEFAULT_SAMPLE_RATE = 44100;

let context: AudioContext | null = null;
let isGivenUp = false;
let isHeld = false;
let decoderLevel: number = DecoderLevel.NO_AUDIO;

/** The one context of the run, made on first need; null when there is no audio. */
export function getContext(): AudioContext | null {
  if (context !== null || isGivenUp) return context;
  const made = makeContext();
  if (made === null || !SoundMixer.__connect(made)) {
    isGivenUp = true;
    return null;
  }
  context = made;
  decoderLevel = levelOfBrowser();
  followState();
  made.addEventListener("statechange", followState);
  return made;
}

/** Makes the context if there is none yet. */
export function getDecoderLevel(): number {
  getContext();
  return decoderLevel;
}

export function getSampleRate(): number {
  return getContext()?.sampleRate || DEFAULT_SAMPLE_RATE;
}

/** Web views hold a context back until the first gesture of the player. */
export function isSuspended(): boolean {
  return context !== null && typeof context.state === "string" && context.state !== "running";
}

/** Held, all sounds stand still, and go on from there. */
export function holdSound(hold: boolean): void {
  if (hold === isHeld) return;
  isHeld = hold;
  if (hold) context?.suspend?.().catch(() => {});
  else resume();
}

function makeContext(): AudioContext | null {
  const { AudioContext: Standard, webkitAudioContext: Prefixed } = globalThis as {
    AudioContext?: typeof AudioContext;
    webkitAudioContext?: typeof AudioContext;
  };
  const Context = Standard ?? Prefixed;
  try {
    return Context ? new Context() : null;
  } catch {
    return null;
  }
}

function levelOfBrowser(): number {
  const { iOS, macOS, browser } = Capabilities.CONSTS;
  if (iOS || macOS) {
    logError("Not all sounds can be played on this device.");
    return DecoderLevel.FORGIVING;
  }
  const isChromium = browser === "Chrome" || browser === "Opera";
  return isChromium ? DecoderLevel.STRICT_CHROMIUM : DecoderLevel.STRICT;
}

function followState(): void {
  const listen = isSuspended() ? "addEventListener" : "removeEventListener";
  // While capturing, since the page below may keep the event to itself.
  for (const type of gestures()) window[listen](type, resume, true);
  if (!isSuspended())
    for (const channel of [...SoundMixer.__channels]) channel.__onContextRunning();
}

/** The start of a touch does not count as a gesture everywhere, its end does. */
function gestures(): readonly string[] {
  const everywhere = ["click", "keydown"];
  return Capabilities.CONSTS.mobile ? [...everywhere, "touchstart", "touchend"] : everywhere;
}

function resume(): void {
  if (isHeld) return;
  context?.resume?.().catch(() => {
    // Not a gesture in the web view's eyes; the next one will do.
  });
}

audioHook.hasAudio = () => getContext() !== null;
