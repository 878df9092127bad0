/*
 * Answers a game's requests for the parts of the SDK that players see: the leaderboard, the logo's
 * link, more games, the theme and the loader's movement. Requests for elements go to the portal or
 * to the ads, which are read from the services at each call, so a late arrival of the ads is
 * noticed. While there are no ads, the logo and more games open nothing. The theme is kept here
 * and also announced on the bus, and loader calls are handed to the animation.
 */
import type { AnimationStep, SDKInterface, SDKRectangle } from "../../contract";
import { bus } from "../emitter";
import { SdkEvent } from "../events";
import { openPage } from "../page";
import { ServiceProvider } from "../portal";
import type { Services } from "../Services";
import { settings } from "../settings";
import type { LoaderAnimation } from "./LoaderAnimation";

export const UIElements = {
  MORE_GAMES: "moregames",
  LOGO: "logo",
  LEADERBOARDS: "leaderboards",
} as const;

export const Theme = { DARK: "dark", LIGHT: "light" } as const;

/** What the SDK shows in a game on the game's wish. */
export class Ui implements SDKInterface {
  private readonly style = { theme: "dark", alpha: 0.5, color: "#ffffff" };

  constructor(
    private readonly services: Pick<Services, "portal" | "ads">,
    private readonly animation: LoaderAnimation,
  ) {}

  openElement(name: string = UIElements.MORE_GAMES): void {
    const { portal, ads } = this.services;
    if (name === UIElements.LEADERBOARDS) portal.showLeaderboard();
    else if (name === UIElements.LOGO) ads?.openLogoLink();
    else if (name === UIElements.MORE_GAMES && ads) {
      // This portal gets a page from the settings in place of the ads' list, so
      // `isElementInteractive` has to check that address and not a placement.
      if (portal.name === ServiceProvider.SHOCKWAVE) openPage(settings.portals.shockwaveHome);
      else ads.showMoreGames();
    }
  }

  isElementAvailable(name: string = UIElements.MORE_GAMES): boolean {
    if (name === UIElements.LOGO) return true;
    if (name === UIElements.LEADERBOARDS) return this.services.portal.isLeaderboardEnabled();
    return this.isElementInteractive(name);
  }

  isElementInteractive(name: string = UIElements.MORE_GAMES): boolean {
    const { portal, ads } = this.services;
    if (!ads) return false;
    if (name === UIElements.LOGO) return ads.hasPlacement("logo_url");
    if (name !== UIElements.MORE_GAMES) return false;
    if (portal.name === ServiceProvider.SHOCKWAVE) return settings.portals.shockwaveHome !== "";
    return ads.hasPlacement("more_apps");
  }

  setTheme(theme: string = Theme.DARK, alpha = 0.5, color = "default"): void {
    const own = color && color !== "default";
    // Without a colour of its own a theme brings one: `setTheme("light")` stores "#000000", while
    // the event below still carries "default".
    const plain = { dark: "#ffffff", light: "#000000" }[theme] ?? color;
    Object.assign(this.style, { theme, alpha, color: own ? color : plain });
    bus.emit(SdkEvent.UI_UPDATE_THEME, theme, alpha, color);
  }

  /**
   * Hands out the live object: `setTheme` changes it in place, so a holder sees later themes too.
   */
  getStyle() {
    return this.style;
  }

  animateTo(target: SDKRectangle, step?: AnimationStep): void {
    // That portal has a loader of its own.
    if (this.services.portal.name === ServiceProvider.FACEBOOK_INSTANT) return;
    this.animation.animateTo(target, step);
  }

  updateAnimationRect(target: SDKRectangle): void {
    this.animation.updateRect(target);
  }
}
