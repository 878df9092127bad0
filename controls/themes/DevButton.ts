import type { MovieClip } from "zovir/display";
import { GlowFilter } from "zovir/filters";
import { register } from "zovir/model";
import type { TextField } from "zovir/text";
import { EventsInternal } from "../events/EventsInternal";
import type { ControlModel } from "../models/ControlModel";
import type { GUIModel } from "../models/GUIModel";
import { Utils } from "../Utils";
import { BaseComponent } from "./BaseComponent";

interface Lettering {
  readonly color: number;
  readonly glow: number;
}

/** How a skin for keys is built; each of its frames has a label of its own. */
interface Labelled {
  readonly btn?: { readonly mcTF?: MovieClip & { readonly TF?: TextField } };
}

/** How many views there are of each kind of control. */
const counts = new Map<GUIModel, number>();

/** A button or a check box, with the name of its key. */
export class DevButton extends BaseComponent {
  private readonly _lettering: Lettering | null;

  static {
    register(DevButton, "com.varnokware.themes.developer::DevButton");
  }

  constructor(model: ControlModel, gui: GUIModel) {
    super(model, gui);
    const count = counts.get(gui) ?? 0;
    counts.set(gui, count + 1);
    this._lettering = letteringOf(gui, count);
    model.addEventListener(EventsInternal.CONTROL_BUTTON_KEY_CHANGE, this.refresh);
  }

  protected override paint(): void {
    super.paint();
    const label = (this.skin as Labelled).btn?.mcTF;
    if (label) this._write(label, Utils.codeToStr(this.model.keyCode));
  }

  /** The longer the name, the smaller the letters: there is a frame for each length. */
  private _write(label: MovieClip & { readonly TF?: TextField }, name: string): void {
    label.gotoAndStop(Math.max(Math.min(name.length, label.totalFrames), 1));
    if (label.TF && label.TF.text !== name) label.TF.text = name;
    if (this._lettering === null) return;
    if (label.TF) label.TF.textColor = this._lettering.color;
    const [glow] = label.filters;
    if (!(glow instanceof GlowFilter) || glow.color === this._lettering.glow) return;
    glow.color = this._lettering.glow;
    label.filters = [glow];
  }
}

/** Each view takes the next colours. */
function letteringOf({ textColors, textGlowColors }: GUIModel, count: number): Lettering | null {
  if (!textColors?.length || !textGlowColors?.length) return null;
  return {
    color: textColors[count % textColors.length],
    glow: textGlowColors[count % textGlowColors.length],
  };
}
