/*
 * Checks where DevArrows puts an icon that was set through ControlArrows. A small skin of four
 * square buttons gives known middles, and the icon's bounds are measured in the view, first
 * without a matrix and then with one.
 */
import { expect, test } from "vitest";
import { BitmapData, MovieClip, Sprite } from "zovir/display";
import { Matrix } from "zovir/geom";
import type { GUIModel } from "../models/GUIModel";
import { ControlArrows } from "../touch/ControlArrows";
import { DevArrows } from "./DevArrows";

/**
 * The corners of the buttons. Each is 20 wide and high, so the middle of btnRight is at 80 + 10,
 * 40 + 10.
 */
const PLACES = { btnUp: [40, 0], btnDown: [40, 80], btnLeft: [0, 40], btnRight: [80, 40] };

class Skin extends MovieClip {
  constructor() {
    super();
    for (const [name, [x, y]] of Object.entries(PLACES)) {
      const button = new MovieClip();
      button.graphics.beginFill(0);
      button.graphics.drawRect(0, 0, 20, 20);
      button.x = x;
      button.y = y;
      this.addChild(button);
      Object.assign(this, { [name]: button });
    }
  }
}

test("an icon lies on the middle of its key's button, and moves by its matrix", () => {
  const arrows = new ControlArrows();
  const gui = { graphicClass: Skin, angle: 0, isClear: false } as unknown as GUIModel;
  const view = new DevArrows(arrows.model, gui);
  const middle = (): number[] => {
    // The icon is expected as the last child, above the skin.
    const { x, y, width, height } = view.getChildAt(view.numChildren - 1).getBounds(view);
    return [x + width / 2, y + height / 2, width];
  };
  const { right } = arrows.model.buttons;
  arrows.setButtonIcon(right.keyCode, new BitmapData(8, 8, false, 0xff0000));
  expect(middle()).toEqual([90, 50, 8]);
  const star = new Sprite();
  star.graphics.beginFill(0);
  star.graphics.drawRect(0, 0, 6, 6);
  arrows.setButtonIcon(right.keyCode, star, new Matrix(2, 0, 0, 2, 3, 0));
  // The matrix doubles the width from 6 to 12 and moves the icon 3 to the right, from 90 to 93;
  // the middle stays the point that it is placed by.
  expect(middle()).toEqual([93, 50, 12]);
  // The second icon takes the place of the first and is not added to it.
  expect(view.numChildren).toBe(2);
});
