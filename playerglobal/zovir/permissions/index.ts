export { PermissionStatus } from "../../air/desktop/notifications";
