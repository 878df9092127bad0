/** The page runs inside of an app that shows it in its own web view. */
export function isInPhoneShell(): boolean {
  return "cordova" in globalThis;
}
