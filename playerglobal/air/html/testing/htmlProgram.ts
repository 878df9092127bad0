/** A program for tests of web pages on the stage: one page, of an engine that writes down its input. */
import "../../../startup/asc";
import "../../../startup/stage";
import { Point } from "../../../display/geometry/Point";
import { Sprite } from "../../../display/Sprite";
import { register } from "../../../kernel/register";
import { type HTMLEngine, type HTMLMenuItem, type HTMLPage, provideService } from "../../services";
import { HTMLLoader } from "../HTMLLoader";

declare global {
  var loader: HTMLLoader;
  /** Each call with its values; flags that are set appear as 1. */
  var heard: string[];
}
globalThis.heard = [];

const note =
  (name: string) =>
  (...values: readonly unknown[]): boolean => {
    const texts = values.map((value) => (typeof value === "boolean" ? Number(value) : value));
    heard.push(`${name} ${texts.join()}`);
    return false;
  };

const page: HTMLPage = {
  window: null,
  loadString: note("load"),
  resize: note("resize"),
  paint: (pixels, rect) => {
    pixels.fillRect(rect, 0xff00ff00);
  },
  setIsRootContent: note("root"),
  requestFocus: () => {
    loader.stage!.focus = loader;
  },
  toScreen: ({ x, y }) => new Point(x + 1000, y + 2000),
  focusIn: note("focusIn"),
  focusOut: note("focusOut"),
  command: note("command"),
  textInput: note("text"),
  contextMenu(...place) {
    note("menu")(...place);
    const item = (title: string, more: Partial<HTMLMenuItem> = {}): HTMLMenuItem => {
      return {
        title,
        separator: false,
        enabled: true,
        select: () => note("chosen")(title),
        ...more,
      };
    };
    const search = item("Search for <b>", { subMenu: [item("Here"), item("Elsewhere")] });
    return [item("Back", { enabled: false }), item("", { separator: true }), search];
  },
  mouseMove: note("move"),
  mouseOut: note("out"),
  mouseWheel: note("wheel"),
  mouseDown: note("down"),
  mouseUp: note("up"),
  keyDown: note("keyDown"),
  keyUp: note("keyUp"),
  drag: note("drag"),
};

export class Main extends Sprite {
  static {
    register(Main, "Main");
  }

  constructor() {
    super();
    const engine = { createPage: () => page } as unknown as HTMLEngine;
    provideService("html", engine);
    globalThis.loader = new HTMLLoader();
    loader.x = 100;
    loader.y = 50;
    loader.width = 300;
    loader.height = 200;
    this.addChild(loader);
  }
}
