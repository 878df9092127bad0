export { ApplicationDomain } from "../../services/ApplicationDomain";
export { Capabilities } from "../../services/Capabilities";
export { SecurityPanel, SecurityPrivilege } from "../../services/constants";
export { FSCommand, fscommand } from "../../services/fscommand";
export { LoaderContext } from "../../services/LoaderContext";
export { Security } from "../../services/Security";
export { SecurityDomain } from "../../services/SecurityDomain";
export { System } from "../../services/System";
export { IME, IMEConversionMode, TouchscreenType } from "../../services/system/inputs";
export {
  ApplicationInstaller,
  ApplicationInstallerMode,
  SystemUpdater,
  SystemUpdaterType,
} from "../../services/system/installation";
export { ImageDecodingPolicy, JPEGLoaderContext } from "../../services/system/JPEGLoaderContext";
export {
  MessageChannel,
  MessageChannelState,
  Worker,
  WorkerDomain,
  WorkerState,
} from "../../services/system/workers";
