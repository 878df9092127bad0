import { type MovieClip, Sprite } from "zovir/display";
import { MouseEvent } from "zovir/events";
import { DropShadowFilter, GlowFilter } from "zovir/filters";
import { Point, Rectangle } from "zovir/geom";
import { whatToSee, whatToTap } from "../elements/sight";
import { isClear, wayToClear } from "../framework/clearPlace";
import { usesFinger } from "../framework/finger";
import { thumb } from "../framework/thumbs";
import { pointedFriend } from "../guide/finger";
import { create } from "../symbols/create";
import type { CharacterHero } from "./CharacterHero";
import { doAct, isAvailable } from "./jointActions";
import { WUMBAS_ACTIVITIES } from "./traits";

/** Of the picture, as drawn and as small as it is still clear, in pixels; a thumb needs more on a phone. */
const SIZE = { drawn: 58, least: 48 };
/** Heads and hands reach over its edge. */
const ROOM = 1.28;
/** In pixels, over his head. */
const OVER = 5;
/** In frames. */
const FADES = 12;
/** Size of a ring, frame by frame. */
const BOUNCE = [0.4, 0.9, 1.4, 1.6, 1.45, 1.2, 1.05];
/** He has it while he has no glow, under which it would not be seen. */
const SHADOW = new DropShadowFilter(0, 270, 0x666666, 0.4, 1.2, 1.2, 3, 3);
/** Of the one who was chosen: nothing else around him is so yellow. */
const CHOSEN = 0xffe13a;
const GLOW = new GlowFilter(0xffffff, 0.8, 3, 3, 2, 3);

/** What is shown around a hero: a ring at his feet, a picture over his head, a glow. */
export class HeroSigns {
  private readonly _ring = drawRing();
  /** What he can do with the others, and the picture of it. */
  private readonly _action: string;
  private readonly _icon = create("mc_actions_ico");
  /** From over his head to where it hides nothing. */
  private _aside = new Point();
  private _filter: DropShadowFilter | GlowFilter = SHADOW;
  /** How many have a ring, if he has; and for how many frames that has been so. */
  private _led = 0;
  private _frames = 0;

  constructor(private readonly _hero: CharacterHero) {
    const { _icon: icon, _ring: ring } = this;
    // A press on his ring means the ground, or whatever else lies there.
    _hero.mouseEnabled = false;
    ring.visible = false;
    _hero.addChildAt(ring, 0);
    _hero.myMC.filters = [SHADOW];
    const isHis = (id: string): boolean => WUMBAS_ACTIVITIES[id].ico === _hero.classS;
    this._action = Object.keys(WUMBAS_ACTIVITIES).find(isHis)!;
    icon.gotoAndStop(this._action);
    icon.mouseChildren = false;
    icon.buttonMode = true;
    icon.visible = false;
    icon.alpha = 0;
    _hero.addChild(icon);
    icon.addEventListener(MouseEvent.MOUSE_OVER, () => icon.down_mc.gotoAndStop("over"));
    icon.addEventListener(MouseEvent.MOUSE_OUT, () => icon.down_mc.gotoAndStop("up"));
    icon.addEventListener(MouseEvent.MOUSE_DOWN, () => {
      icon.alpha = 0;
      icon.visible = false;
      doAct(_hero, this._action);
    });
  }

  /** The pictures over his head that can be pressed. */
  get offered(): MovieClip[] {
    return this._icon.alpha === 1 ? [this._icon] : [];
  }

  update(): void {
    const { _hero: hero } = this;
    this._offerAction();
    this._showRing();
    // A finger is gone again.
    const isPointedAt = !usesFinger() && pointedFriend(hero.physWorld)?.friend === hero;
    const filter = isPointedAt ? GLOW : SHADOW;
    if (filter !== this._filter) hero.myMC.filters = [filter];
    this._filter = filter;
  }

  /** Whoever has one does what the next tap says. It bounces when that is for more or for fewer. */
  private _showRing(): void {
    const { _hero: hero, _ring: ring } = this;
    const { party } = hero.physWorld;
    const led = party.has(hero) ? party.members.length : 0;
    this._frames = led === this._led ? this._frames + 1 : 0;
    this._led = led;
    ring.visible = led > 0 && !hero.killed && !hero.levelFinished;
    ring.x = hero.myMC.in_mc.x;
    ring.y = hero.radius;
    ring.scaleX = BOUNCE[this._frames] ?? 1;
    ring.scaleY = ring.scaleX;
  }

  /** As long as he stands and they can do it. While it fades it can still be pressed. */
  private _offerAction(): void {
    const { _hero: hero, _icon: icon } = this;
    // Just landed, he still counts among those from whom he was thrown.
    const isAtRest = hero.isStanding && hero.framesInState > 2;
    const isFree = hero.isOneSelected && isAtRest && !hero.physWorld.levelComplete;
    const isOffered = isFree && isAvailable(hero, this._action);
    if (isOffered && !icon.visible) icon.down_mc.gotoAndStop("up");
    if (isOffered) this._placeIcon();
    icon.alpha = isOffered ? 1 : Math.max(0, icon.alpha - 1 / FADES);
    icon.visible = icon.alpha > 0;
  }

  private _placeIcon(): void {
    const { _icon: icon, _hero: hero } = this;
    const { scaleX, x, y, physWorld, traits } = hero;
    const size = Math.max(SIZE.least, thumb());
    const room = size * ROOM;
    const top = traits.height + OVER + room;
    const sign = new Rectangle(x - room / 2, y - top, room, room);
    // Whatever else moves: where it has found room it stays, unless a friend has come to stand there.
    const friends = physWorld.wumbas.filter(({ isStanding }) => isStanding).map(({ box }) => box);
    const now = icon.visible ? this._aside : new Point();
    if (!icon.visible || !isClear(sign, now, friends)) {
      this._aside = wayToClear(sign, [...whatToSee(physWorld), ...whatToTap(physWorld)], now);
    }
    // The hero turns round, his picture does not.
    icon.x = this._aside.x * scaleX;
    icon.y = this._aside.y + room / 2 - top;
    icon.scaleY = size / SIZE.drawn;
    icon.scaleX = icon.scaleY * scaleX;
  }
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
