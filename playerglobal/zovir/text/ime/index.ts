export { IIMEClient } from "../../../text/StageText";
