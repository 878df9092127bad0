import { register, trace } from "zovir/model";
import type { XML } from "zovir/xml";
import { Varnok } from "../../controls/sdk/Varnok";
import { keepPart2, LevelsInfo, levelAt, pagesOf, shownNumber } from "../levels/levelData";
import { settings } from "../settings";
import { BaseGame } from "../sound/BaseGame";
import { ScreenCredits } from "./ScreenCredits";
import { ScreenLevel } from "./ScreenLevel";
import { ScreenMapNew } from "./ScreenMapNew";
import { ScreenMenu } from "./ScreenMenu";

const PART = {
  1: { totalLevels: 20, skipStageNames: 0, skipComics: 0 },
  2: { totalLevels: 23, skipStageNames: 3, skipComics: 3 },
} as const;

/** The one object that outlives all screens: progress, and the way from screen to screen. */
export class Game extends BaseGame {
  static override iAm: Game;

  readonly totalLevels: number;
  readonly skipStageNames: number;
  readonly skipComics: number;
  readonly isSponsor = settings.isSponsor;
  numberLevel = 1;
  doneLevels = 1;

  static {
    register(Game, "VurArev::Game");
  }

  constructor() {
    super(`3Wumbas_${settings.partNo}`);
    Game.iAm = this;
    const part = PART[settings.partNo === 2 ? 2 : 1];
    this.totalLevels = part.totalLevels;
    this.skipStageNames = part.skipStageNames;
    this.skipComics = part.skipComics;
    this.levelsData = LevelsInfo.levelInfo;
    if (settings.partNo === 2) keepPart2(this.levelsData, this.totalLevels);
    this.readProgress();
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (on) this.goScreenMenu(true);
  }

  /** Saves may come from elsewhere, and later than the game: the further one counts. */
  readProgress(): void {
    const first = settings.startLevel + 1;
    this.numberLevel = this._levelNumber(this.saver.getData("numberLevel", first), first);
    this.doneLevels = Math.max(
      this.doneLevels,
      this._levelNumber(this.saver.getData("doneLevels", 1), 1),
    );
  }

  private _levelNumber(saved: unknown, first: number): number {
    const number = Number(saved);
    return Number.isInteger(number) && number >= first && number <= this.totalLevels
      ? number
      : first;
  }

  getLevelXml(level: number): XML | null {
    return levelAt(this.levelsData, level);
  }

  createLevelsMap(): XML[][] {
    return pagesOf(this.levelsData, settings.K_LEVEL_BTNS);
  }

  /** The number that the player reads: comics have none. */
  getRealLevelNumer(level = this.numberLevel): number {
    return shownNumber(this.levelsData, level);
  }

  goScreenMenu(isFirst = false): void {
    this.goFrame(new ScreenMenu(isFirst));
    this.playMenuSoundMusic();
  }

  goScreenMapNew(): void {
    this.goFrame(new ScreenMapNew());
  }

  goScreenCredits(): void {
    this.goFrame(new ScreenCredits());
  }

  /** Starts the level, or the present one again. After the last one the story is over. */
  goScreenGame(level = this.numberLevel): void {
    this.numberLevel = level;
    if (level > this.totalLevels) {
      this.goScreenMenu();
      this.numberLevel = 1;
      this.saver.setData("numberLevel", 1);
      return;
    }
    this.saver.setData("numberLevel", level);
    this.doneLevels = Math.max(this.doneLevels, level);
    this.saver.setData("doneLevels", this.doneLevels);
    // The menu's music would go on otherwise.
    this.stopMusic(false);
    this.goFrame(new ScreenLevel(level));
    if (this.stage) this.stage.focus = null;
  }

  gotoSponsor(_kind: string | null = null): void {
    Varnok.ui.openElement(Varnok.UIElements.MORE_GAMES);
  }

  /** For statistics; nobody collects them yet. */
  trackLevelStart(): void {
    trace(`level ${this.numberLevel} starts`);
  }

  trackLevelGood(seconds: number): void {
    trace(`level ${this.numberLevel} is won after ${seconds} s`);
  }

  trackLevelBad(isLost: boolean): void {
    trace(`level ${this.numberLevel} ${isLost ? "is lost" : "starts again"}`);
  }
}
