import { currentStage } from "../currentStage";
import { addOverlays } from "../stage/setup";
import "./FrameStats";
import "./QuickPanel";

// The stage opens before this script comes.
const stage = currentStage.current;
if (stage?._page) {
  addOverlays(stage, stage._page);
  stage._orientation.apply(stage._page);
}
