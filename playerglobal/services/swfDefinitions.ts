/** The form in which a definition serves one loaded SWF; the SWF room fills it. */
export const swfDefinitions = {
  proxy: (_swfInstanceUID: number, definition: unknown): unknown => definition,
};
