/** How texts are read and written as XML; `XML` shows these as its statics. */
export const settings = {
  /** Comments are left out of what is read. */
  ignoreComments: true,
  ignoreProcessingInstructions: true,
  /** Text that is read is trimmed, and dropped when nothing remains. */
  ignoreWhitespace: true,
  /** Every child has a line of its own. */
  prettyPrinting: true,
  /** Blanks that a child is indented by. */
  prettyIndent: 2,
};

export type Settings = typeof settings;

export const defaultSettings: Readonly<Settings> = { ...settings };

/** Takes over what a record holds; what is missing in it stays as it was. */
export function changeSettings(record: Partial<Record<keyof Settings, unknown>> | null): void {
  const given = record ?? {};
  const { prettyIndent } = given;
  if (prettyIndent !== undefined && prettyIndent !== null) {
    settings.prettyIndent = Number(prettyIndent) | 0;
  }
  for (const name of [
    "ignoreComments",
    "ignoreProcessingInstructions",
    "ignoreWhitespace",
    "prettyPrinting",
  ] as const) {
    settings[name] = Boolean(given[name] ?? settings[name]);
  }
}
