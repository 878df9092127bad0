import { SimpleButton } from "zovir/display";
import { Error } from "zovir/errors";
import { MouseEvent } from "zovir/events";
import { libraryReady, register, trace, whenLibraryReady } from "zovir/model";
import { navigateToURL, URLRequest } from "zovir/net";
import type { XML } from "zovir/xml";
import { Varnok } from "../../controls/sdk/Varnok";
import { count } from "../branding/counting";
import { FostikApi } from "../branding/FostikApi";
import { SponsorScores, type Standing } from "../branding/SponsorScores";
import { gamesPage } from "../branding/sponsorPages";
import { Base } from "../framework/Base";
import { language } from "../framework/Texts";
import { prepareLevels } from "../levels/levelAhead";
import {
  backFrameOf,
  beginAtPart,
  isComic,
  isHidden,
  LevelsInfo,
  levelAt,
  libraryOf,
  type Part,
  pagesOf,
  savedLevels,
  shownNumber,
} from "../levels/levelData";
import { markWins, Progress } from "../progress/Progress";
import { Saver } from "../progress/Saver";
import { type Account, SharedObjectProxy } from "../progress/SharedObjectProxy";
import { settings } from "../settings";
import { BaseGame } from "../sound/BaseGame";
import { ScreenCredits } from "./ScreenCredits";
import { ScreenLevel } from "./ScreenLevel";
import { ScreenLoading } from "./ScreenLoading";
import { ScreenMapNew } from "./ScreenMapNew";
import { ScreenMenu } from "./ScreenMenu";

/** The one object that outlives all screens: progress, and the way from screen to screen. */
export class Game extends BaseGame {
  static override iAm: Game;

  override readonly levelsData = LevelsInfo.levelInfo;
  readonly part: Part;
  readonly isSponsor = settings.isSponsor;
  /** The publisher's buttons can be shown. */
  hasServices = false;
  numberLevel = 1;
  doneLevels = 1;
  private readonly _progress: Progress;
  private readonly _scores = new SponsorScores(this.saver, (frame) => {
    const levels = [...this.levelsData.children()];
    const place = levels.findIndex((node) => !isComic(node) && backFrameOf(node) === frame);
    return this._progress.numberOf(place + 1);
  });

  static {
    register(Game, "VurArev::Game");
  }

  static get partNo(): 1 | 2 {
    return settings.partNo;
  }

  constructor() {
    super(`3Wumbas_${settings.partNo}`);
    Game.iAm = this;
    this.part = beginAtPart(this.levelsData, settings.partNo, settings.K_LEVEL_BTNS);
    const levels = [...this.levelsData.children()].slice(0, this._lastLevel);
    this._progress = new Progress(
      this.saver,
      levels.map((node, i) => ({ number: this.part.savedNumbers[i], isComic: isComic(node) })),
    );
    // The player's account has copies of both parts' saved games.
    const other = settings.partNo === 1 ? 2 : 1;
    SharedObjectProxy.completeBy(`3Wumbas_${other}_game`, (copy) =>
      markWins(copy, savedLevels(other)),
    );
    this.readProgress();
    count("beginGame");
  }

  get totalLevels(): number {
    return this.part.totalLevels;
  }

  override connectUser(user: Account): void {
    const { numberLevel } = this;
    super.connectUser(user);
    this.readProgress();
    // Who plays stays at his level until it ends: what he does there counts for it.
    if (this.currentScreen instanceof ScreenLevel) this.numberLevel = numberLevel;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, MouseEvent.MOUSE_DOWN, this.onMyBtnDown, on);
    if (!on) return;
    trace("загрузка из встроенного XML");
    trace("isSkipTracking", settings.skipTracking);
    this._askSponsorPage();
    if (settings.isDevelop) this.goScreenGame();
    else this.goScreenMenu(true);
  }

  /** Some publishers know their players, and their pages tell the game. */
  private _askSponsorPage(): void {
    const { sponsorBranding: brand, hosts } = settings;
    if (brand?.sponsor === "pelbo" && hosts.pelbo.includes(location.host)) {
      brand.skipMoreGames = true;
    }
    if (brand?.sponsor !== "fostik") return;
    FostikApi.initWithZovirVars(this.root?.loaderInfo?.parameters ?? {});
    const { level, lang } = FostikApi;
    const number = this._progress.levelOf(level);
    if (number > 0) {
      this._progress.believe(number);
      this.readProgress();
    }
    if (lang === "en" || lang === "fr") language.current = lang;
  }

  /** Buttons are heard. Those with a sound of their own keep the event to themselves. */
  onMyBtnDown({ target }: MouseEvent): void {
    const isButton = target instanceof SimpleButton || (target instanceof Base && target.isButton);
    if (isButton) this.playSound("click_sound");
  }

  /** Saves may come from elsewhere, and later than the game: the further one counts. */
  readProgress(): void {
    const { level, furthest } = this._progress.read(settings.startLevel + 1);
    this.numberLevel = level;
    this.doneLevels = Math.max(this.doneLevels, furthest);
  }

  /** Developers play the levels of both parts in one go. */
  private get _lastLevel(): number {
    return settings.isDevelop ? this.levelsData.children().length() : this.totalLevels;
  }

  getLevelXml(level: number): XML {
    const node = levelAt(this.levelsData, level);
    if (!node) throw new Error(`There is no level ${level}.`);
    return node;
  }

  createLevelsMap(): XML[][] {
    return pagesOf(this.levelsData, settings.K_LEVEL_BTNS);
  }

  /** Its last comic has been seen, or is being seen. */
  get isStoryOver(): boolean {
    return this.doneLevels === this._lastLevel;
  }

  /** The number that the player reads: comics have none. */
  getRealLevelNumer(level = this.numberLevel): number {
    return shownNumber(this.levelsData, level);
  }

  /** From the menu to the map. New players have nothing to choose, and no map shows the story's end. */
  play(): void {
    const level = this.numberLevel === 1 ? this._nextPage : this.numberLevel;
    if (level === 1 || isHidden(this.getLevelXml(level))) this.goScreenGame(level);
    else this.goScreenMapNew();
  }

  /** The first one, or what the story has got since the player finished it. */
  private get _nextPage(): number {
    const unseen = [...this.levelsData.children()].slice(this.doneLevels, this.totalLevels);
    return unseen.length > 0 && unseen.every(isHidden) ? this.doneLevels + 1 : 1;
  }

  goScreenMenu(isFirst = false): void {
    this.goFrame(new ScreenMenu(isFirst));
    this.prepareLevels(this.numberLevel);
    this.playMenuSoundMusic();
  }

  goScreenMapNew(): void {
    this.goFrame(new ScreenMapNew());
    // The menu's music goes on, and begins for players who come from a level.
    this.playMenuSoundMusic();
    this.prepareLevels(this.numberLevel);
  }

  goScreenCredits(): void {
    this.goFrame(new ScreenCredits());
  }

  /** Starts the level, or the present one again. After the last one the story is over. */
  goScreenGame(level = this.numberLevel): void {
    this.numberLevel = level;
    if (level > this._lastLevel) {
      this._scores.onEnd(this._standing);
      count("trackTrusk", "GameEnd");
      this.goScreenMenu();
      this.numberLevel = 1;
      this.saveLevel(1);
      return;
    }
    if (level > this.doneLevels) this._progress.skipTo(level);
    this.saveLevel(level);
    this.trackAnyAction(0);
    // The menu's music would go on otherwise.
    this.stopMusic(false);
    const library = libraryOf(this.getLevelXml(level));
    if (libraryReady(library)) this._showLevel(level);
    else {
      const loading = new ScreenLoading(this.currentScreen);
      this.goFrame(loading);
      whenLibraryReady(library).then(() => {
        // The player may have gone elsewhere, even to another level that has to wait.
        if (this.currentScreen === loading) this._showLevel(level);
      });
    }
  }

  saveLevel(level: number): void {
    this.doneLevels = Math.max(this.doneLevels, Math.min(level, this._lastLevel));
    this._progress.save(level > this._lastLevel ? 1 : level, this.doneLevels);
  }

  isWon(level: number): boolean {
    return this._progress.isWon(level);
  }

  /** The next one is where the player is from now on, even if the page is closed before it begins. */
  passLevel(level: number, isWon: boolean): void {
    if (isWon) this._progress.win(level);
    else this._progress.skipTo(level + 1);
    this.saveLevel(level + 1);
  }

  /** These will most likely be opened next. */
  prepareLevels(...levels: number[]): void {
    const nodes = levels.flatMap((level) => levelAt(this.levelsData, level) ?? []);
    prepareLevels(nodes, this.screens_mc);
  }

  private _showLevel(level: number): void {
    this.goFrame(new ScreenLevel(level));
    if (this.stage) this.stage.focus = null;
    const isStory = isComic(this.getLevelXml(level));
    // While a story's first panel is read, there is time for the others.
    this.prepareLevels(...(isStory ? [level, level + 1] : []));
    count("alert", `> begin ${isStory ? "comix" : `level ${this.levelFrame}`}`);
  }

  /** Leads to the publisher's page, to the other part of the game, or to more games. */
  override gotoSponsor(kind: string | null = null): void {
    const { sponsorBranding: brand } = settings;
    // This one's logo leads nowhere: it has buttons of its own.
    if (brand?.sponsor === "dralogames" && kind === null) return;
    if (brand) BaseGame.goToLink(gamesPage(brand, kind));
    else if (kind === "3wumbas1" || kind === "3wumbas2") this._goToPart(kind.slice(-1));
    else Varnok.ui.openElement(Varnok.UIElements.MORE_GAMES);
  }

  /**
   * The other part has a saved game of its own, but the switches for sound hold there, too, and what the
   * page's address says of the player and his consent.
   */
  private _goToPart(part: string): void {
    const saver = new Saver(`3Wumbas_${part}`, "game");
    saver.setData("music", this.is_music);
    saver.setData("sound", this.is_sound);
    const query = new URLSearchParams(location.search);
    query.set("part", part);
    navigateToURL(new URLRequest(`?${query}`), "_self");
  }

  /** Publishers hear of a level by its background. */
  get levelFrame(): number {
    return backFrameOf(this.getLevelXml(Math.min(this.numberLevel, this._lastLevel)));
  }

  private get _standing(): Standing {
    return {
      levelFrame: this.levelFrame,
      level: this._progress.numberOf(this.numberLevel),
      levelsDone: this._progress.distanceOf(this.doneLevels),
      shownLevel: this.getRealLevelNumer(),
    };
  }

  /** The selected hero has begun to do something. */
  override trackAnyAction(count = 1): void {
    if (settings.sponsorBranding) this._scores.onAction(count, this._standing);
  }

  trackLevelStart(): void {
    trace(`level ${this.numberLevel} starts`);
  }

  trackLevelGood(seconds: number): void {
    trace("trackLevelGood", this.levelFrame, seconds);
    this._scores.onWin(seconds, this._standing);
    count("trackTrusk", "LevelComplete");
    count("endLevel", seconds, null, "seconds to WIN");
  }

  trackLevelBad(isLost: boolean): void {
    trace(`level ${this.numberLevel} ${isLost ? "is lost" : "starts again"}`);
  }
}
