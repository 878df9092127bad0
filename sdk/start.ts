import { Ads } from "./ads/Ads";
import { startReports } from "./core/requests/CrashReporter";
import { Sdk } from "./core/Sdk";
import { Services } from "./core/Services";
import { placeOnPage, Splash } from "./core/screen/Splash";
import { choosePortal } from "./portals/choosePortal";
import { PlainPortal } from "./portals/PlainPortal";
import { installPhoneShellBridge } from "./windows/phoneShellBridge";

/** A page has one SDK: a second copy of the script does nothing, unless the first one waits for it. */
if (!window.Varnok || window.__Varnok) {
  const services = new Services(choosePortal);
  const sdk = new Sdk(services, {
    ads: () => new Ads(services),
    plainPortal: (name) => new PlainPortal(name, services),
  });
  if (window.__Varnok) window.__Varnok.cloneObj = sdk;
  else window.Varnok = sdk;
  if (Splash.isWanted(services.portal.name)) {
    new Splash(services);
    startReports(services, sdk.getSDKVersion());
  }
  if (sdk === window.Varnok) placeOnPage();
  installPhoneShellBridge();
}
