export { ExternalInterface } from "../../services/page/ExternalInterface";
