/*
 * Gives names to key codes and key texts, and works out the character code that a browser key
 * event stands for. The constants are more than labels: __getCharCode looks some of them up by
 * name at run time, and CharCodeStrings is gathered from those with the KEYNAME_ prefix. Renaming
 * a constant can therefore change a result without a type error.
 */
import { register } from "../../kernel/register";

/** Key codes are those of the web view, which key events carry unchanged. */
export class Keyboard {
  /**
   * Letter keys have the code of the capital letter, whatever is typed: the key for "a" is 65,
   * while __getCharCode gives 97 for "a" and 65 for "A".
   */
  static readonly A = 65;
  static readonly B = 66;
  static readonly C = 67;
  static readonly D = 68;
  static readonly E = 69;
  static readonly F = 70;
  static readonly G = 71;
  static readonly H = 72;
  static readonly I = 73;
  static readonly J = 74;
  static readonly K = 75;
  static readonly L = 76;
  static readonly M = 77;
  static readonly N = 78;
  static readonly O = 79;
  static readonly P = 80;
  static readonly Q = 81;
  static readonly R = 82;
  static readonly S = 83;
  static readonly T = 84;
  static readonly U = 85;
  static readonly V = 86;
  static readonly W = 87;
  static readonly X = 88;
  static readonly Y = 89;
  static readonly Z = 90;
  /**
   * The digit row counts from 48 and the number pad from 96, so 5 is 53 here and 101 there. Both
   * type "5", for which __getCharCode gives 53.
   */
  static readonly NUMBER_0 = 48;
  static readonly NUMBER_1 = 49;
  static readonly NUMBER_2 = 50;
  static readonly NUMBER_3 = 51;
  static readonly NUMBER_4 = 52;
  static readonly NUMBER_5 = 53;
  static readonly NUMBER_6 = 54;
  static readonly NUMBER_7 = 55;
  static readonly NUMBER_8 = 56;
  static readonly NUMBER_9 = 57;
  static readonly NUMPAD_0 = 96;
  static readonly NUMPAD_1 = 97;
  static readonly NUMPAD_2 = 98;
  static readonly NUMPAD_3 = 99;
  static readonly NUMPAD_4 = 100;
  static readonly NUMPAD_5 = 101;
  static readonly NUMPAD_6 = 102;
  static readonly NUMPAD_7 = 103;
  static readonly NUMPAD_8 = 104;
  static readonly NUMPAD_9 = 105;
  static readonly NUMPAD_MULTIPLY = 106;
  static readonly NUMPAD_ADD = 107;
  static readonly NUMPAD_SUBTRACT = 109;
  static readonly NUMPAD_DECIMAL = 110;
  static readonly NUMPAD_DIVIDE = 111;
  /**
   * F1 to F15 must stay without gaps: silentKeys builds its range from the two ends, 126 - 112 + 1
   * = 15 codes.
   */
  static readonly F1 = 112;
  static readonly F2 = 113;
  static readonly F3 = 114;
  static readonly F4 = 115;
  static readonly F5 = 116;
  static readonly F6 = 117;
  static readonly F7 = 118;
  static readonly F8 = 119;
  static readonly F9 = 120;
  static readonly F10 = 121;
  static readonly F11 = 122;
  static readonly F12 = 123;
  static readonly F13 = 124;
  static readonly F14 = 125;
  static readonly F15 = 126;
  static readonly LEFT = 37;
  static readonly UP = 38;
  static readonly RIGHT = 39;
  static readonly DOWN = 40;
  static readonly SPACE = 32;
  /**
   * ENTER, ESCAPE, BACKSPACE and TAB have key codes that are also their character codes.
   * __getCharCode relies on this and finds them by the browser's key name in capitals.
   */
  static readonly ENTER = 13;
  static readonly ESCAPE = 27;
  static readonly BACKSPACE = 8;
  static readonly TAB = 9;
  /**
   * 46 is also the character code of ".", which is why __getCharCode treats this key apart.
   */
  static readonly DELETE = 46;
  static readonly INSERT = 45;
  static readonly HOME = 36;
  static readonly END = 35;
  static readonly PAGE_UP = 33;
  static readonly PAGE_DOWN = 34;
  static readonly SHIFT = 16;
  static readonly CONTROL = 17;
  static readonly ALTERNATE = 18;
  static readonly CAPS_LOCK = 20;
  static readonly PAUSE = 19;
  /**
   * From here to QUOTE the values are codes of keys, not of characters: the semicolon key is 186,
   * but ";" is character 59.
   */
  static readonly SEMICOLON = 186;
  static readonly EQUAL = 187;
  static readonly COMMA = 188;
  static readonly MINUS = 189;
  static readonly PERIOD = 190;
  static readonly SLASH = 191;
  static readonly BACKQUOTE = 192;
  static readonly LEFTBRACKET = 219;
  static readonly BACKSLASH = 220;
  static readonly RIGHTBRACKET = 221;
  static readonly QUOTE = 222;

  /** Keys of phones and remote controls. */
  static readonly BACK = 166;
  static readonly MENU = 93;
  static readonly SEARCH = 170;

  /** Characters, not keys. */
  static readonly CR = 13;
  static readonly LF = 10;

  /**
   * The prefix KEYNAME_ puts a text into CharCodeStrings, and its place here sets its place there.
   * A new one must stand above that field, because static fields are filled from top to bottom.
   */
  static readonly KEYNAME_UPARROW = "Up";
  static readonly KEYNAME_DOWNARROW = "Down";
  static readonly KEYNAME_LEFTARROW = "Left";
  static readonly KEYNAME_RIGHTARROW = "Right";
  static readonly KEYNAME_F1 = "F1";
  static readonly KEYNAME_F2 = "F2";
  static readonly KEYNAME_F3 = "F3";
  static readonly KEYNAME_F4 = "F4";
  static readonly KEYNAME_F5 = "F5";
  static readonly KEYNAME_F6 = "F6";
  static readonly KEYNAME_F7 = "F7";
  static readonly KEYNAME_F8 = "F8";
  static readonly KEYNAME_F9 = "F9";
  static readonly KEYNAME_F10 = "F10";
  static readonly KEYNAME_F11 = "F11";
  static readonly KEYNAME_F12 = "F12";
  static readonly KEYNAME_F13 = "F13";
  static readonly KEYNAME_F14 = "F14";
  static readonly KEYNAME_F15 = "F15";
  static readonly KEYNAME_F16 = "F16";
  static readonly KEYNAME_F17 = "F17";
  static readonly KEYNAME_F18 = "F18";
  static readonly KEYNAME_F19 = "F19";
  static readonly KEYNAME_F20 = "F20";
  static readonly KEYNAME_F21 = "F21";
  static readonly KEYNAME_F22 = "F22";
  static readonly KEYNAME_F23 = "F23";
  static readonly KEYNAME_F24 = "F24";
  static readonly KEYNAME_F25 = "F25";
  static readonly KEYNAME_F26 = "F26";
  static readonly KEYNAME_F27 = "F27";
  static readonly KEYNAME_F28 = "F28";
  static readonly KEYNAME_F29 = "F29";
  static readonly KEYNAME_F30 = "F30";
  static readonly KEYNAME_F31 = "F31";
  static readonly KEYNAME_F32 = "F32";
  static readonly KEYNAME_F33 = "F33";
  static readonly KEYNAME_F34 = "F34";
  static readonly KEYNAME_F35 = "F35";
  static readonly KEYNAME_INSERT = "Insert";
  static readonly KEYNAME_DELETE = "Delete";
  static readonly KEYNAME_HOME = "Home";
  static readonly KEYNAME_BEGIN = "Begin";
  static readonly KEYNAME_END = "End";
  static readonly KEYNAME_PAGEUP = "PageUp";
  static readonly KEYNAME_PAGEDOWN = "PageDown";
  static readonly KEYNAME_PRINTSCREEN = "PrintScreen";
  static readonly KEYNAME_SCROLLLOCK = "ScrollLock";
  static readonly KEYNAME_PAUSE = "Pause";
  static readonly KEYNAME_SYSREQ = "SysReq";
  static readonly KEYNAME_BREAK = "Break";
  static readonly KEYNAME_RESET = "Reset";
  static readonly KEYNAME_STOP = "Stop";
  static readonly KEYNAME_MENU = "Menu";
  static readonly KEYNAME_USER = "User";
  static readonly KEYNAME_SYSTEM = "System";
  static readonly KEYNAME_PRINT = "Print";
  static readonly KEYNAME_CLEARLINE = "ClearLine";
  static readonly KEYNAME_CLEARDISPLAY = "ClearDisplay";
  static readonly KEYNAME_INSERTLINE = "InsertLine";
  static readonly KEYNAME_DELETELINE = "DeleteLine";
  static readonly KEYNAME_INSERTCHAR = "InsertChar";
  static readonly KEYNAME_DELETECHAR = "DeleteChar";
  static readonly KEYNAME_PREV = "Prev";
  static readonly KEYNAME_NEXT = "Next";
  static readonly KEYNAME_SELECT = "Select";
  static readonly KEYNAME_EXECUTE = "Execute";
  static readonly KEYNAME_UNDO = "Undo";
  static readonly KEYNAME_REDO = "Redo";
  static readonly KEYNAME_FIND = "Find";
  static readonly KEYNAME_HELP = "Help";
  static readonly KEYNAME_MODESWITCH = "ModeSwitch";

  /** The names above, in their order. */
  static readonly CharCodeStrings: readonly string[] = Object.entries(Keyboard).flatMap(
    ([name, text]) => (name.startsWith("KEYNAME_") ? [text as string] : []),
  );

  /** Claimed for every device: otherwise each object that listens to keys would open a text input. */
  static readonly hasVirtualKeyboard = true;

  static {
    register(Keyboard, "zovir.ui::Keyboard");
  }

  /** The character that a key types, or 0. */
  static __getCharCode(event: globalThis.KeyboardEvent | null | undefined): number {
    // Callers may pass no event at all and get the same answer as for a key that types nothing.
    if (!event) return 0;
    // An event without a key text goes on with "", which matches no constant, so only the key code
    // can still give a result.
    const key = event.key ?? "";
    // A single code unit is the typed character itself, with Shift and the keyboard layout already
    // applied. A character made of two code units does not pass here, finds no constant below and
    // gives 0.
    if (key.length === 1) return key.charCodeAt(0);
    // Must come before the lookup, which would find DELETE and return 46, the code of ".".
    if (event.keyCode === Keyboard.DELETE) return DELETE_CHARACTER;
    // Must also come before the lookup: "F1" would find the constant 112, which is the character
    // "p", and "Shift" would give 16.
    if (silentKeys.has(event.keyCode)) return 0;
    // What is left is mostly a matter of names: "Enter" becomes ENTER and gives 13, "Backspace"
    // gives 8. A name without a constant, such as "Unidentified", gives undefined and so 0.
    const code: unknown = Reflect.get(Keyboard, key.toUpperCase());
    // The lookup can reach any static member, so a result that is not a number is turned down.
    return typeof code === "number" ? code : 0;
  }
}

/**
 * This and silentKeys are read only when __getCharCode is called. They can therefore stand below
 * the class, and silentKeys has to, since it is built from the class's constants.
 */
const DELETE_CHARACTER = 127;

/** Keys that type nothing, though constants may bear their names. */
const silentKeys: ReadonlySet<number> = new Set([
  Keyboard.PAGE_UP,
  Keyboard.PAGE_DOWN,
  Keyboard.CONTROL,
  Keyboard.ALTERNATE,
  Keyboard.SHIFT,
  Keyboard.UP,
  Keyboard.DOWN,
  Keyboard.LEFT,
  Keyboard.RIGHT,
  Keyboard.HOME,
  Keyboard.END,
  Keyboard.INSERT,
  Keyboard.PAUSE,
  Keyboard.CAPS_LOCK,
  ...Array.from({ length: Keyboard.F15 - Keyboard.F1 + 1 }, (_, i) => Keyboard.F1 + i),
]);
