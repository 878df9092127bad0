/*
 * Hands requests about the SDK's elements, theme and logo animation on through ask, so each method
 * still returns when the SDK is absent or throws. The second argument of ask is the answer in that
 * case.
 */
import type { Rectangle } from "zovir/geom";
import { register } from "zovir/model";
import type { AnimationStep, SDKStyle } from "../../sdk/contract";
import { Themes, UIElementsEnum } from "./names";
import { ask } from "./pageSDK";

const { MORE_GAMES, LOGO } = UIElementsEnum;

/** What the SDK shows on the page. */
export class UI {
  static {
    register(UI, "com.varnokware.__.ui::UI");
  }

  openElement(name: string = MORE_GAMES): void {
    ask((sdk) => sdk.ui.openElement(name), null);
  }

  /**
   * Without an SDK the answer is true for "logo" and false for other names. An SDK that answers
   * undefined counts as false.
   */
  isElementAvailable(name: string = MORE_GAMES): boolean {
    return Boolean(ask((sdk) => sdk.ui.isElementAvailable(name), name === LOGO));
  }

  isElementInteractive(name: string = MORE_GAMES): boolean {
    return Boolean(ask((sdk) => sdk.ui.isElementInteractive(name), false));
  }

  setTheme(theme: string = Themes.DARK, alpha = 0.5, color = "default"): void {
    ask((sdk) => sdk.ui.setTheme(theme, alpha, color), null);
  }

  getStyle(): SDKStyle | null {
    return ask((sdk) => sdk.ui.getStyle(), null);
  }

  /** Without an SDK the callback is never called. */
  animateTo(rect: Rectangle, callback: AnimationStep): void {
    ask((sdk) => sdk.ui.animateTo(rect, callback), null);
  }

  updateAnimationRect(rect: Rectangle): void {
    ask((sdk) => sdk.ui.updateAnimationRect(rect), null);
  }
}
