import { type MovieClip, Sprite } from "zovir/display";
import { MouseEvent } from "zovir/events";
import { DropShadowFilter, GlowFilter } from "zovir/filters";
import { Point } from "zovir/geom";
import { Base } from "../framework/Base";
import { usesFinger } from "../framework/finger";
import { thumb } from "../framework/thumbs";
import { pointedFriend } from "../guide/finger";
import { create } from "../symbols/create";
import type { CharacterHero } from "./CharacterHero";
import { doAct, isAvailable } from "./jointActions";
import { findClear, isClear, whatToSee, whatToTap } from "./sight";

interface Icon {
  readonly clip: MovieClip & { readonly down_mc: MovieClip };
  readonly action: string;
}

/** Of a picture, as drawn and as small as it is still clear, in pixels; a thumb needs more on a phone. */
const SIZE = { drawn: 58, least: 48 };
/** Heads and hands reach over its edge. */
const ROOM = 1.28;
/** They may stay so far behind him, or before him. */
const LEASH = 40;
/** In frames. */
const FADES = 12;
/** Size of a ring, frame by frame. */
const BOUNCE = [0.4, 0.9, 1.4, 1.6, 1.45, 1.2, 1.05];
/** Without a glow; under one it would not be seen. */
const SHADOW = new DropShadowFilter(0, 270, 0x666666, 0.4, 1.2, 1.2, 3, 3);
/** Of the one who was chosen: nothing else around him is so yellow. */
const CHOSEN = 0xffe13a;
const GLOW = new GlowFilter(0xffffff, 0.9, 3, 3, 3, 3);

/** What is shown around a hero: rings at his feet, pictures over his head, a glow. */
export class HeroSigns {
  /** How many joint actions are offered now. */
  kActivities = 0;
  private readonly _ring = drawRing();
  private readonly _plate = new Base();
  private readonly _icons: readonly Icon[];
  /** Of the pictures, from his middle. */
  private readonly _place = new Point();
  /** The same in the level, in the last frame. */
  private readonly _last = new Point();
  private _glow: GlowFilter | null = null;
  /** How many have one, if he has; and for how many frames that has been so. */
  private _led = 0;
  private _frames = 0;
  /** Since somebody asked for what the pictures show. */
  private _asked = BOUNCE.length;

  constructor(private readonly _hero: CharacterHero) {
    const { _ring, _plate } = this;
    // Who presses his ring means the ground, and whatever else lies there.
    _hero.mouseEnabled = false;
    _ring.visible = false;
    _hero.addChildAt(_ring, 0);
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
    clip.alpha = 0;
    this._plate.addChild(clip);
    const looks = { [MouseEvent.MOUSE_OVER]: "over", [MouseEvent.MOUSE_OUT]: "up" };
    for (const [type, look] of Object.entries(looks)) {
      clip.addEventListener(type, () => clip.down_mc.gotoAndStop(look));
    }
    clip.addEventListener(MouseEvent.MOUSE_DOWN, () => {
      clip.alpha = 0;
      show(clip, false);
      doAct(this._hero, action);
    });
    return { clip, action };
  }

  /** The pictures over his head that can be pressed. */
  get offered(): MovieClip[] {
    return this._icons.map(({ clip }) => clip).filter(({ alpha }) => alpha === 1);
  }

  /** They are what one needs now. */
  pointOut(): void {
    this._asked = 0;
  }

  /** The hero has his size. */
  place(): void {
    this._ring.y = this._hero.radius;
  }

  update(): void {
    const hero = this._hero;
    this._offerActions();
    this._showRing();
    const glow = this._isPointedAt() ? GLOW : null;
    if (glow === this._glow) return;
    this._glow = glow;
    hero.myMC.filters = [glow ?? SHADOW];
  }

  /** Whoever has one does what the next tap says. It bounces when that is for more or for fewer. */
  private _showRing(): void {
    const { _hero: hero, _ring: ring } = this;
    const { party } = hero.physWorld;
    const led = party.has(hero) ? party.members.length : 0;
    this._frames = led === this._led ? this._frames + 1 : 0;
    this._led = led;
    show(ring, led > 0 && !hero.killed && !hero.levelFinished);
    ring.x = hero.myMC.in_mc.x;
    ring.scaleX = BOUNCE[this._frames] ?? 1;
    ring.scaleY = ring.scaleX;
  }

  /** By a mouse: a finger is gone again. */
  private _isPointedAt(): boolean {
    const { wumbas, objectUnderMouse } = this._hero.physWorld;
    const over = wumbas.find((one) => one === objectUnderMouse);
    return !!over && !usesFinger() && pointedFriend(this._hero.physWorld) === this._hero;
  }

  /** As long as they can do it. A picture that goes can still be pressed while it fades. */
  private _offerActions(): void {
    const hero = this._hero;
    const isOpen = hero.isOneSelected && hero.isGoState;
    this.kActivities = 0;
    for (const { clip, action } of this._icons) {
      const isOffered = isOpen && isAvailable(hero, action);
      if (isOffered) this.kActivities++;
      if (isOffered && !clip.visible) {
        clip.down_mc.gotoAndStop("up");
        this._place.setTo(0, 0);
        this._last.setTo(Number.NaN, Number.NaN);
      }
      clip.alpha = isOffered ? 1 : Math.max(0, clip.alpha - 1 / FADES);
      show(clip, clip.alpha > 0);
    }
    if (this.kActivities > 0) this._placeActions();
  }

  /**
   * Where they hide nothing. They stay there as long as that is so: over him, or else in the level, since
   * beside something that he passes they would tremble.
   */
  private _placeActions(): void {
    const { scaleX, x, y, physWorld, traits } = this._hero;
    const { _plate: plate, _place: place, _last: last } = this;
    const size = Math.max(SIZE.least, thumb());
    const room = size * ROOM;
    const boxes = [...whatToSee(physWorld), ...whatToTap(physWorld)];
    if (!isClear(x + place.x, y + place.y, room, boxes)) {
      const canStay = Math.abs(last.x - x) < LEASH && isClear(last.x, last.y, room, boxes);
      const clear = canStay ? last : findClear(x, y - traits.height - room / 2, room, boxes);
      place.setTo(clear.x - x, clear.y - y);
    }
    last.setTo(x + place.x, y + place.y);
    // The hero turns round, his pictures do not.
    plate.x = place.x * scaleX;
    plate.y = place.y;
    plate.scaleY = (size / SIZE.drawn) * (BOUNCE[this._asked++] ?? 1);
    plate.scaleX = plate.scaleY * scaleX;
  }
}

function show(sign: Sprite, on: boolean): void {
  if (sign.visible !== on) sign.visible = on;
}

/** With a dark edge, for snow and sand. */
function drawRing(): Sprite {
  const ring = new Sprite();
  ring.mouseEnabled = false;
  for (const [line, width] of [
    [0x3f1b45, 8],
    [CHOSEN, 5],
  ]) {
    ring.graphics.lineStyle(width, line);
    ring.graphics.drawEllipse(-24, -6, 48, 12);
  }
  return ring;
}
