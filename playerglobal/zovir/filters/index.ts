export { BitmapFilter } from "../../filters/BitmapFilter";
