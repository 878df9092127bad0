/*
 * Asks the publisher's service whether it has a page of other games and, if so, puts that page
 * into a frame over the game. The frame stays hidden until its first load; a second load or the
 * browser's Back ends the run. Both requests get their address from the same helper.
 */
import { environment } from "../../core/environment";
import type { Services } from "../../core/Services";
import type { Members } from "../../core/saves/storedDocument";
import { settings } from "../../core/settings";
import type { AdRun } from "../AdRun";
import { param } from "../configuration";
import { overlay } from "../overlay";
import { bundleOf, domainOfPage, platformName, requestDocument, serviceAddress } from "../services";
import type { Offer } from "./PublisherAdapter";

/** The publisher's page of other games, over the game. It closes when the player leaves it or goes back. */
export class MoreGamesPage implements Offer {
  constructor(
    private readonly params: Members,
    private readonly services: Services,
  ) {}

  show(run: AdRun): void {
    this.isAvailable().then(
      run.heard((available) => {
        if (available) this.open(run);
        else run.end("NO_AD");
      }),
      run.heard(() => run.end("NO_AD")),
    );
  }

  private address(path: string, more: Record<string, string> = {}): string | undefined {
    const { services } = this;
    return serviceAddress(settings.ads.moreGames, path, {
      platform: platformName(),
      bundle: bundleOf(services),
      language: environment.language.slice(0, 2),
      ...more,
      market: "html5",
      domain: domainOfPage(services),
    });
  }

  private async isAvailable(): Promise<boolean> {
    const { members } = await requestDocument(this.address("/check_interstitial.php"));
    // The service may answer with the number 1 or the text "1".
    return Number(members.available) === 1;
  }

  private open(run: AdRun): void {
    const frame = document.createElement("iframe");
    const more_apps_type = param(this.params, "more_apps_type");
    frame.src = this.address("/interstitial.php", { more_apps_type })!;
    frame.style.visibility = "hidden";
    frame.onload = run.heard(() => {
      // The first load replaces its own handler: the next one means that the player has gone on
      // from the page inside the frame.
      frame.onload = run.heard(() => run.end("AD_COMPLETED"));
      frame.style.visibility = "visible";
      overlay.removeCloseButton();
      run.tell("AD_LOADED", "AD_VISIBLE");
      closeOnBack(run);
    });
    overlay.addPlace(frame);
    run.atEnd(() => frame.remove());
  }
}

/** The browser's Back leaves the page of games, not the game. */
function closeOnBack(run: AdRun): void {
  // The added entry has the same address, so Back takes off just this entry and fires popstate
  // while the game's page stays loaded.
  history.pushState(history.state, "", location.href);
  let isBack = false;
  const goneBack = () => {
    isBack = true;
    run.end("AD_COMPLETED");
  };
  window.addEventListener("popstate", goneBack);
  run.atEnd(() => {
    window.removeEventListener("popstate", goneBack);
    // Ended in another way, the added entry is still there and has to be taken off. After Back it
    // is gone, and one more step would leave the game.
    if (!isBack) history.back();
  });
}
