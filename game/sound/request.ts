/** A sound that is asked for: "bird_loop offset=0.5 vol=0.7". */
export interface SoundRequest {
  readonly name: string;
  readonly options: Readonly<Record<SoundOption, number>>;
}

const DEFAULTS = {
  /** Times the file's loudness. */
  vol: 1,
  /** Where in the sound it starts, in seconds. */
  offset: 0,
  /** When it starts, in seconds from now. */
  delay: 0,
  /** From -1, left, to 1, right. */
  pan: 0,
};
type SoundOption = keyof typeof DEFAULTS;

/** What is unknown or no number counts as left out. */
export function parseRequest(text: string): SoundRequest {
  const [name, ...settings] = text.split(" ");
  const options = { ...DEFAULTS };
  for (const setting of settings) {
    const [key, value] = setting.split("=");
    const number = value ? Number(value) : Number.NaN;
    if (Object.hasOwn(DEFAULTS, key) && Number.isFinite(number)) {
      options[key as SoundOption] = number;
    }
  }
  return { name, options };
}
