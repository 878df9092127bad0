/*
 * Checks that GameCursor turns a clip's labelled frames into cursors for the system. Arrows stands
 * in for the drawn clip, and a spy on Mouse.registerCursor catches what would be handed over. The
 * test then reads pixels from those pictures, so scale and offset are judged by what was really
 * drawn.
 */
import { expect, test, vi } from "vitest";
import { type BitmapData, MovieClip, Shape, Sprite } from "zovir/display";
import { Mouse } from "zovir/ui";
import { openContext } from "../../playerglobal/render/testing";
import { GameCursor } from "./GameCursor";

/** Two views of 10 × 10 in one colour each. */
class Arrows extends MovieClip {
  private _frame = 1;

  constructor() {
    super();
    this.addChild(new Shape());
    this.gotoAndStop(1);
  }

  override get totalFrames(): number {
    return 2;
  }

  override get currentFrameLabel(): string {
    return ["arrow", "hand"][this._frame - 1];
  }

  override gotoAndStop(frame: number | string): void {
    this._frame = Number(frame);
    const { graphics } = this.getChildAt(0) as Shape;
    graphics.clear();
    graphics.beginFill([0xff0000, 0x0000ff][this._frame - 1]);
    graphics.drawRect(0, 0, 10, 10);
  }
}

test("each view of the clip becomes a cursor of the system", () => {
  const ctx = openContext(2, 64, 64);
  const registered = vi.spyOn(Mouse, "registerCursor").mockReturnValue();
  const cursor = new GameCursor(new Sprite());
  const views = { _default: { x: 4 }, hand: { s: 2, all: 1 } };
  cursor.useNativeMouse(Arrows, 1, views, "arrow");
  // Samples x = 2, 6 and 18 in the row y = 5. "arrow" takes _default and its square covers 4 to
  // 14, so only 6 is red. "hand" is doubled to 20 wide and is blue at all three; its all: 1 adds
  // the frame number to the name.
  const seen = registered.mock.calls.map(([name, { data }]) => {
    const picture = data![0] as unknown as BitmapData;
    return [name, ...[2, 6, 18].map((x) => picture.getPixel(x, 5).toString(16))];
  });
  ctx.context().dispose();
  expect(seen).toEqual([
    ["arrow", "0", "ff0000", "0"],
    ["hand1", "ff", "ff", "ff"],
  ]);
});
