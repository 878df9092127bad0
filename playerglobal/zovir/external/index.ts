export { ExternalInterface } from "../../services/ExternalInterface";
