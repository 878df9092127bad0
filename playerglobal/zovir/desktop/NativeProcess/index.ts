export { InboundPipe, OutboundPipe } from "../../../air/desktop/processes";
