/*
 * Opens the page behind the logo at once when shown, from a link settled beforehand. On the listed
 * portals the constructor takes it from the settings; elsewhere it asks a service in the
 * background. show() does not wait for that answer.
 */
import { environment } from "../../core/environment";
import { openPage } from "../../core/page";
import { ServiceProvider } from "../../core/portal";
import { statistics } from "../../core/requests/statistics";
import type { Services } from "../../core/Services";
import { settings } from "../../core/settings";
import type { AdRun } from "../AdRun";
import { param } from "../configuration";
import { domainOfPage, gameName, platformName, requestDocument, serviceAddress } from "../services";
import type { Offer } from "./PublisherAdapter";

const { QUENMAR, DORVALE, VARNOK, OTHER } = ServiceProvider;
const OWN_PORTALS: readonly string[] = [QUENMAR, DORVALE, VARNOK];

/** The page behind the game's logo. It is known before the player asks: browsers open pages only at a touch. */
export class LogoLink implements Offer {
  private link = "";

  constructor(services: Services) {
    // A failed request is swallowed and leaves the link empty.
    if (OWN_PORTALS.includes(services.portal.name)) this.link = settings.ads.logoPage;
    else this.ask(services).catch(() => {});
  }

  private async ask(services: Services): Promise<void> {
    const url = serviceAddress(settings.ads.logoLink, "", {
      platform: platformName(),
      bundle: gameName(services, [OTHER]),
      language: environment.language.slice(0, 2),
      domain: domainOfPage(services),
    });
    const { members } = await requestDocument(url);
    this.link = param(members, "logourl", settings.ads.logoPage);
  }

  show(run: AdRun): void {
    // Empty means that the answer is still under way or that the request failed; in the first case
    // a later show finds the link.
    if (!this.link) {
      run.end("NO_AD");
      return;
    }
    openPage(this.link);
    statistics.sendEvent("logo", "Varnok");
    run.end("AD_COMPLETED");
  }
}
