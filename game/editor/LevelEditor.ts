import type { MovieClip } from "zovir/display";
import { Event, MouseEvent } from "zovir/events";
import { GlowFilter } from "zovir/filters";
import { register, trace, whenLibraryReady } from "zovir/model";
import { System } from "zovir/system";
import { XML } from "zovir/xml";
import { Base } from "../framework/Base";
import { WorkZone } from "../levels/WorkZone";
import type { PhysicsMovie } from "../physics/PhysicsMovie";
import type { Game } from "../screens/Game";
import { create } from "../symbols/create";
import { WumbasLib } from "../symbols/WumbasLib";
import { EditPanel } from "./EditPanel";
import {
  moveChild,
  propertiesOf,
  removeChild,
  setProperties,
  setProperty,
  takeChanges,
} from "./levelText";

const BUTTON = { x: 620, y: 60 };
const MIDDLE = { x: 325, y: 250 };
/** No element is selected: the panel shows the level itself. */
const LEVEL = -1;
/** The background has a button of its own, and nobody reads the other one. */
const HIDDEN = ["backFrame", "quality"];
const SHAPES_ALPHA = 0.35;
const ELEMENTS = Object.keys(WumbasLib.symbols)
  .filter((symbol) => symbol.startsWith("el_"))
  .map((symbol) => symbol.slice("el_".length))
  .sort();

/**
 * The studio's level editor, which lies over each level. It changes nothing but the level's node, and
 * has the game build the level anew from it each time: what one sees is what players will get.
 */
export class LevelEditor extends Base {
  private _button: MovieClip | null = null;
  private readonly _panel: EditPanel;
  private readonly _past: string[] = [];
  private _isOn = false;
  private _selected = LEVEL;
  /** Those of the level's nodes, in the same order. */
  private _elements: (PhysicsMovie | null)[] = [];
  /** The selected one, with the filters that are its own. */
  private _marked: (Pick<PhysicsMovie, "filters"> & { readonly element: PhysicsMovie }) | null =
    null;
  /** From the pointer to the origin of the element that it drags, and what that said of itself before. */
  private _grip: { readonly x: number; readonly y: number; readonly info: XML } | null = null;

  static {
    register(LevelEditor, "VurArev::LevelEditor");
  }

  constructor(private readonly _game: Game) {
    super();
    // The story begins before the drawings of levels are there.
    whenLibraryReady("WumbasLib").then(() => {
      this._button = this.addChildExt(this, create("edit_btn_clip"), BUTTON.x, BUTTON.y);
      this._button.buttonMode = true;
      this._button.addEventListener(MouseEvent.CLICK, this.editBtnClick);
    });
    const commands = {
      delete: () => this._change((level) => removeChild(level, this._selected)),
      double: () => this._double(),
      "to the back": () => this._changeDepth(-1),
      "to the front": () => this._changeDepth(1),
      mirror: () => this._scale((x, y) => [-x, y]),
      "x = y": () => this._scale((_, y) => [y, y]),
      "y = x": () => this._scale((x) => [x, x]),
      background: () => this._changeBackground(),
      undo: () => this._undo(),
      play: () => this.editBtnClick(),
    };
    const entries = {
      onProperties: (text: string) => this._change(() => this._setProperties(text)),
      onDensity: (text: string) => this._change(() => this._setDensity(text)),
      onNode: (text: string) => this._change(() => this._replace(text)),
      onAdd: (id: string) => this._add(new XML(`<${id} x="${MIDDLE.x}" y="${MIDDLE.y}"/>`)),
      onLevel: (level: number) => {
        this._game.getLevelXml(level);
        this._past.length = 0;
        this._selected = LEVEL;
        this._game.goScreenGame(level);
      },
    };
    this._panel = new EditPanel(entries, commands, ELEMENTS);
  }

  private get _level(): XML {
    return this._game.getLevelXml(this._game.numberLevel);
  }

  private get _node(): XML | null {
    return [...this._level.elements()][this._selected] ?? null;
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    if (on && this._isOn) this._begin();
    if (!this.stage || !this._isOn) return;
    this.addRemEvList(WorkZone.iAm, MouseEvent.MOUSE_DOWN, this.onPress, on);
    this.addRemEvList(this.stage, MouseEvent.MOUSE_MOVE, this.onDrag, on);
    this.addRemEvList(this.stage, MouseEvent.MOUSE_UP, this.onDrop, on);
  }

  /** To the editor and back to the game; the level's node is then on the clipboard. */
  editBtnClick(): void {
    this._isOn = !this._isOn;
    this._button?.gotoAndStop(this._isOn ? 2 : 1);
    if (this._isOn) this._past.length = 0;
    else {
      this._panel.removeMe();
      const text = `${this._level.toXMLString()}\n`;
      trace(text);
      System.setClipboard(text);
    }
    this._game.goScreenGame();
  }

  /** Takes the new level as it was built, before anything in it has moved. */
  private _begin(): void {
    const zone = WorkZone.iAm;
    zone.isEditLevel = true;
    zone.removePaper();
    this._game.stopMusic(false);
    this._game.stopSounds(false);
    this._elements = elementsOf(this._level, zone.physObjs);
    zone.removeEventListener(Event.ENTER_FRAME, zone.showWorld);
    zone.removeEventListener(Event.ENTER_FRAME, zone.onEF);
    for (const element of zone.physObjs) {
      element.setEventListeners(false);
      if (this._elements.includes(element)) showWhole(element);
      else element.setMouseEnbl(false);
    }
    this.addChild(this._panel);
    this._show();
  }

  private _show(): void {
    const { _node: node, _level: level, _game: game } = this;
    this._mark(this._elements[this._selected] ?? null);
    this._panel.showProps(game.numberLevel, {
      kind: node ? String(node.localName()) : `level ${game.part.names[game.numberLevel - 1]}`,
      properties: node ? propertiesOf(node) : propertiesOf(level, HIDDEN),
      known: this._elements[this._selected]?.objInfoParams ?? [],
      density: this._elements[this._selected]?.myDensity ?? null,
      node: level.toXMLString(),
    });
  }

  private _mark(element: PhysicsMovie | null): void {
    if (this._marked) this._marked.element.filters = this._marked.filters;
    this._marked = element && { element, filters: element.filters };
    if (element) element.filters = [...(element.filters ?? []), new GlowFilter(0xff0000, 1, 8, 8)];
  }

  /* The pointer. */

  /** What is small lies before what is large, or could not be reached: texts have wide borders. */
  onPress(): void {
    const { mouseX = 0, mouseY = 0 } = this.stage ?? {};
    const size = ({ width, height }: PhysicsMovie): number => width * height;
    const [pressed] = this._elements
      .filter((one) => one !== null)
      .filter((one) => one.visible && one.hitTestPoint(mouseX, mouseY, true))
      .sort((one, other) => size(one) - size(other));
    this._selected = pressed ? this._elements.indexOf(pressed) : LEVEL;
    const info = pressed?.getObjectInfo();
    this._grip = info ? { x: pressed.x - this.mouseX, y: pressed.y - this.mouseY, info } : null;
    this._show();
  }

  onDrag(): void {
    const element = this._elements[this._selected];
    if (!element || !this._grip) return;
    element.x = Math.round(this.mouseX + this._grip.x);
    element.y = Math.round(this.mouseY + this._grip.y);
  }

  onDrop(): void {
    const { _node: node, _grip: grip } = this;
    const now = this._elements[this._selected]?.getObjectInfo();
    this._grip = null;
    if (node && grip && now) this._change(() => takeChanges(node, grip.info, now));
  }

  /* Changes. */

  private _change(change: (level: XML) => unknown): void {
    const before = this._level.toXMLString();
    change(this._level);
    if (this._level.toXMLString() === before) return;
    this._past.push(before);
    this._game.goScreenGame();
  }

  private _undo(): void {
    const before = this._past.pop();
    if (before === undefined) return;
    this._replace(before);
    this._game.goScreenGame();
  }

  private _replace(text: string): void {
    this._game.levelsData.replace(this._game.numberLevel - 1, new XML(text));
  }

  private _setProperties(text: string): void {
    if (this._node) setProperties(this._node, text);
    else setProperties(this._level, text, HIDDEN);
  }

  private _setDensity(text: string): void {
    if (this._node) setProperty(this._node, "myDensity", text);
  }

  private _add(node: XML): void {
    this._selected = this._level.elements().length();
    this._change((level) => level.appendChild(node));
  }

  private _double(): void {
    if (this._node) this._add(this._node.copy());
  }

  private _changeDepth(step: number): void {
    const from = this._selected;
    this._change((level) => {
      if (moveChild(level, from, from + step)) this._selected += step;
    });
  }

  private _scale(scaled: (x: number, y: number) => readonly [number, number]): void {
    const { _node: node } = this;
    if (!node) return;
    const of = (name: string): number => Number(node.attribute(name).toString() || 1);
    const [x, y] = scaled(of("scaleX"), of("scaleY"));
    this._change(() => {
      setProperty(node, "scaleX", x);
      setProperty(node, "scaleY", y);
    });
  }

  private _changeBackground(): void {
    const { currentFrame, totalFrames } = WorkZone.iAm.levelFonMc;
    this._change((level) => setProperty(level, "backFrame", (currentFrame % totalFrames) + 1));
  }
}

/** Elements stand in the order of their nodes, but a node may have none, and some bring others. */
function elementsOf(level: XML, built: readonly PhysicsMovie[]): (PhysicsMovie | null)[] {
  let from = 0;
  return [...level.elements()].map((node) => {
    const at = built.findIndex((one, i) => i >= from && one.classS === String(node.localName()));
    if (at < 0) return null;
    from = at + 1;
    return built[at];
  });
}

/** What players never see can be taken hold of, too. */
function showWhole(element: PhysicsMovie): void {
  element.makeEditable();
  element.setMouseEnbl(true);
  element.alpha = 1;
  for (const shape of element.myShapeMcs) {
    shape.visible = true;
    shape.alpha = SHAPES_ALPHA;
  }
}
