/*
 * Fetches the list of the game's stores once for the page and fills the shared panel with it.
 * Showing the offer waits for that answer, opens the panel and ends the run right away, so the
 * panel stays down after the run is over.
 */
import { environment } from "../../core/environment";
import { ServiceProvider } from "../../core/portal";
import type { Services } from "../../core/Services";
import { settings } from "../../core/settings";
import type { AdRun } from "../AdRun";
import { gameName, platformName, requestDocument, serviceAddress } from "../services";
import type { Offer } from "./PublisherAdapter";
import { storePanel } from "./StorePanel";

const { QUENMAR, DORVALE, OTHER, VARNOK } = ServiceProvider;

/** One question for the whole page, however many placements there are. */
let filled: Promise<void> | undefined;

/** Lets the panel with the game's stores down. */
export class StoreOffer implements Offer {
  constructor(services: Services) {
    filled ??= this.fill(services);
    // This just marks a failure as handled; filled itself stays rejected, and show() turns that
    // into NO_AD.
    filled.catch(() => {});
  }

  private async fill(services: Services): Promise<void> {
    const url = serviceAddress(settings.ads.moreGames, "/store_buttons.php", {
      platform: platformName(),
      bundle: gameName(services, [QUENMAR, DORVALE, OTHER, VARNOK]),
      language: environment.language.slice(0, 2),
    });
    const { members } = await requestDocument(url);
    storePanel.fill(members);
  }

  show(run: AdRun): void {
    filled?.then(
      run.heard(() => {
        storePanel.open();
        run.end("AD_COMPLETED");
      }),
      run.heard(() => run.end("NO_AD")),
    );
  }
}
