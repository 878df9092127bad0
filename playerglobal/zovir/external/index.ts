export { ExternalInterface } from "../../services/ExternalInterface";
export { ExtensionContext } from "../../services/system/ExtensionContext";
