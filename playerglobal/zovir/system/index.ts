export { ApplicationDomain } from "../../services/ApplicationDomain";
export { Capabilities } from "../../services/Capabilities";
export { FSCommand, fscommand } from "../../services/fscommand";
export { LoaderContext } from "../../services/LoaderContext";
export { Security } from "../../services/Security";
export { SecurityDomain } from "../../services/SecurityDomain";
export { SecurityPanel } from "../../services/SecurityPanel";
export { SecurityPrivilege } from "../../services/SecurityPrivilege";
export { System } from "../../services/System";
