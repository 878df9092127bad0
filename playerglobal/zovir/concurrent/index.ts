export { Condition, Mutex } from "../../air/concurrent";
