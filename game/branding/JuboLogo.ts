import { Loader, Sprite } from "zovir/display";
import { Event, IOErrorEvent } from "zovir/events";
import { ExternalInterface } from "zovir/external";
import { register } from "zovir/model";
import { URLRequest } from "zovir/net";
import { Base } from "../framework/Base";
import { settings } from "../settings";

/** The picture is loaded once, and lies in the logo that was made last. */
const shared: { loader: Loader | null; isLoaded: boolean; readonly mc: Sprite } = {
  loader: null,
  isLoaded: false,
  mc: new Sprite(),
};

/**
 * A publisher's logo that comes from its server: the page may know a better one than the edition.
 * Without an answer the place stays empty.
 */
export class JuboLogo extends Base {
  static {
    register(JuboLogo, "JuboLogo");
  }

  constructor(address = settings.addresses.sponsorLogo) {
    super();
    if (shared.loader) this.addChild(shared.mc);
    else this.loadJuboLogo(String(ExternalInterface.call("getLogoUrl") || address));
  }

  private loadJuboLogo(address: string): void {
    if (!address) return;
    const loader = new Loader();
    shared.loader = loader;
    loader.contentLoaderInfo.addEventListener(Event.COMPLETE, this.onComplete);
    loader.contentLoaderInfo.addEventListener(IOErrorEvent.IO_ERROR, this.onFailure);
    loader.load(new URLRequest(address));
  }

  onComplete(): void {
    shared.isLoaded = true;
    shared.mc.addChild(shared.loader!.content!);
    this.addChild(shared.mc);
  }

  onFailure(): void {}

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (on || shared.isLoaded || !shared.loader) return;
    const { contentLoaderInfo: info } = shared.loader;
    info.removeEventListener(Event.COMPLETE, this.onComplete);
    info.removeEventListener(IOErrorEvent.IO_ERROR, this.onFailure);
    shared.loader = null;
  }
}
