import { type MovieClip, Shape } from "zovir/display";
import { MouseEvent } from "zovir/events";
import { DropShadowFilter, GlowFilter } from "zovir/filters";
import { Point } from "zovir/geom";
import { Base } from "../framework/Base";
import { usesFinger } from "../framework/finger";
import { thumb } from "../framework/thumbs";
import { create } from "../symbols/create";
import type { CharacterHero } from "./CharacterHero";
import { doAct, isAvailable } from "./jointActions";
import { findClear, isClear, pointedFriend, whatToSee, whatToTap } from "./sight";

interface Icon {
  readonly clip: MovieClip & { readonly down_mc: MovieClip };
  readonly action: string;
}

/** Of a picture, as drawn and as small as it is still clear, in pixels; a thumb needs more on a phone. */
const SIZE = { drawn: 58, least: 48 };
/** Heads and hands reach over its edge. */
const ROOM = 1.28;
/** In frames: at rest for so long, he offers them again. One who is about to jump is tapped there. */
const AGAIN = 48;
const SHADOW = new DropShadowFilter(0, 270, 0x666666, 0.4, 1.2, 1.2, 3, 3);
/** Of the one who was chosen: nothing else around him is so yellow. */
const CHOSEN = 0xffe13a;
const [GLOW, CHOSEN_GLOW] = [0xffffff, CHOSEN].map(
  (colour) => new GlowFilter(colour, 0.9, 3, 3, 3, 3),
);

/** What is shown around a hero: rings at his feet, pictures over his head, a glow. */
export class HeroSigns {
  /** Pressing it calls the others back. */
  readonly onePlace = create("mc_wumbaOnePlace");
  /** How many joint actions are offered now. */
  kActivities = 0;
  private readonly _one = ring(CHOSEN, 1, 5);
  private readonly _along = ring(0xffffff, 0.5, 2);
  private readonly _plate = new Base();
  private readonly _icons: readonly Icon[];
  /** Of the pictures, from his middle. */
  private readonly _place = new Point();
  private _glow: GlowFilter | null = null;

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
    const { radius } = this._hero;
    for (const below of [this._one, this._along, this.onePlace]) below.y = radius;
  }

  update(): void {
    const hero = this._hero;
    this._offerActions();
    const isAlone = hero.isOneSelected && !hero.killed && !hero.isSpecialState;
    show(this._one, isAlone && !hero.isFlying);
    show(this.onePlace, isAlone);
    show(this._along, !isAlone && hero.isStanding && this._isCalled());
    const glow = isAlone ? CHOSEN_GLOW : this._isPointedAt() ? GLOW : null;
    if (glow === this._glow) return;
    this._glow = glow;
    hero.myMC.filters = glow ? [glow, SHADOW] : [SHADOW];
  }

  /** Who goes where a mouse points. A finger does not say that before it presses. */
  private _isCalled(): boolean {
    const { currentWumba: leader } = this._hero.physWorld;
    if (!leader || usesFinger() || leader.hint === "" || leader.hint === "onWumba") return false;
    const group = leader.isOneSelected ? null : leader.myDynamicGroup;
    return this._hero === leader || (!!group && this._hero.myDynamicGroup === group);
  }

  /** By a mouse: a finger is gone again. */
  private _isPointedAt(): boolean {
    const { wumbas, objectUnderMouse } = this._hero.physWorld;
    const over = wumbas.find((one) => one === objectUnderMouse);
    return !!over && !usesFinger() && pointedFriend(over) === this._hero;
  }

  private _offerActions(): void {
    const hero = this._hero;
    const isDue = hero.isActionSelected || hero.framesInState > AGAIN;
    const isOpen = hero.isOneSelected && isDue && hero.isStanding && !hero.killed;
    this.kActivities = 0;
    for (const { clip, action } of this._icons) {
      const isOffered = isOpen && isAvailable(hero, action);
      if (isOffered) this.kActivities++;
      if (isOffered && !clip.visible) {
        clip.down_mc.gotoAndStop("up");
        this._place.setTo(0, 0);
      }
      show(clip, isOffered);
    }
    if (this.kActivities > 0) this._placeActions();
  }

  /** Where they hide nothing. They stay there as long as that is so. */
  private _placeActions(): void {
    const { scaleX, x, y, physWorld, traits } = this._hero;
    const { _plate: plate, _place: place } = this;
    const size = Math.max(SIZE.least, thumb());
    const room = size * ROOM;
    const boxes = [...whatToSee(physWorld), ...whatToTap(physWorld)];
    if (!isClear(x + place.x, y + place.y, room, boxes)) {
      const clear = findClear(x, y - traits.height - room / 2, room, boxes);
      place.setTo(clear.x - x, clear.y - y);
    }
    // The hero turns round, his pictures do not.
    plate.x = place.x * scaleX;
    plate.y = place.y;
    plate.scaleY = size / SIZE.drawn;
    plate.scaleX = plate.scaleY * scaleX;
  }
}

function show(sign: Shape | MovieClip, on: boolean): void {
  if (sign.visible !== on) sign.visible = on;
}

/** With a dark edge, for snow and sand. */
function ring(colour: number, alpha: number, thickness: number): Shape {
  const shape = new Shape();
  for (const [line, width] of [
    [0x3f1b45, thickness + 3],
    [colour, thickness],
  ]) {
    shape.graphics.lineStyle(width, line);
    shape.graphics.drawEllipse(-24, -6, 48, 12);
  }
  shape.alpha = alpha;
  return shape;
}
