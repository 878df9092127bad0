export { Package, PropertyEnumHelper } from "../../../air/scriptBridge";
