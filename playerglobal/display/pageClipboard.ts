import { System } from "../services/System";
import { ClipboardFormats } from "./constants";

/**
 * What was last copied by the program, or pasted by the player, by format: browsers hand over the
 * system's clipboard only while the player pastes.
 */
export const pageClipboard = new Map<string, unknown>();

// The model runs without a page, too.
globalThis.document?.addEventListener("paste", ({ clipboardData }) => {
  if (!clipboardData?.types.includes("text/plain")) return;
  pageClipboard.set(ClipboardFormats.TEXT_FORMAT, clipboardData.getData("text/plain"));
});

/** The same for the program and for scripts outside the bundle. */
export const clipboard = {
  getFormatsSync: (): string[] => [...pageClipboard.keys()],
  clearSync: (): void => pageClipboard.clear(),
  clearDataSync(format: string): void {
    pageClipboard.delete(format);
  },
  getDataSync: (format: string): unknown => pageClipboard.get(format),
  hasFormatSync: (format: string): boolean => pageClipboard.has(format),
  /** The system takes texts only. */
  setDataSync(format: string, data: unknown): void {
    if (format !== ClipboardFormats.TEXT_FORMAT) return;
    pageClipboard.set(format, data);
    System.setClipboard(data as string);
  },
};
