/*
 * Sets the logo's margins and default corner, and leaves scaling and placing to SDKButton.
 */
import { register } from "zovir/model";
import { type ElementSource, SDKButton } from "./SDKButton";

const PLACING = {
  wide: { side: 40, top: 43, bottom: 41 },
  high: { side: 23, top: 50, bottom: 45 },
};

/** The publisher's logo. It can be pressed where the SDK has something to open. */
export class Logo extends SDKButton {
  static {
    register(Logo, "com.varnokware::LogoButton");
  }

  constructor(width = 1024, height = 768, sdk: ElementSource | null = null, isWide = true) {
    super("com.varnokware::Logo", PLACING, width, height, isWide);
    // Needs the scale and margins that the base constructor has just set. At the default size the
    // scale is 1, so the right edge keeps a margin of 40.
    this.align();
    // Without an SDK the logo is placed but gets no press listener.
    if (sdk === null) return;
    const { ui, UIElements } = sdk;
    this.visible = ui.isElementAvailable(UIElements.LOGO);
    if (ui.isElementInteractive(UIElements.LOGO)) {
      this.onPress(() => ui.openElement(UIElements.LOGO));
    }
  }

  override align(vertical = "bottom", horizontal = "right"): this {
    return super.align(vertical, horizontal);
  }
}
