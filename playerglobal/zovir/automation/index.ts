export {
  ActionGenerator,
  AutomationAction,
  Configuration,
  KeyboardAutomationAction,
  MouseAutomationAction,
  StageCapture,
  StageCaptureEvent,
} from "../../air/automation";
