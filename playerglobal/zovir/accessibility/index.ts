export { AccessibilityImplementation } from "../../air/accessibility";
