/*
 * Turns key codes into the names printed on the keys, tells whether the device is mobile, and
 * appends lines to the text field given to `setLog`; until one is given, `log` drops its text.
 */
import { register } from "zovir/model";
import { Capabilities } from "zovir/system";
import type { TextField } from "zovir/text";

/** Names of keys from the first code on. The arrows have none. */
const NAMES: readonly (readonly [number, string])[] = [
  [8, "<- TAB"],
  [13, "ENTER"],
  [16, "SHIFT CTRL"],
  [19, "PAUSE CAPS"],
  [27, "ESC"],
  [32, "SPACE PUP PDWN END HOME"],
  [45, "INS DEL"],
  [48, "0 1 2 3 4 5 6 7 8 9"],
  [65, "A B C D E F G H I J K L M N O P Q R S T U V W X Y Z"],
  [96, "NUM0 NUM1 NUM2 NUM3 NUM4 NUM5 NUM6 NUM7 NUM8 NUM9 NUM* NUM+"],
  [109, "NUM- NUM. NUM/ F1 F2 F3 F4 F5 F6 F7 F8 F9 F10 F11 F12"],
  [144, "NUM SCRLK"],
  [186, ";: =+ , -_ . / `~"],
  [219, "[{ \\| ]} \"'"],
];
/**
 * Each space moves on by one code, so HOME, the fifth name in the row from 32, gets 36. A doubled
 * space would shift every name after it in that row.
 */
const keyLib = new Map(
  NAMES.flatMap(([first, names]) => names.split(" ").map((name, i) => [first + i, name] as const)),
);

export class Utils {
  private static _log: TextField | null = null;

  static {
    register(Utils, "com.varnokware.utils::Utils");
  }

  /** What stands on the key; empty for keys without a name. */
  static codeToStr(keyCode: number): string {
    return keyLib.get(keyCode) ?? "";
  }

  static isMobile(): boolean {
    return Capabilities.isMobile;
  }

  static setLog(field: TextField): void {
    Utils._log = field;
  }

  static log(text: string): void {
    Utils._log?.appendText(`${text}\n`);
  }
}
