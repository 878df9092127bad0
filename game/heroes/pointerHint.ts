import { register } from "zovir/model";
import { Ladder } from "../elements/Ladder";
import { Tip } from "../elements/Tip";
import { Base } from "../framework/Base";
import { Cor } from "../framework/Cor";
import { usesFinger } from "../framework/finger";
import { pointedFriend } from "../guide/finger";
import type { Hint } from "../guide/meaning";
import type { WorkZone } from "../levels/WorkZone";
import { create } from "../symbols/create";
import type { CharacterHero } from "./CharacterHero";
import { wayOnLadder } from "./climbing";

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
    const friend = hint === "onWumba" ? pointedFriend(physWorld)?.friend : null;
    this.x = friend?.x ?? Cor.corX_(stage.mouseX);
    this.y = friend ? friend.y - friend.traits.height - OVER_HEAD : Cor.corY_(stage.mouseY);
    if (this._coversWords()) this._frames = 0;
  }

  private _coversWords(): boolean {
    const { buttons, wumbas } = this._zone;
    const pictures = wumbas.flatMap(({ signs }) => signs.offered);
    return [...buttons, ...pictures, ...this._zone.getInherited(Tip)].some(
      (one) => one.visible && one.alpha > 0 && one.getBounds(this._zone).contains(this.x, this.y),
    );
  }

  /** Once a frame, when all have moved. */
  update(): void {
    const { levelComplete, mouseWindow, wumbas } = this._zone;
    const isOver = levelComplete !== "" || mouseWindow || wumbas.some(({ killed }) => killed);
    if (isOver) this._frames = 0;
    this.visible = this._frames > 0;
    this.alpha = usesFinger() ? Math.min(1, this._frames / FADES) : 1;
    this._frames--;
  }
}
