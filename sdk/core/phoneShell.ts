/** What the app around the page offers. Each plug-in may be missing. */
interface Shell {
  cordova?: { plugins?: { idfa?: TrackingPermission } };
  plugins?: { insomnia?: { keepAwake(): void } };
  MobileAccessibility?: { usePreferredTextZoom(on: boolean): void };
  CustomConfigParameters?: {
    get(found: (values: Parameters) => void, failed: () => void, keys: readonly string[]): void;
  };
}

interface TrackingPermission {
  readonly TRACKING_PERMISSION_NOT_DETERMINED: number;
  readonly TRACKING_PERMISSION_AUTHORIZED: number;
  getInfo(): Promise<{ trackingPermission: number }>;
  /** The player's answer. */
  requestPermission(): Promise<number>;
}

interface ShellNavigator {
  app?: { exitApp(): void };
  connection?: { type?: string };
}

type Parameters = Record<string, string | undefined>;

export const shell = window as unknown as Shell;
const shellNavigator = navigator as unknown as ShellNavigator;

/** The page runs inside of an app that shows it in its own web view. */
export const inPhoneShell = (): boolean => "cordova" in window;

export const isOffline = (): boolean =>
  inPhoneShell() && shellNavigator.connection?.type === "none";

export const exitApp = (): void => shellNavigator.app?.exitApp();

/** What the app was built with; empty when it tells nothing. */
export function shellParameters(...keys: string[]): Promise<Parameters> {
  return new Promise((resolve) => {
    const none = () => resolve({});
    if (shell.CustomConfigParameters) shell.CustomConfigParameters.get(resolve, none, keys);
    else none();
  });
}
