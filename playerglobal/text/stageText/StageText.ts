/*
 * Lets programs that use a stage text run without one: its properties can be set and its methods
 * called, but nothing comes of it. makeInert puts accessors without a store on the prototypes
 * while the classes are being defined, before there is an instance. Events do work, since
 * StageText is a real EventDispatcher, and StageTextImpl sends them to it.
 */
import type { Rectangle } from "../../display/geometry/Rectangle";
import type { Stage } from "../../display/Stage";
import { EventDispatcher } from "../../events/EventDispatcher";
import { AS3Object } from "../../kernel/AS3Object";
import { constants } from "../../kernel/constants";
import type { int, uint } from "../../kernel/numbers";
import { declareInterface, register } from "../../kernel/register";
import type { BitmapData } from "../../render/bitmap/BitmapData";

/** The members can be read and written, but keep nothing: texts are typed into text fields. */
function makeInert(prototype: object, names: string): void {
  // Names are parted by exactly one blank.
  for (const name of names.split(" ")) {
    // The empty setter is needed, because assigning to a property with only a getter throws in
    // strict code. Reading gives undefined.
    Object.defineProperty(prototype, name, { configurable: true, get() {}, set() {} });
  }
}

export class StageTextInitOptions extends AS3Object {
  /**
   * "declare" creates no field. A real one could become a property of the instance and hide the
   * accessor on the prototype.
   */
  declare multiline: boolean;

  static {
    makeInert(StageTextInitOptions.prototype, "multiline");
    register(StageTextInitOptions, "zovir.text::StageTextInitOptions");
  }

  constructor(multiline = false) {
    super();
    // This goes to the empty setter, so multiline reads as undefined even after passing true.
    this.multiline = multiline;
  }
}

export const StageTextClearButtonMode = constants("zovir.text::StageTextClearButtonMode", {
  NEVER: "never",
  WHILE_EDITING: "whileEditing",
  UNLESS_EDITING: "unlessEditing",
  ALWAYS: "always",
});

/** An input of the device over the stage, for programs that name it. */
export class StageText extends EventDispatcher {
  /**
   * Whatever the types below say, reading any of these gives undefined.
   */
  declare editable: boolean;
  declare text: string;
  declare fontFamily: string;
  declare fontSize: int;
  declare color: uint;
  declare fontWeight: string;
  declare fontPosture: string;
  declare displayAsPassword: boolean;
  declare maxChars: int;
  declare readonly multiline: boolean;
  declare restrict: string;
  declare returnKeyLabel: string;
  declare textAlign: string;
  declare softKeyboardType: string;
  declare autoCapitalize: string;
  declare autoCorrect: boolean;
  declare locale: string;
  declare readonly selectionActiveIndex: int;
  declare readonly selectionAnchorIndex: int;
  declare stage: Stage;
  declare viewPort: Rectangle;
  declare visible: boolean;
  declare clearButtonMode: string;

  static {
    // This list has to name the same members as the declarations above. One left out would become
    // an ordinary property at its first assignment and keep its value. Each piece but the last
    // ends with a blank, or two names would run together.
    makeInert(
      StageText.prototype,
      "editable text fontFamily fontSize color fontWeight fontPosture displayAsPassword maxChars " +
        "multiline restrict returnKeyLabel textAlign softKeyboardType autoCapitalize autoCorrect " +
        "locale selectionActiveIndex selectionAnchorIndex stage viewPort visible clearButtonMode",
    );
    register(StageText, "zovir.text::StageText");
  }

  constructor(initOptions: StageTextInitOptions | null = null) {
    super();
    // Null and a missing argument both lead to fresh options. An override of init in a subclass
    // runs before that subclass's own fields are set.
    this.init(initOptions ?? new StageTextInitOptions());
  }

  init(_options: StageTextInitOptions): void {}

  assignFocus(): void {}

  selectRange(_anchorIndex: int, _activeIndex: int): void {}

  drawViewPortToBitmapData(_bitmap: BitmapData): void {}

  dispose(): void {}
}

/** What an input method asks of the text that it composes in. */
export interface IIMEClient {
  readonly compositionStartIndex: int;
  readonly compositionEndIndex: int;
  readonly verticalTextLayout: boolean;
  readonly selectionAnchorIndex: int;
  readonly selectionActiveIndex: int;
  updateComposition(text: string, attributes: object, start: int, end: int): void;
  confirmComposition(text?: string | null, preserveSelection?: boolean): void;
  getTextBounds(startIndex: int, endIndex: int): Rectangle;
  selectRange(anchorIndex: int, activeIndex: int): void;
  getTextInRange(startIndex: int, endIndex: int): string;
}
/**
 * The interface exists only for the type checker. This constant of the same name is what remains
 * of it at run time.
 */
export const IIMEClient = declareInterface<IIMEClient>("zovir.text.ime::IIMEClient");
