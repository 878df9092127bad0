export { Package, PropertyEnumHelper } from "../../../air/html/scriptBridge";
