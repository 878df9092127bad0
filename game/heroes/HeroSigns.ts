import { type MovieClip, Shape } from "zovir/display";
import { MouseEvent } from "zovir/events";
import { DropShadowFilter, GlowFilter } from "zovir/filters";
import { Base } from "../framework/Base";
import { create } from "../symbols/create";
import type { CharacterHero } from "./CharacterHero";
import { doAct, isAvailable } from "./jointActions";

interface Icon {
  readonly clip: MovieClip & { readonly down_mc: MovieClip };
  readonly action: string;
}

/** From the top of his head to the middle of the picture, in pixels. */
const ABOVE = 32;
const SHADOW = new DropShadowFilter(0, 270, 0x666666, 0.4, 1.2, 1.2, 3, 3);
const GLOW = new GlowFilter(0xffffff, 0.8, 3, 3, 2, 3);

/** What is shown around a hero: rings at his feet, pictures over his head, a glow. */
export class HeroSigns {
  /** Pressing it calls the others back. */
  readonly onePlace = create("mc_wumbaOnePlace");
  /** How many joint actions are offered now. */
  kActivities = 0;
  private readonly _one = ring(1, 3);
  private readonly _along = ring(0.5, 2);
  private readonly _plate = new Base();
  private readonly _icons: readonly Icon[];
  private _glows = false;

  constructor(private readonly _hero: CharacterHero) {
    const { onePlace, _one, _along, _plate } = this;
    onePlace.mouseChildren = false;
    onePlace.alpha = 0;
    for (const below of [_along, _one, onePlace]) {
      below.visible = false;
      _hero.addChildAt(below, 0);
    }
    _hero.myMC.filters = [SHADOW];
    this._icons = _hero.traits.actions.map((action) => this._addIcon(action));
    _hero.addChild(_plate);
  }

  private _addIcon(action: string): Icon {
    const clip = create("mc_actions_ico");
    clip.gotoAndStop(action);
    clip.down_mc.gotoAndStop("up");
    clip.mouseChildren = false;
    clip.buttonMode = true;
    clip.visible = false;
    this._plate.addChild(clip);
    const looks = { [MouseEvent.MOUSE_OVER]: "over", [MouseEvent.MOUSE_OUT]: "up" };
    for (const [type, look] of Object.entries(looks)) {
      clip.addEventListener(type, () => clip.down_mc.gotoAndStop(look));
    }
    clip.addEventListener(MouseEvent.MOUSE_DOWN, () => {
      clip.down_mc.gotoAndStop("down");
      doAct(this._hero, action);
    });
    return { clip, action };
  }

  /** The pictures over his head that can be pressed. */
  get offered(): MovieClip[] {
    return this._icons.map(({ clip }) => clip).filter(({ visible }) => visible);
  }

  /** The hero has his size. */
  place(): void {
    const { radius, traits } = this._hero;
    this._one.y = radius;
    this._along.y = radius;
    this._plate.y = -traits.height - ABOVE;
  }

  update(): void {
    const hero = this._hero;
    this._offerActions();
    const isAlone = hero.isOneSelected && !hero.killed && !hero.isSpecialState;
    show(this._one, isAlone && !hero.isFlying);
    show(this.onePlace, isAlone);
    const leader = hero.physWorld.currentWumba;
    const isAsked = !!leader?.hint && leader.hint !== "onWumba" && hero.isStanding;
    const isAlong =
      hero === leader || (!leader?.isOneSelected && hero.myDynamicGroup === leader?.myDynamicGroup);
    show(this._along, isAsked && isAlong && !isAlone);
    const glows = isAlone || hero.physWorld.objectUnderMouse === hero;
    if (glows === this._glows) return;
    this._glows = glows;
    hero.myMC.filters = glows ? [GLOW, SHADOW] : [SHADOW];
  }

  private _offerActions(): void {
    const hero = this._hero;
    const isOpen = hero.isActionSelected && hero.isStanding && !hero.killed;
    this.kActivities = 0;
    for (const { clip, action } of this._icons) {
      const isOffered = isOpen && isAvailable(hero, action);
      if (isOffered) this.kActivities++;
      if (isOffered && !clip.visible) clip.down_mc.gotoAndStop("up");
      show(clip, isOffered);
    }
    // The hero turns round, his pictures do not.
    if (this.kActivities > 0) this._plate.scaleX = hero.scaleX;
  }
}

function show(sign: Shape | MovieClip, on: boolean): void {
  if (sign.visible !== on) sign.visible = on;
}

/** With a dark edge, for snow and sand. */
function ring(alpha: number, thickness: number): Shape {
  const shape = new Shape();
  for (const [colour, width] of [
    [0x3f1b45, thickness + 3],
    [0xffffff, thickness],
  ]) {
    shape.graphics.lineStyle(width, colour);
    shape.graphics.drawEllipse(-24, -6, 48, 12);
  }
  shape.alpha = alpha;
  return shape;
}
