/*
 * Sets margins and the bottom left corner for a button whose scaling, placing and press handling
 * come from SDKButton.
 */
import { register } from "zovir/model";
import { type ElementSource, SDKButton } from "./SDKButton";

const PLACING = {
  wide: { side: 40, top: 31, bottom: 31 },
  high: { side: 23, top: 26, bottom: 26 },
};

/** Leads to the publisher's other games, where the SDK has any. */
export class MoreGames extends SDKButton {
  static {
    register(MoreGames, "com.varnokware::MoreGamesButton");
  }

  constructor(width = 1024, height = 768, sdk: ElementSource | null = null, isWide = true) {
    super("com.varnokware::MoreGames", PLACING, width, height, isWide);
    this.align();
    // Without an SDK the button is still placed, but opens nothing.
    if (sdk === null) return;
    // Availability is read once, here; a later change does not show or hide the button.
    this.visible = sdk.ui.isElementAvailable();
    this.onPress(() => sdk.ui.openElement());
  }

  override align(vertical = "bottom", horizontal = "left"): this {
    return super.align(vertical, horizontal);
  }
}
