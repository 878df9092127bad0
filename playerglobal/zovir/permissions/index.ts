export { PermissionStatus } from "../../air/notifications";
