import { bus } from "../core/emitter";
import { PublicEvent } from "../core/events";
import { inPhoneShell, shell, shellParameters } from "../core/phoneShell";
import { giveConsent } from "../core/requests/consent";
import { update } from "../core/requests/update";
import { setRest } from "../core/rest";
import { report } from "../core/trouble";
import { exitWindow } from "./exitWindow";

/** The code and name of a phone's back button among the keys that games hear. */
const BACK = { keyCode: 0x1000016, key: "BACK" };

/** Ties the page to the app around it. Elsewhere it does nothing. */
export function installPhoneShellBridge(): void {
  if (inPhoneShell()) document.addEventListener("deviceready", onDeviceReady, { once: true });
}

async function onDeviceReady(): Promise<void> {
  shell.MobileAccessibility?.usePreferredTextZoom(false);
  shell.plugins?.insomnia?.keepAwake();
  document.addEventListener("pause", () => {
    bus.emit(PublicEvent.MUTE);
    setRest("background", true);
  });
  document.addEventListener("resume", () => {
    setRest("background", false);
    if (!window.Varnok?.isMuted) bus.emit(PublicEvent.UNMUTE);
  });
  const { inGameBackEvent, platform } = await shellParameters("inGameBackEvent", "platform");
  document.addEventListener("backbutton", (event) => {
    if (update.newer) return;
    // The button never closes the app by itself.
    event.preventDefault();
    if (inGameBackEvent === "true" && !offerBackKey()) return;
    if (exitWindow.isShown) exitWindow.hide();
    else exitWindow.show();
  });
  if (platform?.toLowerCase() === "ios") await askForTracking().catch(report);
}

/** Whether the game leaves the button to the SDK. */
function offerBackKey(): boolean {
  return ["keydown", "keyup"]
    .map((type) => {
      const event = new Event(type, { bubbles: true, cancelable: true });
      return document.dispatchEvent(Object.assign(event, BACK));
    })
    .every(Boolean);
}

async function askForTracking(): Promise<void> {
  const idfa = shell.cordova?.plugins?.idfa;
  if (!idfa) return;
  const { trackingPermission: known } = await idfa.getInfo();
  const isOpen = known === idfa.TRACKING_PERMISSION_NOT_DETERMINED;
  const permission = isOpen ? await idfa.requestPermission() : known;
  if (permission === idfa.TRACKING_PERMISSION_AUTHORIZED) giveConsent();
}
