/*
 * Shows how far the libraries have come, then leads the player by a play button or a publisher's
 * film, and the studio's splash, to the game. checkFrame looks at each frame which libraries are
 * ready and ends in loadingFinished, which picks the way: straight to startup_, or through
 * showSponsorIntro or showPlayBtn to startup and its splash. What a publisher wants differently is
 * read from `settings.sponsorBranding` along the way. The flags isLeaving and startup_done let the
 * last two steps happen once, however many clicks or events ask for them.
 */
import { type DisplayObject, type MovieClip, type SimpleButton, Sprite } from "zovir/display";
import { Event, MouseEvent, type ProgressEvent } from "zovir/events";
import { ExternalInterface } from "zovir/external";
import { libraryReady, register, trace, whenLibraryReady } from "zovir/model";
import { getDefinitionByName } from "zovir/utils";
import { Base } from "../framework/Base";
import type { Language } from "../framework/Texts";
import { WumbasClickable } from "../framework/WumbasClickable";
import { type SponsorBranding, settings } from "../settings";
import { BaseGame } from "../sound/BaseGame";
import { create } from "../symbols/create";
import { DraloGamesServices } from "./DraloGamesServices";
import { FostikApi } from "./FostikApi";
import { JuboLogo } from "./JuboLogo";
import { KorrimundSplash } from "./KorrimundSplash";
import { sponsorPage } from "./sponsorPages";

const FRIENDS = { x: 323, y: 436 };
const PERCENT = { x: 258, y: 295 };
/** As wide as the blanks before the number, and kept at the end of a line: so it stands in the middle. */
const AFTER = "\u00a0".repeat(3);
const PLAY = { x: 240, y: 290 };
/**
 * The height goes by `partNo`: 200 for 1, 230 for 2.
 */
const SPLASH = { x: 116, y: { 1: 200, 2: 230 } };
const LOGO_DEPTH = 4;
const FRAME_RATE = 24;
const INTRO_PLAY = "SponsorIntroPlay";
/** Comes with those of all publishers. */
export const PUBLISHERS = "KorrimundSplash";
/** What the first levels need, in the order of its coming; sounds and music come while they are played. */
const LIBRARIES = ["WumbasInterface", "comix01", "WumbasLib"];

/** The loading screen of editions that have one. It makes the game when all is there. */
export class Preloader extends Base {
  lang: Language = "en";
  readonly load_mc = create(settings.loadingClass ?? "screen1Loading1");
  private readonly perc_txt = this.load_mc.perc_txt;
  private korrimund_btn: SimpleButton = this.load_mc.korrimund_btn;
  /**
   * Stays null until showPlayBtn, so startGame_jubo does nothing while the libraries are still
   * coming.
   */
  private btn_play: SimpleButton | null = null;
  private sponsorlogo_btn: DisplayObject | null = null;
  private sponsorIntro: MovieClip | null = null;
  private isLeaving = false;
  private startup_done = false;

  static {
    register(Preloader, "Preloader");
  }

  static get sponsorBranding(): SponsorBranding | null {
    return settings.sponsorBranding;
  }
  static set sponsorBranding(value: SponsorBranding | null) {
    settings.sponsorBranding = value;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (on) this.build();
    this.addRemEvList(this, Event.ENTER_FRAME, this.checkFrame, on);
  }

  private build(): void {
    trace("Preloader");
    const { load_mc } = this;
    const { isSponsor, sponsorBranding: brand, partNo } = settings;
    this.addChild(load_mc);
    load_mc.mouseEnabled = false;
    this.mouseEnabled = false;
    // Has to come before chooseStudioButton, which goes by the language set here.
    if (isSponsor && brand?.sponsor === "fostik") {
      FostikApi.initWithZovirVars(this.root?.loaderInfo?.parameters ?? {});
      if (FostikApi.lang === "fr") this.lang = "fr";
    }
    this.chooseStudioButton();
    const isLiked = !brand && settings.hosts.like.includes(globalThis.location?.host);
    load_mc.like_btn.visible = isLiked;
    this.addChildExt(load_mc, new WumbasClickable(partNo), FRIENDS.x, FRIENDS.y);
    if (brand?.sponsor === "dralogames") DraloGamesServices.iAm.connect(settings.draloGamesKey);
    if (isSponsor) {
      this.placePercent();
      // Waits for this library alone, so the logo can appear while others are still loading.
      whenLibraryReady(PUBLISHERS).then(this.showSponsor);
    }
    if (brand?.sponsor === "jubo") ExternalInterface.addCallback("startGame", this.startGame_jubo);
  }

  /**
   * The field ends up with the button that is shown, as onMyBtnClick compares clicks with it. In
   * French, a French button replaces the plain one; otherwise the French one is hidden, if the
   * screen has it.
   */
  private chooseStudioButton(): void {
    const french = this.load_mc.getChildByName("korrimund_fr_btn") as SimpleButton | null;
    // Worked out before the field changes: afterwards the field would name the French button
    // itself.
    const unused = this.lang === "fr" && french ? this.korrimund_btn : french;
    if (this.lang === "fr" && french) this.korrimund_btn = french;
    if (unused) unused.visible = false;
    this.korrimund_btn.alpha = 1;
    this.korrimund_btn.mouseEnabled = !settings.sponsorBranding?.skipCopyright;
  }

  private placePercent(): void {
    const { perc_txt } = this;
    const { percColor } = settings.sponsorBranding ?? {};
    perc_txt.x = PERCENT.x;
    perc_txt.y = PERCENT.y + this.offset;
    perc_txt.scaleX = 1;
    perc_txt.scaleY = 1;
    // Compared with undefined, since 0 is a colour as well: black.
    if (percColor === undefined) return;
    perc_txt.textColor = percColor;
    perc_txt.filters = [];
  }

  showSponsor(): void {
    const { load_mc, perc_txt } = this;
    const { sponsorBranding: brand, partNo } = settings;
    if (!brand) {
      const splash = create("sponsor_splash");
      this.addChildExt(load_mc, splash, SPLASH.x, SPLASH.y[partNo]).gotoAndPlay("static");
      this.takeClicks(splash);
      return;
    }
    // `loadingLogoFrom` goes first, then `logoPreMc`, then `logo`; with none of them the place
    // stays empty.
    const Logo = brand.logoPreMc ?? brand.logo;
    const logo = brand.loadingLogoFrom ? new JuboLogo(brand.loadingLogoFrom) : Logo && new Logo();
    if (!logo) return;
    load_mc.addChildAt(logo, LOGO_DEPTH);
    // Brings the number to the top, in exchange with the child that was there, so that the logo
    // does not cover it.
    load_mc.swapChildren(perc_txt, load_mc.getChildAt(load_mc.numChildren - 1)!);
    logo.x = brand.logoPreX2 ?? brand.logoPreX ?? 0;
    logo.y = brand.logoPreY2 ?? brand.logoPreY ?? 0;
    this.sponsorlogo_btn = logo;
    this.takeClicks(logo);
  }

  private takeClicks(logo: DisplayObject): void {
    if (logo instanceof Sprite) logo.buttonMode = true;
    logo.addEventListener(MouseEvent.CLICK, this.onClickSponsor);
  }

  /** Publishers' logos differ in height, and what stands below them moves. */
  private get offset(): number {
    const { sponsorBranding: brand } = settings;
    // A `playBtnDY2` of 0 still counts before `playBtnDY`. With 30, the number stands at 325 and
    // the play button at 320.
    return brand?.playBtnDY2 ?? brand?.playBtnDY ?? 0;
  }

  progress({ bytesLoaded, bytesTotal }: Pick<ProgressEvent, "bytesLoaded" | "bytesTotal">): void {
    // Shown up to 99 even when all is there, while the jubo page is told the full 100.
    const percent = Math.min(99, Math.round((100 * bytesLoaded) / bytesTotal));
    this.perc_txt.text = settings.isSponsor
      ? `   ${percent}%${AFTER}`
      : `Loading\n   ${percent}${AFTER}`;
    if (settings.sponsorBranding?.sponsor !== "jubo") return;
    ExternalInterface.call("setPreloaderProgress", Math.trunc((100 * bytesLoaded) / bytesTotal));
  }

  checkFrame(): void {
    const needed = settings.isSponsor ? [...LIBRARIES, PUBLISHERS] : LIBRARIES;
    // Libraries are counted in place of bytes: with two of a sponsored edition's four ready,
    // progress shows 50%.
    const bytesLoaded = needed.filter(libraryReady).length;
    this.progress({ bytesLoaded, bytesTotal: needed.length });
    if (bytesLoaded === needed.length) this.loadingFinished();
  }

  /**
   * The listener goes first, or the next frame would begin the end of loading again. Editions
   * without a sponsor, and development, skip both the play button and the studio's splash.
   */
  loadingFinished(): void {
    this.removeEventListener(Event.ENTER_FRAME, this.checkFrame);
    if (!settings.isSponsor || settings.isDevelop) this.startup_();
    else if (settings.sponsorBranding?.autoPlayIntro) this.showSponsorIntro();
    else this.showPlayBtn();
  }

  showSponsorIntro(): void {
    const { sponsorBranding: brand } = settings;
    // Without a film, or for plinkar, the player gets the button instead, and startup waits for a
    // click.
    if (!brand?.intro || brand.sponsor === "plinkar") {
      this.showPlayBtn();
      return;
    }
    this.perc_txt.visible = false;
    // The film has the name, too.
    if (this.sponsorlogo_btn) this.sponsorlogo_btn.visible = false;
    const intro = new brand.intro();
    this.sponsorIntro = intro;
    this.addChildExt(this.load_mc, intro, brand.introX, brand.introY, brand.introS);
    if (this.stage && brand.introFPS) this.stage.frameRate = brand.introFPS;
    if (brand.skipIntroClicks !== 1) intro.addEventListener(MouseEvent.CLICK, this.onClickSponsor);
    intro.addEventListener(INTRO_PLAY, this.afterSponsorIntro);
    // A film of one frame has no end to wait for. A longer one may report both its play event and
    // its end; startup heeds the first.
    if (intro.totalFrames === 1) this.afterSponsorIntro();
    else this.addRemWaitingEnd(intro, this.afterSponsorIntro, true);
  }

  afterSponsorIntro(): void {
    this.startup();
  }

  showPlayBtn(): void {
    this.perc_txt.visible = false;
    const Play = settings.sponsorBranding?.playBtnClass;
    const plain = this.lang === "fr" ? "button_play2_fr" : "button_play2";
    const button = Play ? new Play() : create(plain);
    this.btn_play = this.addChildExt(this.load_mc, button, PLAY.x, PLAY.y + this.offset);
  }

  /** One publisher's page has a play button of its own. */
  startGame_jubo(): void {
    if (this.btn_play) this.startup();
  }

  override onMyBtnClick(button: DisplayObject): void {
    super.onMyBtnClick(button);
    if (button === this.btn_play) this.startup();
    else if (button === this.korrimund_btn) BaseGame.goToLink(settings.addresses.studio);
    else if (button === this.load_mc.like_btn) BaseGame.goToLink(settings.addresses.socialPage);
  }

  onClickSponsor({ currentTarget }: MouseEvent): void {
    // `loadingUrl` is for the logo alone; other clicks, or an empty `loadingUrl`, lead to
    // sponsorPage.
    const isLogo = currentTarget === this.sponsorlogo_btn;
    BaseGame.goToLink((isLogo && settings.sponsorBranding?.loadingUrl) || sponsorPage());
  }

  /** The studio is named before its game. */
  startup(): void {
    if (this.isLeaving) return;
    this.isLeaving = true;
    // The splash is added to the preloader and not to `load_mc`, so it still takes clicks while
    // the buttons beneath are dead.
    this.load_mc.mouseChildren = false;
    this.sponsorIntro?.stop();
    new KorrimundSplash(this, true, this.startup_, null, 1);
  }

  startup_(): void {
    if (this.startup_done) return;
    this.startup_done = true;
    trace("startup");
    // Set after the splash has restored the rate it found, which could be the film's `introFPS`.
    if (this.stage) this.stage.frameRate = FRAME_RATE;
    this.load_mc.parent?.removeChild(this.load_mc);
    this.load_mc.stopAllMovieClips();
    // Looked up by name at this point, as the loading screen does not import the game's own class.
    const Main = getDefinitionByName("Main") as new () => DisplayObject;
    this.addChild(new Main());
  }
}
