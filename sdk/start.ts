import { NoAds } from "./ads/NoAds";
import { Sdk } from "./core/Sdk";
import { Services } from "./core/Services";
import { placeOnPage, Splash } from "./core/Splash";
import { choosePortal } from "./portals/choosePortal";
import { PlainPortal } from "./portals/PlainPortal";

/** A page has one SDK: a second copy of the script does nothing. */
if (!window.Varnok) {
  const services = new Services(choosePortal);
  window.Varnok = new Sdk(services, {
    ads: () => new NoAds(),
    plainPortal: (name) => new PlainPortal(name, services),
  });
  if (Splash.isWanted(services.portal.name)) new Splash(services);
  placeOnPage();
}
