/*
 * Gives programs the classes for automated input and for captures of the stage, without anything
 * that carries them out. Actions are plain records whose setters convert what they are given, and
 * their constructors go through the same setters. Generating an action or starting a capture ends
 * in `fail`. The capture event is complete, so programs can still make, copy and print one.
 */
import type { Rectangle } from "../display/geometry/Rectangle";
import { Event } from "../events/Event";
import { EventDispatcher } from "../events/EventDispatcher";
import { AS3Object } from "../kernel/AS3Object";
import { int, uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { as, strict } from "../kernel/typeTests";
import { answer, fail } from "../language/rare/stubs";
import type { BitmapData } from "../render/bitmap/BitmapData";

export class AutomationAction extends AS3Object {
  _type: string | null = "";

  static {
    register(AutomationAction, "zovir.automation::AutomationAction");
  }

  get type(): string | null {
    return this._type;
  }
  set type(value: string | null) {
    // A value that is no string goes through `as` instead of raising an error here, so the type
    // can be null.
    this._type = as(value, String);
  }
}

export class MouseAutomationAction extends AutomationAction {
  static readonly MOUSE_DOWN = "mouseDown";
  static readonly MOUSE_MOVE = "mouseMove";
  static readonly MOUSE_UP = "mouseUp";
  static readonly MOUSE_WHEEL = "mouseWheel";
  static readonly MIDDLE_MOUSE_DOWN = "middleMouseDown";
  static readonly MIDDLE_MOUSE_UP = "middleMouseUp";
  static readonly RIGHT_MOUSE_DOWN = "rightMouseDown";
  static readonly RIGHT_MOUSE_UP = "rightMouseUp";

  _stageX = 0;
  _stageY = 0;
  _delta: int = 0;

  static {
    register(MouseAutomationAction, "zovir.automation::MouseAutomationAction");
  }

  /**
   * The fields are set through the accessors, so values given here are converted like later ones.
   * The defaults also catch undefined, which the setters alone would turn into NaN for a
   * coordinate.
   */
  constructor(type: string, stageX = 0, stageY = 0, delta: int = 0) {
    super();
    this.type = type;
    this.stageX = stageX;
    this.stageY = stageY;
    this.delta = delta;
  }

  get stageX(): number {
    return this._stageX;
  }
  set stageX(value: number) {
    this._stageX = Number(value);
  }

  get stageY(): number {
    return this._stageY;
  }
  set stageY(value: number) {
    this._stageY = Number(value);
  }

  get delta(): int {
    return this._delta;
  }
  set delta(value: int) {
    // Whole steps only: 2.7 is kept as 2.
    this._delta = int(value);
  }
}

export class KeyboardAutomationAction extends AutomationAction {
  static readonly KEY_DOWN = "keyDown";
  static readonly KEY_UP = "keyUp";

  _keyCode: uint = 0;

  static {
    register(KeyboardAutomationAction, "zovir.automation::KeyboardAutomationAction");
  }

  constructor(type: string, keyCode: uint = 0) {
    super();
    this.type = type;
    this.keyCode = keyCode;
  }

  get keyCode(): uint {
    return this._keyCode;
  }
  set keyCode(value: uint) {
    // Keeps the code an unsigned integer whatever number the program assigns.
    this._keyCode = uint(value);
  }
}

export class ActionGenerator extends AS3Object {
  static {
    register(ActionGenerator, "zovir.automation::ActionGenerator");
  }

  /**
   * The one place where generating fails; `generateAction` comes through here as well.
   */
  generateActions(_actions: readonly (AutomationAction | null)[]): void {
    fail("generateActions");
  }

  generateAction(action: AutomationAction | null): void {
    // The type is checked before the list is passed on, so a wrong argument is reported ahead of
    // the missing service. A derived class that overrides `generateActions` receives single
    // actions too, as a list of one.
    this.generateActions([strict(action, AutomationAction)]);
  }
}

export class Configuration extends AS3Object {
  /**
   * Has no value, so it reads undefined.
   */
  static readonly testAutomationConfiguration?: unknown;

  static {
    register(Configuration, "zovir.automation::Configuration");
  }

  static get deviceConfiguration(): unknown {
    return undefined;
  }
  /**
   * The empty setter lets programs assign a configuration without an error; the getter goes on
   * answering undefined.
   */
  static set deviceConfiguration(_value: unknown) {}
}

export class StageCapture extends EventDispatcher {
  static readonly CURRENT = "current";
  static readonly NEXT = "next";
  static readonly MULTIPLE = "multiple";
  static readonly RASTER = "raster";
  static readonly STAGE = "stage";
  static readonly SCREEN = "screen";

  /**
   * `declare` gives these four a type but no field on the object. A real field could hide what
   * `answer` puts on the prototype under the same names.
   */
  declare fileNameBase?: string | null;
  declare clipRect?: Rectangle | null;
  declare captureSource?: string | null;
  declare capturePTS?: boolean;

  static {
    register(StageCapture, "zovir.automation::StageCapture");
    // Whatever is assigned to these is dropped, and they read undefined afterwards.
    answer(StageCapture.prototype, { drops: "fileNameBase clipRect captureSource capturePTS" });
  }

  capture(_next: string): void {
    fail("capture");
  }

  cancel(): void {
    fail("cancel");
  }

  captureBitmapData(): BitmapData | null {
    // `fail` does not come back with a bitmap; the `return` only satisfies the declared type.
    return fail("captureBitmapData");
  }
}

export class StageCaptureEvent extends Event {
  static readonly CAPTURE = "capture";

  private m_url!: string | null;
  private m_checksum!: uint;
  private m_pts!: number;

  static {
    register(StageCaptureEvent, "zovir.automation::StageCaptureEvent");
  }

  constructor(
    type: string,
    bubbles = false,
    cancelable = false,
    url = "",
    checksum: uint = 0,
    pts = 0,
  ) {
    // The base class gets its three values first; the ones of this class have getters only and are
    // fixed from here on.
    super(type, bubbles, cancelable);
    this.m_url = as(url, String);
    this.m_checksum = uint(checksum);
    this.m_pts = Number(pts);
  }

  get url(): string | null {
    return this.m_url;
  }

  get checksum(): uint {
    return this.m_checksum;
  }

  get pts(): number {
    return this.m_pts;
  }

  /** The copy has no time of its own. */
  override clone(): Event {
    const { type, bubbles, cancelable, m_url, m_checksum } = this;
    // A null address is passed as undefined, which selects the default, so the copy has an empty
    // string instead. The time is left out and becomes 0.
    return new StageCaptureEvent(type, bubbles, cancelable, m_url ?? undefined, m_checksum);
  }

  override toString(): string {
    // The time is missing from this list, so it does not show in the text.
    const names = ["type", "bubbles", "cancelable", "eventPhase", "url", "checksum"];
    return this.formatToString("StageCaptureEvent", ...names);
  }
}
