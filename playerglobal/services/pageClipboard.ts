/**
 * What was last copied by the program, or pasted by the player, by format: browsers hand over the
 * system's clipboard only while the player pastes.
 */
export const pageClipboard = new Map<string, unknown>();
