/*
 * Shows a picture over the game with two buttons laid on it, one opening a page and one ending the
 * run. The three images are loaded first; open then places them, and arrange computes their boxes
 * again on each resize. Missing settings or a picture that fails to load end the run with NO_AD.
 */
import { openPage } from "../../core/page";
import type { Members } from "../../core/saves/storedDocument";
import type { AdRun } from "../AdRun";
import { param } from "../configuration";
import { overlay } from "../overlay";
import type { Offer } from "./PublisherAdapter";

const NEEDED = [
  "plname",
  "img",
  "url",
  "img_btn_url",
  "pos_btn_url_x",
  "pos_btn_url_y",
  "img_btn_cancel",
  "pos_btn_cancel_x",
  "pos_btn_cancel_y",
];

/** The picture's longer side takes this much of the screen's shorter one. */
const SHARE = 0.9;

/** A picture with a button that opens a page, and one that closes it. */
export class ImageOffer implements Offer {
  constructor(private readonly params: Members) {}

  show(run: AdRun): void {
    const { params } = this;
    if (!NEEDED.every((name) => Object.hasOwn(params, name))) {
      run.end("NO_AD");
      return;
    }
    // open() takes the loaded images apart in this same order.
    const names = ["img", "img_btn_url", "img_btn_cancel"];
    Promise.all(names.map((name) => loadImage(param(params, name)))).then(
      run.heard((images) => this.open(run, images)),
      run.heard(() => run.end("NO_AD")),
    );
  }

  private open(run: AdRun, images: readonly HTMLImageElement[]): void {
    const [picture, link, cancel] = images;
    const place = overlay.addPlace();
    place.append(...images);
    link.addEventListener("click", () => openPage(param(this.params, "url")));
    cancel.addEventListener("click", () => run.end("AD_COMPLETED"));
    for (const button of [link, cancel]) button.style.cursor = "pointer";
    const offset = (name: string) => Number(this.params[name]) || 0;
    const arrange = () => {
      const { clientWidth, clientHeight } = place;
      const longer = Math.max(picture.naturalWidth, picture.naturalHeight);
      // A picture of 800 by 600 in a place of 1000 by 500 gets 0.9 * 500 / 800 = 0.5625, and so is
      // 450 wide.
      const scale = (SHARE * Math.min(clientWidth, clientHeight)) / longer;
      const put = (image: HTMLImageElement, x: number, y: number) => {
        const width = image.naturalWidth * scale;
        const height = image.naturalHeight * scale;
        // x and y count from the centre, in pixels of the unscaled picture: at a scale of 0.5625
        // an offset of 100 moves a button by 56.25.
        const left = (clientWidth - width) / 2 + x * scale;
        const top = (clientHeight - height) / 2 + y * scale;
        for (const [name, value] of Object.entries({ width, height, left, top })) {
          image.style.setProperty(name, `${Math.trunc(value)}px`);
        }
      };
      put(picture, 0, 0);
      put(link, offset("pos_btn_url_x"), offset("pos_btn_url_y"));
      put(cancel, offset("pos_btn_cancel_x"), offset("pos_btn_cancel_y"));
    };
    arrange();
    window.addEventListener("resize", arrange);
    run.atEnd(() => {
      window.removeEventListener("resize", arrange);
      place.remove();
    });
    // The cancel button now closes the offer, so the general one goes, and with it a timer that
    // has not yet run out.
    overlay.removeCloseButton();
    run.tell("AD_LOADED", "AD_VISIBLE");
  }
}

async function loadImage(address: string): Promise<HTMLImageElement> {
  if (!/^(https:|data:image\/)/.test(address)) throw new Error("Pictures come by https only");
  const image = new Image();
  image.style.position = "absolute";
  image.src = address;
  // The natural sizes are known once this resolves, and arrange() needs them for its scale.
  await image.decode();
  return image;
}
