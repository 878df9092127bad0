/** The page runs inside of an app that shows it in its own web view. */
export const inPhoneShell = (): boolean => "cordova" in window;
