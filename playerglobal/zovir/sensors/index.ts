export { Geolocation } from "../../air/notifications";
