export { Accelerometer, DeviceRotation, Geolocation } from "../../services/system/inputs";
