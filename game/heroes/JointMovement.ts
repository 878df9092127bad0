import type { MovieClip } from "zovir/display";
import { Event, MouseEvent } from "zovir/events";
import { register } from "zovir/model";
import { Base } from "../framework/Base";
import { play } from "../sound/play";
import { create } from "../symbols/create";
import type { CharacterHero } from "./CharacterHero";
import { getSound, TRAITS, WUMBAS_ACTIVITIES } from "./traits";

interface Actor {
  readonly clip: MovieClip;
  readonly hero: CharacterHero;
  /** Where his place among the others is, from the leader on. */
  readonly place: number;
  /** Frames between which he goes over from one place to the other. Who never does stands below. */
  readonly leaves: number;
  readonly lands: number;
}

/** The clips are drawn four times as large as the level. */
const SCALE = 4;

/**
 * How friends get into a joint action, or out of it. The clips have the hops, and this picture alone is seen
 * meanwhile: in it each friend begins where he really stands, or ends there. A press ends it.
 */
export class JointMovement extends Base {
  private readonly _scene: MovieClip;
  private readonly _side: number;
  private _actors: Actor[] = [];
  private _frame = 0;

  static {
    register(JointMovement, "VurArev::JointMovement");
  }

  constructor(
    private readonly _leader: CharacterHero,
    private readonly _action: string,
    /** From where the leader is to where he was among the others, in pixels. */
    private readonly _aside = 0,
    /** Into the action: called when they have got there, or one of them has something else to do. */
    private readonly _begin: (() => void) | null = null,
  ) {
    super();
    const clip = create("mc_jointMovement");
    clip.gotoAndStop(_begin ? _action : `${_action}_out`);
    this._scene = clip.in_mc;
    this._side = _leader.scaleX;
    for (let i = 0; i < this._scene.numChildren; i++) {
      this._addActor(this._scene.getChildAt(i) as MovieClip);
    }
    this.mouseEnabled = false;
    this.mouseChildren = false;
    this.addChild(clip);
    _leader.parent?.addChild(this);
    this.onFrame();
  }

  private _addActor(clip: MovieClip): void {
    const hero = this._leader.physWorld.wumbasObj[clip.name ?? ""];
    const frameOf = (label: string): number | undefined =>
      clip.currentLabels.find(({ name }) => name === label)?.frame;
    clip.filters = hero.myMC.filters;
    hero.visible = false;
    const leaves = frameOf("leaves") ?? Number.POSITIVE_INFINITY;
    const lands = frameOf("lands") ?? clip.totalFrames + 1;
    this._actors.push({ clip, hero, place: clip.x, leaves, lands });
  }

  override setEventListeners(on: boolean): void {
    super.setEventListeners(on);
    this.addRemEvList(this, Event.ENTER_FRAME, this.onFrame, on);
    if (on && !this._begin) this.stage?.addEventListener(MouseEvent.MOUSE_DOWN, this._end, true);
    else this.stage?.removeEventListener(MouseEvent.MOUSE_DOWN, this._end, true);
  }

  onFrame(): void {
    const { currentFrame, currentFrameLabel } = this._scene;
    const isOver = currentFrame < this._frame;
    const isDisturbed = this._begin && this._actors.some(({ hero }) => !hero.isStanding);
    if (isOver || isDisturbed) {
      this._end();
      return;
    }
    if (currentFrameLabel && currentFrame > this._frame) this._playSound();
    this._frame = currentFrame;
    if (this._actors.some(({ hero }) => hero === this._leader)) this._stayAt(this._leader);
    if (!this._begin) this._release(({ hero, lands }) => lands <= currentFrame || !hero.isGoState);
    for (const actor of this._actors) this._lead(actor);
  }

  private _playSound(): void {
    const { sound } = TRAITS[WUMBAS_ACTIVITIES[this._action].ico];
    play(getSound(sound, this._begin ? "action" : "end_action")!, this._leader.x);
  }

  /** The leader keeps his place, and does afterwards what he is told meanwhile. */
  private _stayAt({ aBody, isGoState, myGrounds1: ground, x, y, radius }: CharacterHero): void {
    // Beyond an edge he has none.
    if (isGoState) aBody?.hold(ground?.aBody?.isStatic ?? this._action === "hang");
    this.x = x + this._aside;
    this.y = y + radius;
    this.scaleX = this._side;
  }

  private _lead({ clip, hero, place, leaves, lands }: Actor): void {
    const isOnWay = this._frame > leaves;
    const gone = isOnWay ? Math.min(1, (this._frame - leaves) / (lands - leaves)) : 0;
    const away = this._begin ? 1 - gone : gone;
    clip.x = place + away * (SCALE * (hero.x - this.x) * this._side - place);
    clip.y = away * SCALE * (hero.y + hero.radius - this.y);
    // He turns round in the air.
    clip.scaleX = away > 0.5 ? hero.scaleX * this._side : 1;
  }

  /** They are themselves again. */
  private _release(isFree: (actor: Actor) => boolean): void {
    for (const actor of this._actors.filter(isFree)) {
      const { hero, clip, leaves } = actor;
      clip.visible = false;
      hero.visible = hero.Visible;
      if (hero === this._leader) hero.aBody?.hold(false);
      if (!this._begin && hero.isGoState && leaves < this._frame) hero.squashFrame = 0;
    }
    this._actors = this._actors.filter((actor) => !isFree(actor));
  }

  /** On a press, before the friends hear of it: on their own feet again, they take it as an order. */
  private readonly _end = (): void => {
    this.removeMe();
    this._release(() => true);
    this._begin?.();
  };
}
