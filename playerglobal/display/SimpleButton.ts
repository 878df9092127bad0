/*
 * Swaps the object on show as the pointer comes, presses, releases and leaves. `__dispatchMouse`
 * picks a handler by event type, the handler names a state, and `__setCurrentState` makes the
 * switch. The handlers share the flag `__ignoreEvent`, which keeps the over state away while a
 * held button is dragged in. Assigning a state property also goes through the switch if the old
 * object is the one on show.
 */
import type { Event } from "../events/Event";
import { MouseEvent } from "../events/input/MouseEvent";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import type { SoundTransform } from "../media/SoundTransform";
import { DisplayObject } from "./DisplayObject";
import { DisplayObjectContainer } from "./DisplayObjectContainer";
import { SimpleButtonInternal } from "./engine/SimpleButtonInternal";
import { Dirty } from "./geometry/changes";
import { InteractiveObject } from "./InteractiveObject";
import { MovieClip } from "./MovieClip";

/** Shows one object for each state of the pointer. */
export class SimpleButton extends InteractiveObject {
  declare __internal: SimpleButtonInternal;
  __upState!: DisplayObject | null;
  __overState!: DisplayObject | null;
  __downState!: DisplayObject | null;
  /** Never shown: the place that takes the pointer. */
  hitTestState!: DisplayObject | null;
  enabled!: boolean;
  trackAsMenu!: boolean;
  useHandCursor!: boolean;
  soundTransform!: SoundTransform | null;

  static {
    const fields = SimpleButton.prototype;
    fields.__upState = null;
    fields.__overState = null;
    fields.__downState = null;
    fields.hitTestState = null;
    fields.enabled = true;
    fields.trackAsMenu = false;
    fields.useHandCursor = true;
    fields.soundTransform = null;
    register(SimpleButton, "zovir.display::SimpleButton");
  }

  constructor(
    upState: DisplayObject | null = null,
    overState: DisplayObject | null = null,
    downState: DisplayObject | null = null,
    hitTestState: DisplayObject | null = null,
  ) {
    super();
    this.upState = upState;
    this.overState = overState;
    this.downState = downState;
    this.hitTestState = strict(hitTestState, DisplayObject);
    // While nothing is on show, an old state of null matches in the setters above, so a button
    // without an up state may have switched to its over or down state. This call brings it back to
    // the up state.
    this.__setCurrentState(this.__upState);
  }

  get upState(): DisplayObject | null {
    return this.__upState;
  }
  set upState(value: DisplayObject | null) {
    // Read before the write, because `_replaceState` has to compare the former object with the one
    // on show.
    const old = this.__upState;
    this.__upState = strict(value, DisplayObject);
    this._replaceState(old, this.__upState);
  }

  get overState(): DisplayObject | null {
    return this.__overState;
  }
  set overState(value: DisplayObject | null) {
    const old = this.__overState;
    this.__overState = strict(value, DisplayObject);
    this._replaceState(old, this.__overState);
  }

  get downState(): DisplayObject | null {
    return this.__downState;
  }
  set downState(value: DisplayObject | null) {
    const old = this.__downState;
    this.__downState = strict(value, DisplayObject);
    this._replaceState(old, this.__downState);
  }

  override get tabEnabled(): boolean {
    // Unlike a sprite, which follows its button mode, a button can be reached by key until the
    // program sets a value.
    return this.__tabEnabled ?? true;
  }

  override toString(): string {
    return "[object SimpleButton]";
  }

  private _replaceState(old: DisplayObject | null, state: DisplayObject | null): void {
    // Compares objects, not the names of states. If one object serves as both up and over state,
    // replacing either while it is on show changes the picture at once.
    if (old === this.__internal.__currentState) this.__setCurrentState(state);
  }

  /** Shows a state from its first frame on; one that sits in a container is taken out of it. */
  __setCurrentState(state: DisplayObject | null): DisplayObject | null {
    const internal = this.__internal;
    // Leaves before `__play`, so an object that is on show already is not started again.
    if (state === internal.__currentState) return state;
    const parent = state?.__internal.__parent;
    if (parent) parent.__removeChildAt(parent.__internal.__indexOf(state!.__internal));
    internal.__switchState(state);
    if (state !== null) this.__play(state);
    this.__setDirty(Dirty.CONTENT);
    return state;
  }

  __play(object: DisplayObject): void {
    // Has to come first, since a movie clip is a container too and would otherwise be walked like
    // one. The walk goes down through plain containers and ends at each clip, which gets the call
    // itself.
    if (object instanceof MovieClip) object.gotoAndPlay(1);
    else if (object instanceof DisplayObjectContainer) {
      const { _children, _childrenLength } = object.__internal;
      for (let i = 0; i < _childrenLength; i++) this.__play(_children![i].__external);
    }
  }

  override __dispatchMouse(event: Event): boolean {
    if (event._type === MouseEvent.MOUSE_DOWN) this.__onMouseDown();
    else if (event._type === MouseEvent.MOUSE_OUT) this.__onMouseOut();
    else if (event._type === MouseEvent.MOUSE_OVER) this.__onMouseOver(event as MouseEvent);
    else if (event._type === MouseEvent.MOUSE_UP) this.__onMouseUp();
    // Comes after the switch, so the state has changed by the time the base class handles the
    // event.
    return super.__dispatchMouse(event);
  }

  __onMouseDown(): void {
    this.__setCurrentState(this.__downState);
  }

  __onMouseOut(): void {
    this.__internal.__ignoreEvent = false;
    this.__setCurrentState(this.__upState);
  }

  /** A pointer that comes in with a button held down belongs to another object. */
  __onMouseOver(event: MouseEvent): void {
    // This holds for a press that began on this button as well. Dragged in with the button held,
    // the pointer leaves the up state on show; a release there clears the flag and shows the over
    // state.
    if (event.buttonDown) this.__internal.__ignoreEvent = true;
    if (this.__internal.__ignoreEvent || this.__overState === null) return;
    this.__setCurrentState(this.__overState);
  }

  __onMouseUp(): void {
    this.__internal.__ignoreEvent = false;
    // Falls back to the up state, so that a button without an over state does not stay pressed.
    this.__setCurrentState(this.__overState ?? this.__upState);
  }

  override __concatTotalFrames(frames: number): void {
    this.__internal.__concatTotalFrames(frames);
  }

  override __stopAllMovieClips(unload: boolean, swfUID: number): void {
    // Asks all four objects, as those not on show would otherwise be missed. One that serves as
    // several states is asked once for each.
    this.__downState?.__stopAllMovieClips(unload, swfUID);
    this.hitTestState?.__stopAllMovieClips(unload, swfUID);
    this.__overState?.__stopAllMovieClips(unload, swfUID);
    this.__upState?.__stopAllMovieClips(unload, swfUID);
    super.__stopAllMovieClips(unload, swfUID);
  }

  override __createInternal(): SimpleButtonInternal {
    return new SimpleButtonInternal(this);
  }
}
