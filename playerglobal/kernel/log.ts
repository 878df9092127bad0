/** Writes an informational line, its values separated by blanks. */
export function trace(...values: readonly unknown[]): void {
  console.log(values.map(String).join(" "));
}

/** Writes a line to the error console. By convention warnings are orange on white. */
export function logError(message: unknown, color?: string, background?: string): void {
  if (color === undefined && background === undefined) {
    console.error(String(message));
    return;
  }
  const style = `color:${color ?? "inherit"};background:${background ?? "inherit"}`;
  // The text is an argument of its own, so that a "%" in it stays a "%".
  console.error("%c%s", style, String(message));
}
