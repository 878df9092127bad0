/*
 * Lets the player turn the pages of the map, look at a level's picture and start the level. One
 * set of buttons serves all pages: showStage works out the places of the page in showingStage,
 * dresses the buttons for them and chooses the resting picture. Pointing and clicking find their
 * level through those places. A page turn takes a print of the old page, calls showStage for the
 * new one and slides two prints while the real page is hidden. Switching the screen off ends the
 * slide and frees the bitmaps.
 */
import {
  Bitmap,
  BitmapData,
  type DisplayObject,
  type MovieClip,
  type SimpleButton,
  Sprite,
} from "zovir/display";
import { MouseEvent } from "zovir/events";
import { Matrix, Rectangle } from "zovir/geom";
import { register } from "zovir/model";
import type { XML } from "zovir/xml";
import { BtnLevel } from "../framework/BtnLevel";
import { AREA, Cor } from "../framework/Cor";
import { SponsorBtn } from "../framework/SponsorBtn";
import { Tweener } from "../framework/Tweener";
import { thumb } from "../framework/thumbs";
import { WumbasClickable } from "../framework/WumbasClickable";
import { backFrameOf, isComic, isHidden, textOf } from "../levels/levelData";
import { settings } from "../settings";
import type { SoundFabric } from "../sound/SoundFabric";
import { create } from "../symbols/create";
import { LangScreen } from "./LangScreen";
import { MapPicture } from "./MapPicture";
import { fitCloseButton } from "./roundButtons";

const COLUMNS = 3;
const CELL = { x: 41, y: 166, width: 78, height: 84 };
/** Comics have their pictures from this frame on. */
const COMICS = 40;
const FRIENDS = { x: 277, y: 436 };
/** What moves when the page is turned. */
const PAGE = new Rectangle(0, 150, AREA.width, 300);
/**
 * The arrow is drawn 46 high, and its lower edge must not pass 170 when it grows.
 */
const ARROW = { drawn: 46, y: 138, bottom: 170 };

/** A level on the page that is shown. */
interface Place {
  readonly node: XML;
  /** Counted from 1 over all pages. */
  readonly level: number;
  /** Of its picture. */
  readonly frame: number;
  /**
   * Buttons are used again on the next page, so only the place ties a button to its level.
   */
  readonly button: BtnLevel;
}

/** The map: a page of levels at a time, with a picture of the one that is pointed at. */
export class ScreenMapNew extends LangScreen {
  left_btn!: SimpleButton;
  right_btn!: SimpleButton;
  close_btn!: SimpleButton;
  levels_mc!: MovieClip;
  caps_mc!: MovieClip;
  private readonly levelBtns: BtnLevel[] = [];
  private readonly levelStage_mc = new Sprite();
  /**
   * Initialisers run after the base constructor, which has by then taken levels_mc from the drawn
   * screen.
   */
  private readonly picture = new MapPicture(this.levels_mc);
  private map: readonly (readonly XML[])[] = [];
  /**
   * Hidden levels are left out, so an index here is not the distance from the page's first level.
   */
  private places: readonly Place[] = [];
  /**
   * Counted from 0, within this part of the game.
   */
  private showingStage = 0;
  private addings_mc = new Sprite();
  /**
   * Set only while two pages slide.
   */
  private swapAnim_mc: Sprite | null = null;
  private torchSound: SoundFabric | null = null;

  static {
    register(ScreenMapNew, "VurArev.Screens::ScreenMapNew");
  }

  constructor() {
    super(create(settings.partNo === 1 ? "mc_mapScreen1" : "mc_mapScreen2"));
    this.i_mc.gotoAndStop(settings.partNo);
  }

  override setEventListeners(on: boolean): void {
    // Has to come before the base class, whose call of fit places the buttons made here.
    if (on) this.build();
    super.setEventListeners(on);
    for (const button of this.levelBtns) {
      this.addRemEvList(button, MouseEvent.MOUSE_OVER, this.onOverOut, on);
    }
    for (const arrow of [this.left_btn, this.right_btn]) {
      this.addRemEvList(arrow, MouseEvent.MOUSE_DOWN, this.onLeftRightDown, on);
    }
    if (settings.partNo === 2) {
      this.torchSound = this.game.playStopLoop(on, this.torchSound, "torch_loop vol=0.5");
    }
    // Comes after fit, since the signs for closed levels copy the position and scale of their
    // buttons.
    if (on) this.showStage();
    else {
      this.onCompleteSwap();
      this.picture.clear();
    }
  }

  private build(): void {
    this.addChildExt(this.i_mc, new WumbasClickable(settings.partNo), FRIENDS.x, FRIENDS.y);
    if (settings.isSponsor) this.addChild(new SponsorBtn(false));
    this.addChild(this.levelStage_mc);
    this.levelStage_mc.addChild(this.levels_mc);
    for (let i = 0; i < settings.K_LEVEL_BTNS; i++) {
      const button = new BtnLevel();
      button.num = i + 1;
      // The gaps between the buttons belong to them: thumbs are wide.
      button.graphics.beginFill(0, 0);
      button.graphics.drawRect(0, 0, CELL.width, CELL.height);
      this.levelStage_mc.addChild(button);
      this.levelBtns.push(button);
    }
    this.map = this.game.createLevelsMap();
    const { numberLevel } = this.game;
    // Finds the first page whose successor begins beyond the player's level. If there is none,
    // findIndex gives -1 and the first page is shown.
    this.showingStage = Math.max(
      0,
      this.map.findIndex((_, page) => numberLevel < this.firstOf(page + 1)),
    );
  }

  /** The number of a page's first level. */
  private firstOf(page: number): number {
    // With pages of 10 and 12 levels the answers are 1, 11 and 23; the last is one past the end,
    // which serves as the limit of the last page.
    return 1 + this.map.slice(0, page).reduce((sum, nodes) => sum + nodes.length, 0);
  }

  private isPlayable(page: number): boolean {
    // One level within totalLevels is enough to open a page; the others on it get a closed sign.
    return page >= 0 && page < this.map.length && this.firstOf(page) <= this.game.totalLevels;
  }

  private showStage(): void {
    const { game, showingStage } = this;
    // Frames count from 1 and run on from part to part: with 4 pages before this part, its first
    // page has frame 5.
    this.caps_mc.gotoAndStop(showingStage + 1 + game.part.pagesBefore);
    this.left_btn.visible = this.isPlayable(showingStage - 1);
    this.right_btn.visible = this.isPlayable(showingStage + 1);
    this.places = this.placeLevels();
    // Places may be fewer than buttons, so all are hidden first and showPlace brings back those in
    // use.
    for (const button of this.levelBtns) button.visible = false;
    this.addings_mc.parent?.removeChild(this.addings_mc);
    this.addings_mc = this.addChildExt(this.levelStage_mc, new Sprite());
    this.addings_mc.mouseEnabled = false;
    this.addings_mc.mouseChildren = false;
    for (const place of this.places) this.showPlace(place);
    this.rest();
  }

  private placeLevels(): Place[] {
    const { game, showingStage } = this;
    const first = this.firstOf(showingStage);
    // Each page before this one has opened with a comic.
    let comics = game.part.pagesBefore;
    const places: Place[] = [];
    for (const [i, node] of this.map[showingStage].entries()) {
      // The index goes on counting here, so later levels keep their numbers: if the second node of
      // a page that begins at 11 is hidden, the second button gets level 13.
      if (isHidden(node)) continue;
      // With 4 pages before this part, the page with index 2 gives its first comic 40 + 2 + 4 = 46
      // and the next one 47.
      const frame = isComic(node) ? COMICS + showingStage + comics++ : backFrameOf(node);
      // A page must not have more visible levels than there are buttons, or a place would be left
      // without one.
      places.push({ node, level: first + i, frame, button: this.levelBtns[places.length] });
    }
    return places;
  }

  private showPlace({ node, level, frame, button }: Place): void {
    const { game } = this;
    // The button stays hidden, and the sign takes its position and size.
    if (level > game.totalLevels) {
      this.addChildExt(this.addings_mc, create("closed_level"), button.x, button.y, button.scaleX);
      return;
    }
    button.visible = true;
    // This is the frame, not the level; a click asks the place for the level.
    button.num = frame;
    button.isWon = game.isWon(level);
    // Developers see the number of its background.
    if (!settings.isDevelop) {
      // The number is counted from the start of this part: a shown number of 25 with 20 levels
      // before gives 5.
      const number = game.getRealLevelNumer(level) - settings.prevLevels;
      button.displayNum = isComic(node) ? frame : number;
    }
    button.showNum(settings.isSponsor && level > Math.min(game.totalLevels, game.doneLevels));
  }

  /** The picture shows the level that the player has come to, his last comic, or another page's first level. */
  private rest(): void {
    const { places, game } = this;
    // A player at a hidden level stands at the place before it.
    const isHere = game.numberLevel < this.firstOf(this.showingStage + 1);
    const current = isHere ? places.findLastIndex(({ level }) => level <= game.numberLevel) : -1;
    if (current >= 0) places[current].button.showCurrent(true);
    const isLevel = ({ node }: Place): boolean => !isComic(node);
    // Looks from the player's place onwards for the first level that is no comic. If only comics
    // are left, it takes the current place, or the page's last one when current is -1. A page
    // without places gives undefined.
    const resting = places.slice(Math.max(0, current)).find(isLevel) ?? places.at(current);
    if (!resting) return;
    this.showPicture(resting);
    const ambience = textOf(resting.node, "sound_fon");
    if (ambience) game.playSound(ambience, Number.NaN, true, false, true);
  }

  /** A comic that the player has not come to yet does not tell its story here. */
  private showPicture({ node, level, frame }: Place): void {
    const isUntold = isComic(node) && level > this.game.doneLevels;
    this.picture.show(frame, isUntold ? null : node);
  }

  /** Answers whether there is such a page. */
  private moveScene(right: boolean): boolean {
    const direction = right ? 1 : -1;
    if (!this.isPlayable(this.showingStage + direction)) return false;
    // A slide may still be running, and swapAnim_mc can hold only one, so that one is ended and
    // its bitmaps are freed first.
    this.onCompleteSwap();
    // Has to be printed before showStage, which changes the very same buttons and picture.
    const before = this.printStage();
    this.showingStage += direction;
    this.showStage();
    this.doSwap(before, direction);
    return true;
  }

  /** The old page slides out of the window, and the new one in. */
  private doSwap(before: Bitmap, direction: 1 | -1): void {
    // The margin beside the game's area is added so that the old page leaves the window entirely.
    // With a distance of 700 the new page starts at 700 and ends at 0, while the old one ends at
    // -700; to the left the signs are reversed.
    const distance = (AREA.width + Cor.deltaX1) * direction;
    const pages = this.addChildExt(this, new Sprite());
    pages.mouseEnabled = false;
    pages.mouseChildren = false;
    this.addChildExt(pages, before);
    this.addChildExt(pages, this.printStage(), distance);
    this.swapAnim_mc = pages;
    // The prints stand in for the page, and its buttons take no clicks until the slide is over.
    this.levelStage_mc.visible = false;
    Tweener.add(pages, {
      x: -distance,
      time: 0.7,
      transition: "easeInOutCubic",
      onComplete: this.onCompleteSwap,
    });
  }

  onCompleteSwap(): void {
    const { swapAnim_mc: pages } = this;
    // The end of the slide, the next page turn and the closing of the screen all lead here, so
    // there may be nothing left to do.
    if (!pages) return;
    this.swapAnim_mc = null;
    Tweener.remove(pages);
    this.removeChild(pages);
    for (let i = 0; i < pages.numChildren; i++) {
      (pages.getChildAt(i) as Bitmap).bitmapData?.dispose();
    }
    this.levelStage_mc.visible = true;
  }

  /** The page as it is, as sharp as the window shows it. */
  private printStage(): Bitmap {
    const scale = Cor.gamepadScale;
    const { width, bottom } = PAGE;
    const picture = new BitmapData(Math.ceil(width * scale), Math.ceil(bottom * scale), true, 0);
    // The print starts at the top of the area, so it needs no shift when shown. At a scale of 2 it
    // is 900 pixels high, and only those from 300 to 900 are drawn; the rest stays transparent.
    const clip = new Rectangle(0, PAGE.y * scale, width * scale, PAGE.height * scale);
    picture.draw(this.levelStage_mc, new Matrix(scale, 0, 0, scale), null, null, clip, true);
    const bitmap = new Bitmap(picture, "auto", true);
    bitmap.scaleX = 1 / scale;
    bitmap.scaleY = 1 / scale;
    return bitmap;
  }

  /** On narrow pages the buttons grow and take the room between them and the picture. */
  override fit(): void {
    fitCloseButton(this.close_btn);
    // Buttons never shrink below their drawn size. A thumb of 97.5 gives a growth of 1.25, and the
    // columns begin at 41, 138.5 and 236.
    const growth = Math.max(1, thumb() / CELL.width);
    for (const [i, button] of this.levelBtns.entries()) {
      button.x = CELL.x + CELL.width * growth * (i % COLUMNS);
      button.y = CELL.y + CELL.height * Math.floor(i / COLUMNS);
      button.scaleX = growth;
      button.scaleY = growth;
    }
    for (const arrow of [this.left_btn, this.right_btn]) {
      const size = Math.max(ARROW.drawn, thumb());
      arrow.scaleX = size / ARROW.drawn;
      arrow.scaleY = arrow.scaleX;
      // Up to a size of 64 the arrow stays at 138; one of 80 moves up to 170 - 40 = 130.
      arrow.y = Math.min(ARROW.y, ARROW.bottom - size / 2);
    }
  }

  onOverOut(event: MouseEvent): void {
    // The listener sits on the button itself, so currentTarget is that button even if a child of
    // it was pointed at.
    const place = this.places.find(({ button }) => button === event.currentTarget);
    if (place) this.showPicture(place);
  }

  /** The arrows are heard when the page turns. */
  onLeftRightDown(event: MouseEvent): void {
    // Keeps the press from reaching the game's own listener, which would play the click sound.
    event.stopPropagation();
  }

  override onMyBtnClick(button: DisplayObject): void {
    super.onMyBtnClick(button);
    const { game, left_btn, right_btn } = this;
    if (button === this.close_btn) game.goScreenMenu(false);
    else if (button === left_btn || button === right_btn) {
      // At the first or last page nothing turns, and nothing is heard.
      if (this.moveScene(button === right_btn)) game.playSound("scrolling offset=0.01");
    } else {
      const place = this.places.find((each) => each.button === button);
      if (place?.button.buttonMode) game.goScreenGame(place.level);
    }
  }
}
