export { embed } from "../../startup/embed";
