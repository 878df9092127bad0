export { ApplicationDomain } from "../../services/ApplicationDomain";
export { Capabilities } from "../../services/Capabilities";
export { SecurityPanel, SecurityPrivilege } from "../../services/constants";
export { FSCommand, fscommand } from "../../services/fscommand";
export { LoaderContext } from "../../services/LoaderContext";
export { Security } from "../../services/Security";
export { SecurityDomain } from "../../services/SecurityDomain";
export { System } from "../../services/System";
