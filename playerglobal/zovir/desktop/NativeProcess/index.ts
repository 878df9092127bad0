export { InboundPipe, OutboundPipe } from "../../../air/processes";
