/*
 * Builds and moves a panel of store links that slides down from the top edge. fill() builds it
 * once from the service's answer; after that each change between open and closed goes through
 * toggle(), which flips the state, sets the transitions and lets arrange() write the new
 * positions. arrange() computes the sizes from the window and the closed flag, so it serves
 * resizes as well.
 */
import { bus } from "../../core/emitter";
import { SdkEvent } from "../../core/events";
import { statistics } from "../../core/requests/statistics";
import { htmlResource, svgResource } from "../../core/resources";
import { isMembers, type Members } from "../../core/saves/storedDocument";
import { rootLayer } from "../../core/screen/rootLayer";
import { translate } from "../../core/texts";
import { param } from "../configuration";
import { isMobile } from "../services";

/** Sizes in pixels of a screen of `screen`; margins are those at the top and on the left. */
const UPRIGHT = {
  screen: [1080, 1920],
  panel: [797, 289],
  hidden: 299,
  corner: 12,
  drop: [172.2, 70],
  dropMargin: 10 / 1.4,
  icon: { size: [159, 159], margin: [48, 37], corner: 22 },
  badges: [{ size: [532, 159], margin: [48, 30] }],
  name: { margin: 15, indent: 35 },
};

const SIDEWAYS: typeof UPRIGHT = {
  screen: [1920, 1080],
  panel: [1054, 244],
  hidden: 254,
  corner: 10,
  drop: [122 * 1.4, 45 * 1.4],
  dropMargin: 25 / 1.4,
  icon: { size: [126, 126], margin: [29, 19], corner: 16 },
  badges: [
    { size: [420, 126], margin: [29, 19] },
    { size: [420, 126], margin: [29, 24] },
  ],
  name: { margin: 16, indent: 0 },
};

const SHADOW = 6;
/** The button and the panel move one after the other. */
const MOVE = 250;
const EASING = "cubic-bezier(0.455, 0.03, 0.515, 0.955)";
const ARROW_DOWN = "rotate(-90) translate(-52) rotate(-90) translate(-152)";

interface GamePanel {
  on(name: "open", handler: () => void): void;
}

interface Store {
  readonly image: string;
  readonly url: string;
}

/** Hangs from the top of the page, and shows where the game is sold. Closed, only its button is there. */
class StorePanel {
  private root: HTMLElement | undefined;
  private readonly drop = svgResource("ui/storeButton.svg");
  private stores: readonly Store[] = [];
  /**
   * The wanted state: it changes at the start of a move, not at its end.
   */
  private closed = true;
  /**
   * Only press() heeds this; open() works all the same.
   */
  private disabled = false;
  /**
   * On the clock of performance.now(); presses before it are ignored.
   */
  private movesUntil = 0;
  /**
   * The one that already has the open handler, so that it does not get a second.
   */
  private gamePanel: GamePanel | undefined;

  /** Takes the answer of the publisher's service; one that makes no sense shows no panel. */
  fill(answer: Members): void {
    const { stores } = answer;
    const [name, icon] = [param(answer, "name"), webAddress(answer, "icon")];
    // A store with an unusable address stays in the list with empty strings, so the places of the
    // others do not shift.
    this.stores = (Array.isArray(stores) ? stores : []).filter(isMembers).map((store) => ({
      image: webAddress(store, "image"),
      url: webAddress(store, "url"),
    }));
    // Without a name, an icon or stores nothing is built, and root stays unset, which makes
    // toggle() do nothing.
    if (!name || !icon || this.stores.length === 0 || this.root) return;
    this.root = htmlResource("ui/r3iStoreButtonsPanel.html");
    translate(this.root);
    Object.assign(this.root.style, { width: "100%", height: "100%", left: "0px", top: "0px" });
    this.root.addEventListener("selectstart", (event) => event.preventDefault());
    // At index 0 it comes before the other children of the root layer, so an ad's overlay lies
    // above it.
    rootLayer.addChildAt(this.root, 0);
    this.part("drop_btn").append(this.drop);
    this.part("drop_btn").addEventListener("click", () => this.press());
    this.part("game_name").textContent = name;
    this.part<HTMLImageElement>("game_img").src = icon;
    // The places are fixed: the first store goes to google, the second to ios, and further ones
    // are left out.
    for (const [i, id] of ["google", "ios"].entries()) {
      const store = this.stores[i];
      if (!store) continue;
      this.part<HTMLAnchorElement>(id).href = store.url;
      this.part<HTMLImageElement>(`${id}_img`).src = store.image;
      const creative = id === "google" ? "android" : id;
      this.part(id).addEventListener("click", () =>
        statistics.sendEvent("store_button_tap", creative),
      );
    }
    this.arrange();
    bus.on(SdkEvent.WINDOW_RESIZE, () => this.arrange());
  }

  open(): void {
    statistics.sendEvent("store_button_show");
    if (this.closed) this.toggle();
  }

  enable(): void {
    this.disabled = false;
  }

  /** While an ad covers the game. */
  disable(): void {
    this.disabled = true;
    if (!this.closed) this.toggle();
  }

  private press(): void {
    if (this.disabled || performance.now() < this.movesUntil) return;
    if (this.closed) this.open();
    else this.toggle();
  }

  private toggle(): void {
    if (!this.root) return;
    this.closed = !this.closed;
    this.makeRoomForGamePanel();
    // Two moves of 250 ms follow each other, so presses count again after 500 ms.
    this.movesUntil = performance.now() + 2 * MOVE;
    // A panel that has never been drawn would jump: a move needs a place to start from.
    this.root.getBoundingClientRect();
    // closed is already the new state here. Closing, the panel goes up before the button moves;
    // opening, the button goes first.
    const [first, second] = this.closed
      ? [this.part("btn_panel"), this.drop]
      : [this.drop, this.part("btn_panel")];
    first.style.transition = `margin-top ${MOVE}ms ${EASING}`;
    second.style.transition = `margin-top ${MOVE}ms ${EASING} ${MOVE}ms`;
    this.arrange();
  }

  /** The game's own panel comes from the same side. It exists once the game runs. */
  private makeRoomForGamePanel(): void {
    const { asc } = window as { asc?: { panel?: { ASCPanel?: { instance?: GamePanel } } } };
    const panel = asc?.panel?.ASCPanel?.instance;
    if (!panel || panel === this.gamePanel) return;
    this.gamePanel = panel;
    panel.on("open", () => {
      if (!this.closed) this.toggle();
    });
  }

  /** Phones are always laid out as if held upright. */
  private arrange(): void {
    let { innerWidth: width, innerHeight: height } = window;
    // A phone of 800 by 400 is reckoned as 400 by 800.
    if (isMobile() && height < width) [width, height] = [height, width];
    // A single store gets the upright layout at any window shape, since the other one has room for
    // two badges.
    const layout = this.stores.length === 1 || width < height ? UPRIGHT : SIDEWAYS;
    // The smaller ratio makes the layout fit both ways: two stores at 1600 by 900 give min(1600 /
    // 1920, 900 / 1080) = 0.833.
    const scale = Math.min(width / layout.screen[0], height / layout.screen[1]);
    const px = (size: number) => `${Math.round(size * scale)}px`;
    const box = (
      element: ElementCSSInlineStyle,
      [w, h]: number[],
      [top, left]: number[] = [0, 0],
    ) =>
      Object.assign(element.style, {
        width: px(w),
        height: px(h),
        marginTop: px(top),
        marginLeft: px(left),
      });
    const { closed } = this;
    const panel = this.part("btn_panel");
    const corner = px(layout.corner);
    // hidden is the panel's height plus 10, so closed it lies wholly above the edge: sideways at a
    // scale of 0.833, 254 becomes -212px.
    Object.assign(panel.style, {
      width: px(layout.panel[0]),
      height: px(layout.panel[1]),
      marginTop: closed ? px(-layout.hidden) : "0px",
      borderRadius: `0px 0px ${corner} ${corner}`,
      boxShadow: `0px ${px(SHADOW)} ${px(SHADOW)} rgba(0,0,0,0.3)`,
    });
    // Sideways at a scale of 0.833 the top margin is 38px closed and 15px open.
    box(this.drop, layout.drop, [closed ? 2 * layout.dropMargin + 10 : layout.dropMargin, 0]);
    this.drop
      .querySelector("#store_btn_arrow")
      ?.setAttribute("transform", closed ? ARROW_DOWN : "");
    const icon = this.part("game_img");
    box(icon, layout.icon.size, layout.icon.margin);
    icon.style.borderRadius = px(layout.icon.corner);
    for (const [i, id] of ["google", "ios"].entries()) {
      const badge = layout.badges[i];
      // Upright has one badge, so the second link is hidden there.
      this.part(id).style.display = badge ? "block" : "none";
      if (!badge) continue;
      box(this.part(`${id}_img`), badge.size);
      const [top, left] = badge.margin;
      Object.assign(this.part(id).style, { marginTop: px(top), marginLeft: px(left) });
    }
    Object.assign(this.part("game_name").style, {
      marginTop: px(layout.name.margin),
      paddingLeft: px(layout.name.indent),
      textAlign: layout.name.indent ? "left" : "center",
    });
  }

  private part<T extends HTMLElement = HTMLElement>(id: string): T {
    // Callers get here once root is set: fill() sets it first, toggle() returns without it, and
    // the resize listener is added afterwards.
    return this.root!.querySelector<T>(`#${id}`)!;
  }
}

/** Links and pictures of a service may hold anything. */
const webAddress = (from: Members, name: string): string => {
  const address = param(from, name);
  return /^https:\/\//i.test(address) ? address : "";
};

export const storePanel = new StorePanel();
