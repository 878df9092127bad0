import { register } from "zovir/model";
import { Base } from "../framework/Base";
import { DENSITIES } from "../symbols/innerClips";

const STYLE = `
  .edit-panel { position: fixed; left: 8px; top: 60px; width: 250px; z-index: 100; padding: 6px;
    font: 12px sans-serif; background: #fff3d2e6; border-radius: 6px; user-select: none }
  .edit-panel h1 { margin: 0 0 4px; font-size: 14px; cursor: move; touch-action: none }
  .edit-panel :is(input, textarea, select) { display: block; width: 100%; margin: 3px 0;
    box-sizing: border-box; font: 12px monospace; user-select: text }
  .edit-panel textarea { height: 70px }
  .edit-panel output { display: block; color: #b00 }
`;

/** What the panel shows. */
export interface Shown {
  /** An element's name, or "level" and the name of its file. */
  readonly kind: string;
  /** Its properties, and those that it has besides. */
  readonly properties: string;
  readonly known: readonly string[];
  /** Null for the level. */
  readonly density: number | null;
  /** The node of the whole level. */
  readonly node: string;
}

/** What the buttons do, by the text on them. */
export type Commands = Readonly<Record<string, () => void>>;

/** What the player changes by typing and choosing. */
export interface Entries {
  onProperties(text: string): void;
  onDensity(text: string): void;
  onNode(text: string): void;
  onAdd(id: string): void;
  onLevel(level: number): void;
}

/**
 * The editor's panel. It is a piece of the page beside the stage, since it is made of text to be typed,
 * and there for as long as it is on the stage.
 */
export class EditPanel extends Base {
  private readonly _body = document.createElement("form");
  private readonly _kind = document.createElement("h1");
  private readonly _fault = document.createElement("output");
  private readonly _known = document.createElement("small");
  private readonly _level = this._entry("input", (text) => this._entries.onLevel(Number(text)));
  private readonly _properties = this._entry("textarea", (text) =>
    this._entries.onProperties(text),
  );
  private readonly _density = this._entry("input", (text) => this._entries.onDensity(text));
  private readonly _node = this._entry("textarea", (text) => this._entries.onNode(text));
  private readonly _add = this._entry("select", (id) => this._entries.onAdd(id));

  static {
    register(EditPanel, "VurArev.MyPhysics::EditPanel");
  }

  constructor(
    private readonly _entries: Entries,
    commands: Commands,
    addable: readonly string[],
  ) {
    super();
    this._body.className = "edit-panel";
    this._body.onsubmit = () => false;
    // The keys that are typed here are none of the game.
    for (const type of ["keydown", "keyup"]) {
      this._body.addEventListener(type, (event) => event.stopPropagation());
    }
    this._level.type = "number";
    this._add.append(new Option("add …", ""), ...addable.map((id) => new Option(id)));
    const buttons = Object.entries(commands).map(([name, run]) => {
      const button = document.createElement("button");
      button.type = "button";
      button.textContent = name;
      button.onclick = () => this._try(run);
      return button;
    });
    const style = document.createElement("style");
    style.textContent = STYLE;
    const densities = document.createElement("datalist");
    densities.id = "densities";
    densities.append(...DENSITIES.map((density) => new Option(String(density))));
    this._density.setAttribute("list", densities.id);
    this._density.placeholder = "density";
    const { _kind, _level, _properties, _known, _density, _add, _node, _fault } = this;
    this._body.append(style, densities, _kind, _level, _properties, _known, _density, _add);
    this._body.append(...buttons, _node, _fault);
    _kind.onpointerdown = (event) => _kind.setPointerCapture(event.pointerId);
    _kind.onpointermove = (event) => this._drag(event);
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    // Hidden, not taken away: a press that ends an entry has the level built anew, and is still to click.
    if (!this._body.isConnected) document.body.append(this._body);
    this._body.hidden = !on;
  }

  showProps(level: number, { kind, properties, known, density, node }: Shown): void {
    this._kind.textContent = kind;
    this._level.value = String(level);
    this._properties.value = properties;
    this._known.textContent = known.join(" ");
    this._density.value = String(density ?? "");
    this._density.disabled = density === null;
    this._node.value = node;
    this._add.value = "";
  }

  private _entry<K extends "input" | "textarea" | "select">(
    tag: K,
    onChange: (text: string) => void,
  ): HTMLElementTagNameMap[K] {
    const entry = document.createElement(tag);
    entry.onchange = () => this._try(() => onChange(entry.value));
    return entry;
  }

  /** Whoever types makes mistakes: they are told, and the level stays as it was. */
  private _try(change: () => void): void {
    this._fault.textContent = "";
    try {
      change();
    } catch (fault) {
      this._fault.textContent = String(fault);
    }
  }

  private _drag({ buttons, movementX, movementY }: PointerEvent): void {
    if (buttons === 0) return;
    const { style, offsetLeft, offsetTop } = this._body;
    style.left = `${offsetLeft + movementX}px`;
    style.top = `${offsetTop + movementY}px`;
  }
}
