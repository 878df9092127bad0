export { generateRandomBytes } from "../../air/concurrent";
