/** A face of the device: programs ask for it by family and style. */
interface DeviceFace {
  readonly file: string;
  readonly style: string;
  readonly name: string;
}

/** A face that a library brings along; its font tag has the same id and name. */
interface EmbeddedFace extends DeviceFace {
  readonly library: string;
  readonly id: number;
}

/** In the order in which the player registers them. */
export const deviceFaces: readonly DeviceFace[] = [
  { file: "OpenSans-BoldItalic.ttf", style: "boldItalic", name: "Segoe UI Bold Italic" },
  { file: "OpenSans-Bold.ttf", style: "bold", name: "Segoe UI Bold" },
  { file: "OpenSans-Italic.ttf", style: "italic", name: "Segoe UI Italic" },
  { file: "OpenSans-Regular.ttf", style: "regular", name: "Segoe UI Regular" },
];

export const embeddedFaces: readonly EmbeddedFace[] = [
  embedded("Fredoka-SemiBold.ttf", "WumbasInterface", "regular", 502, "Fredoka"),
  embedded("Fredoka-SemiBold.ttf", "WumbasLib", "regular", 1016, "Fredoka"),
  embedded("GameSans-Regular.ttf", "WumbasLib", "regular", 1, "Arial"),
  embedded("GameSans-Bold.ttf", "WumbasLib", "bold", 4384, "Arial Bold"),
];

function embedded(
  file: string,
  library: string,
  style: string,
  id: number,
  name: string,
): EmbeddedFace {
  return { file, library, style, id, name };
}

/** The keys under which the player finds the faces in its font table. */
export function deviceKey({ style, name }: DeviceFace): string {
  return `{playerglobal}/device|${style}::${name}`;
}

export function embeddedKey({ library, style, id, name }: EmbeddedFace, hash: string): string {
  return `{${library}}/embedded|${style}::${hash}|${id}|${name}`;
}
