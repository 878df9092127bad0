/*
 * Builds a button from its tag and plays the sounds of its state changes. constructFromTag binds
 * the button to its file, then fills one sprite per state with the parts that the tag's records
 * list for it. From then on __setCurrentState compares the old state with the new one and picks
 * the sound that belongs to the change. __renew undoes the binding, so that the next
 * constructFromTag builds everything again from the kept tag.
 */
import { DisplayObject } from "../../display/DisplayObject";
import { SimpleButton } from "../../display/SimpleButton";
import { Sprite } from "../../display/Sprite";
import { register } from "../../kernel/register";
import { ButtonState } from "../consts/ButtonState";
import type { SWFButtonRecord } from "../data/SWFButtonRecord";
import type { SWFSoundInfo } from "../data/SWFSoundInfo";
import type { SWFTimelineContainer } from "../SWFTimelineContainer";
import type { Definition } from "../symbolFactory";
import type { TagDefineButtonSound } from "../tags/buttons/buttonExtras";
import { TagDefineButton2 } from "../tags/buttons/TagDefineButton2";
import { TagDefineSound } from "../tags/sounds/TagDefineSound";
import { bindToFile, leaveFile } from "./definitions";
import { placeButtonPart } from "./placeObject";
import type { SymbolObject } from "./SymbolObject";

/** A button of a SWF file, with a sprite for each state and sounds for the changes between them. */
export class SimpleButtonSymbol extends SimpleButton implements SymbolObject {
  __tag!: TagDefineButton2 | null;
  __data!: SWFTimelineContainer | null;
  __sound!: TagDefineButtonSound | null;

  static {
    const fields = SimpleButtonSymbol.prototype;
    fields.__tag = null;
    fields.__data = null;
    fields.__sound = null;
    register(SimpleButtonSymbol, "zovir.__native.format.swf.instance::SimpleButton");
  }

  /** Takes the four states of a plain button, or a definition. */
  constructor(...args: readonly unknown[]) {
    // An argument that is no display object counts as null here. A definition in the first place
    // therefore leaves the states empty until constructFromTag, which sees the same arguments,
    // builds them.
    super(stateIn(args, 0), stateIn(args, 1), stateIn(args, 2), stateIn(args, 3));
    this.constructFromTag(...args);
  }

  presetTag(definition: Definition | null): void {
    if (definition instanceof TagDefineButton2) this.__tag = definition;
  }

  constructFromTag(...definitions: readonly unknown[]): void {
    if (this.__data !== null) return;
    const tag = definitions.find((each) => each instanceof TagDefineButton2) ?? this.__tag;
    if (tag === null) return;
    // The states need the file: _buildState creates their parts through __data, and without it the
    // sprites would stay empty.
    bindToFile(this, tag);
    this.upState = this._buildState(tag, ButtonState.UP);
    this.overState = this._buildState(tag, ButtonState.OVER);
    this.downState = this._buildState(tag, ButtonState.DOWN);
    this.hitTestState = this._buildState(tag, ButtonState.HIT);
    // Else a clip around the button would not be told of what moves in it.
    this.__internal.__staticContent = 1;
    // Only now, since a new button makes no sound.
    this.__sound = tag.root?.getButtonSound(tag.characterId) as TagDefineButtonSound | null;
  }

  /** The program may have changed any part of the states: they are built anew. */
  __renew(): void {
    const { __swfUID } = this.__internal;
    const states = [this.upState, this.overState, this.downState, this.hitTestState];
    for (const state of states) state?.__stopAllMovieClips(true, __swfUID);
    // While __data is set, constructFromTag returns at once; null lets it build again from __tag,
    // which is kept. With __sound null as well, the state changes of that rebuilding stay silent.
    this.__data = null;
    this.__sound = null;
  }

  __placeObjectButtonRecord(part: DisplayObject, record: SWFButtonRecord): void {
    placeButtonPart(part, record);
  }

  override __setCurrentState(state: DisplayObject | null): DisplayObject | null {
    // Read before the base class replaces it. Setting the same state once more makes no sound.
    const before = this.__internal.__currentState;
    super.__setCurrentState(state);
    if (state !== before && this.__sound !== null) this._playSound(this.__sound, state, before);
    return state;
  }

  override __stopAllMovieClips(unload: boolean, swfUID: number): void {
    if (leaveFile(this, swfUID)) this.__sound = null;
    super.__stopAllMovieClips(unload, swfUID);
  }

  private _buildState(tag: TagDefineButton2, name: string): Sprite {
    const sprite = new Sprite();
    // A state without records still gets a sprite, an empty one, and not null.
    for (const record of tag.getRecordsByState(name) ?? []) {
      const { characterId, placeDepth } = record;
      const count = sprite.numChildren;
      // With three children in the sprite, a placeDepth of 2 gives index 1, between the first and
      // the second; 3 or more gives index 3, on top of all.
      const place = placeDepth < count ? placeDepth - 1 : count;
      this.__data?.newDisplayObjectButtonRecord(characterId, sprite, place, this, record);
    }
    sprite.__internal.__staticContent = 1;
    return sprite;
  }

  private _playSound(
    sounds: TagDefineButtonSound,
    state: DisplayObject | null,
    before: DisplayObject | null,
  ): void {
    if (state === null) return;
    // States are compared by identity, in this order. If one object served as both up and over
    // state, it would sound as up.
    if (state === this.upState) this._start(sounds.buttonSoundChar0, sounds.buttonSoundInfo0);
    else if (state === this.overState) {
      // Coming back from the down state is a release and has its own sound, 3; reaching the over
      // state from anywhere else plays 1.
      if (before !== this.downState) this._start(sounds.buttonSoundChar1, sounds.buttonSoundInfo1);
      else this._start(sounds.buttonSoundChar3, sounds.buttonSoundInfo3);
    } else this._start(sounds.buttonSoundChar2, sounds.buttonSoundInfo2);
  }

  private _start(characterId: number, info: SWFSoundInfo | null): void {
    // Character 0 stands for no sound. An id whose definition is no sound tag is passed over in
    // silence too.
    if (characterId === 0 || info === null) return;
    const sound = this.__data?.getDefinitionTag(characterId);
    if (sound instanceof TagDefineSound) this.__getSoundEngine()?.process(sound, info);
  }
}

function stateIn(args: readonly unknown[], index: number): DisplayObject | null {
  const state = args[index];
  return state instanceof DisplayObject ? state : null;
}
