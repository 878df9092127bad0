export { IIMEClient } from "../../../text/stageText/StageText";
