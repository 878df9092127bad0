/*
 * Lays out a button for each level of the game's map and starts the level whose button is clicked.
 * The buttons are made when the listeners are first switched on, and the map from button to level
 * number is what both the listeners and the click handler go by.
 */
import type { DisplayObject } from "zovir/display";
import { MouseEvent } from "zovir/events";
import { DropShadowFilter } from "zovir/filters";
import { register } from "zovir/model";
import type { TextField } from "zovir/text";
import { BaseScreen } from "../framework/BaseScreen";
import { isComic, textOf } from "../levels/levelData";
import { create } from "../symbols/create";
import type { Game } from "./Game";

const FIRST = { x: 200, y: 120 };
const DISTANCE = 50;
const TIPS = { x: 90, y: 107 };

/** A plain map for developers: all pages at once, a row for each. */
export class ScreenMap extends BaseScreen {
  private readonly allLevelBtns = new Map<DisplayObject, number>();

  static {
    register(ScreenMap, "VurArev.Screens::ScreenMap");
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    // An empty map means that nothing is built yet; a later switch only adds or removes listeners.
    if (on && this.allLevelBtns.size === 0) {
      this.addChild(create("ClipScreenMap"));
      this.createLevelButtons();
      this.addChildExt(this, create("mc_devLevelTips"), TIPS.x, TIPS.y);
    }
    for (const button of this.allLevelBtns.keys()) {
      this.addRemEvList(button, MouseEvent.CLICK, this.onClickLevel, on);
    }
  }

  createLevelButtons(): void {
    const { numberLevel, createLevelsMap } = this.myGame as Game;
    for (const [row, page] of createLevelsMap().entries()) {
      for (const [column, node] of page.entries()) {
        // The third button of the second row stands at x 200 + 100 = 300 and y 120 + 50 = 170.
        const [x, y] = [FIRST.x + DISTANCE * column, FIRST.y + DISTANCE * row];
        const button = this.addChildExt(this, create("level_button"), x, y, 1);
        const text = button.getChildByName("numberTxt") as TextField;
        text.text = isComic(node) ? "C" : textOf(node, "backFrame");
        button.mouseChildren = false;
        // The size is read before the button goes in, so numbers run from 1 over all pages, comics
        // included. In the next line it equals the number just given.
        this.allLevelBtns.set(button, this.allLevelBtns.size + 1);
        if (this.allLevelBtns.size === numberLevel) button.filters = [new DropShadowFilter(0)];
      }
    }
  }

  onClickLevel({ currentTarget }: MouseEvent): void {
    const level = this.allLevelBtns.get(currentTarget as DisplayObject);
    if (level) (this.myGame as Game).goScreenGame(level);
  }
}
