import type { Rectangle } from "../../../display/geometry/Rectangle";
import type { Stage } from "../../../display/Stage";
import { Event } from "../../../events/Event";
import type { EventDispatcher } from "../../../events/EventDispatcher";
import type { MouseEvent } from "../../../events/MouseEvent";
import { AS3Object } from "../../../kernel/AS3Object";
import { register } from "../../../kernel/register";
import type { ContentElement } from "./ContentElement";
import type { TextLine } from "./TextLine";

/** The part of a line whose events somebody wants. */
export class TextLineMirrorRegion extends AS3Object {
  private _hasStage = false;

  static {
    register(TextLineMirrorRegion, "zovir.text.engine::TextLineMirrorRegion");
  }

  constructor(
    readonly textLine: TextLine,
    readonly nextRegion: TextLineMirrorRegion | null,
    readonly previousRegion: TextLineMirrorRegion | null,
    readonly mirror: EventDispatcher,
    readonly element: ContentElement,
    readonly bounds: Rectangle,
  ) {
    super();
  }

  /** Of a picture, only what it shows counts. */
  __dispatchMouse(event: MouseEvent): boolean {
    const { localX, localY } = event;
    if (!this.bounds.__contains(localX, localY)) return false;
    const atom = this.textLine.__getAtomIndexAtLocalPoint(localX, localY);
    const graphic = this.textLine._clusters[atom]?._graphic?.graphic ?? null;
    if (graphic !== null && !graphic.hitTestPoint(event.stageX, event.stageY, true)) return false;
    this.mirror.dispatchEvent(event);
    return false;
  }

  __broadcastSetStage(stage: Stage | null, silent: boolean): void {
    const hasStage = stage !== null;
    if (hasStage === this._hasStage) return;
    this._hasStage = hasStage;
    const type = hasStage ? Event.ADDED_TO_STAGE : Event.REMOVED_FROM_STAGE;
    if (!silent) this.mirror.dispatchEvent(new Event(type));
  }
}
