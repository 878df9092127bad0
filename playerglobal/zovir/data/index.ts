export { SQLCollationType, SQLColumnNameStyle } from "../../display/constants";
