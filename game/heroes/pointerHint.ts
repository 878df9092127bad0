import type { Rectangle } from "zovir/geom";
import { register } from "zovir/model";
import { Ladder } from "../elements/Ladder";
import { Base } from "../framework/Base";
import { Cor } from "../framework/Cor";
import { usesFinger } from "../framework/finger";
import { hoveredFriend } from "../guide/finger";
import type { Hint } from "../guide/meaning";
import type { WorkZone } from "../levels/WorkZone";
import { create } from "../symbols/create";
import type { CharacterHero } from "./CharacterHero";
import { wayOnLadder } from "./climbing";
import { whatToSee } from "./sight";

/** How long a finger's order is confirmed, in frames; at the end it fades. */
const ACCEPTED = 12;
const FADES = 5;
/** In pixels. */
const OVER_HEAD = 24;

/**
 * Says at the pointer what a tap there does. A finger that was lifted points nowhere: where it was, one
 * sees for a moment that it was understood.
 */
export class PointerHint extends Base {
  private readonly _clip = create("mc_jumpHelper");
  private _frames = 0;

  static {
    register(PointerHint, "VurArev::PointerHint");
  }

  constructor(private readonly _zone: WorkZone) {
    super();
    this.mouseEnabled = false;
    this.mouseChildren = false;
    this.visible = false;
    this.addChild(this._clip);
  }

  get hint(): Hint {
    return this.visible ? (this._clip.currentLabel as Hint) : "";
  }

  /** What the hero would do, or does now: a mouse has it said anew in every frame. */
  say(hero: CharacterHero): void {
    const { mouse: hint, physWorld, stage } = hero;
    const { mouseX, objectUnderMouse: ladder } = physWorld;
    const isNothing = hint === "" || physWorld.mouseBusy || !stage;
    this._frames = isNothing ? 0 : usesFinger() ? ACCEPTED : 1;
    if (isNothing) return;
    const clip = this._clip;
    if (clip.currentLabel !== hint) clip.gotoAndStop(hint);
    const isDown = hint === "ladder" && ladder instanceof Ladder && wayOnLadder(hero, ladder) > 0;
    clip.rotation = isDown ? 180 : 0;
    clip.scaleX = hint === "go" && mouseX < hero.x ? -1 : 1;
    this.x = Cor.corX_(stage.mouseX);
    this.y = Cor.corY_(stage.mouseY);
  }

  /** Once a frame, when all have moved. */
  update(): void {
    const zone = this._zone;
    const isOver = zone.levelComplete !== "" || zone.mouseWindow;
    if (isOver || zone.wumbas.some(({ killed }) => killed)) this._frames = 0;
    this.visible = this._frames > 0 && this.findPlace();
    this.alpha = usesFinger() ? Math.min(1, this._frames / FADES) : 1;
    this._frames--;
  }

  /** Over the head of the friend to whom a press would change. */
  private standOver(): boolean {
    const friend = hoveredFriend(this._zone);
    if (!friend || friend.isOneSelected) return false;
    this.x = friend.x;
    this.y = friend.y - friend.traits.height - OVER_HEAD;
    return true;
  }

  /** Nothing is hidden by it, and it is not cut off. */
  private findPlace(): boolean {
    const zone = this._zone;
    const boxes = whatToSee(zone);
    for (const { signs } of zone.wumbas) {
      boxes.push(...signs.offered.map((sign) => sign.getBounds(zone)));
    }
    if (this._clip.currentLabel === "onWumba" && !this.standOver()) return false;
    const seen = Cor.page;
    if (!seen.contains(this.x, this.y)) return false;
    const place = this._clip.getBounds(zone);
    const [dx, dy] = intoView(place, seen);
    this.x += dx;
    this.y += dy;
    place.offset(dx, dy);
    return !boxes.some((box) => box.intersects(place));
  }
}

const intoView = (place: Rectangle, seen: Rectangle): [number, number] => [
  Math.max(seen.left - place.left, 0) + Math.min(seen.right - place.right, 0),
  Math.max(seen.top - place.top, 0) + Math.min(seen.bottom - place.bottom, 0),
];
