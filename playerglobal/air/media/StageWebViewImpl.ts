import { DisplayObject } from "../../display/DisplayObject";
import { FocusEvent } from "../../events/input/FocusEvent";
import { register } from "../../kernel/register";
import { is } from "../../kernel/typeTests";
import { FocusKeeper } from "../../text/stageText/FocusKeeper";

/** Stands on the stage for a web page over it. */
export class StageWebViewImpl extends FocusKeeper {
  static {
    register(StageWebViewImpl, "zovir.media::StageWebViewImpl");
  }

  constructor() {
    super();
    this.addEventListener(FocusEvent.FOCUS_OUT, this.onFocusOut);
  }

  onFocusOut({ relatedObject }: FocusEvent): void {
    if (!is(relatedObject, DisplayObject) || !this.contains(relatedObject)) this.onNativeFocusOut();
    else if (this.stage) this.stage.focus = this;
  }
}
