import { Capabilities } from "../../services/Capabilities";
import { Font } from "./Font";

export const REGULAR = " Regular";

/** The words by which a face is named after its family. */
export function styleWords(bold: boolean, italic: boolean): string {
  return (bold ? " Bold" : "") + (italic ? " Italic" : "");
}

/** The face of a family, else one of the system's family. */
export function findDeviceFace(family: string | null, words: string): Font | null {
  const system = Capabilities.systemFontFamily;
  const name = family || system;
  return (
    Font.__findDeviceFont(name + words) ??
    Font.__findDeviceFont(name) ??
    Font.__findDeviceFont(system + words) ??
    Font.__findDeviceFont(system)
  );
}
