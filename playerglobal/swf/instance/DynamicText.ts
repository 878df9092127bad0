/*
 * Builds a text field from its definition, and can do so again for a field that was used before.
 * constructFromTag ties the field to its file, then reads the box, the format and the text,
 * writing many of the inherited fields directly. The font is found through the file, by class, by
 * name or by id, so the tie has to come before the format. Font size and layout measures are
 * turned into whole pixels on the way.
 */
import type { Rectangle } from "../../display/geometry/Rectangle";
import { register } from "../../kernel/register";
import { TextFormatAlign } from "../../text/constants";
import { TextField } from "../../text/field/TextField";
import { Font } from "../../text/font/Font";
import type { SWFTimelineContainer } from "../SWFTimelineContainer";
import type { Definition } from "../symbolFactory";
import { EditText, EditText2, TagDefineEditText } from "../tags/text/TagDefineEditText";
import { TagDefineFont2 } from "../tags/text/TagDefineFont2";
import { bindToFile, leaveFile } from "./definitions";
import type { SymbolObject } from "./SymbolObject";

/**
 * Twips per pixel.
 */
const TWIPS = 20;
/**
 * Indexed by the align number of the definition, so the order matters: 2 gives CENTER. A number
 * outside the list ends up as LEFT.
 */
const ALIGNMENTS = [
  TextFormatAlign.LEFT,
  TextFormatAlign.RIGHT,
  TextFormatAlign.CENTER,
  TextFormatAlign.JUSTIFY,
];

/** A text field of a SWF file. */
export class DynamicText extends TextField implements SymbolObject {
  __tag!: TagDefineEditText | null;
  __data!: SWFTimelineContainer | null;
  /** The field stood in the tree of a file when its font was looked up. */
  _constructedWithRoot!: boolean;

  static {
    // The defaults sit on the prototype because a field initializer would run after super() and
    // wipe a value stored by then.
    const fields = DynamicText.prototype;
    fields.__tag = null;
    fields.__data = null;
    fields._constructedWithRoot = false;
    register(DynamicText, "zovir.__native.format.swf.instance::DynamicText");
  }

  constructor(...definitions: readonly unknown[]) {
    super();
    this.constructFromTag(...definitions);
  }

  presetTag(definition: Definition | null): void {
    if (definition instanceof TagDefineEditText) this.__tag = definition;
  }

  /** A placement speaks of the text's origin, which need not be the field's corner. */
  get __placementOrigin(): Rectangle | null {
    return this.__tag?.bounds ?? null;
  }

  /** Makes the field as its definition says, whatever it was before. */
  constructFromTag(...definitions: readonly unknown[]): void {
    // A definition that is passed in wins over the preset one.
    const tag = definitions.find((each) => each instanceof TagDefineEditText) ?? this.__tag;
    if (tag === null) return;
    bindToFile(this, tag);
    this._readBox(tag);
    // Needs the tie to the file from above, since fonts are looked up through __data.
    this._readFormat(tag);
    this.__setType(tag.flags1 & EditText.READ_ONLY ? null : "input");
    this._readText(tag);
    // _readFormat has changed this object in place, past the setter; here the setter gets it in
    // its finished state.
    this.__setDefaultTextFormat(this._defaultTextFormat);
  }

  __renew(): void {
    this.__reset();
  }

  override __stopAllMovieClips(unload: boolean, swfUID: number): void {
    leaveFile(this, swfUID);
    super.__stopAllMovieClips(unload, swfUID);
  }

  override toString(): string {
    return "[object DynamicText]";
  }

  private _readBox({ bounds, flags1, flags2, maxLength }: TagDefineEditText): void {
    this._width = bounds.width;
    this._height = bounds.height;
    this._wordWrap = (flags1 & EditText.WORD_WRAP) !== 0;
    this._multiline = (flags1 & EditText.MULTILINE) !== 0;
    this._displayAsPassword = (flags1 & EditText.PASSWORD) !== 0;
    this._selectable = (flags2 & EditText2.NO_SELECT) === 0;
    this._autoSize = flags2 & EditText2.AUTO_SIZE ? "left" : null;
    this._maxChars = flags1 & EditText.HAS_MAX_LENGTH ? maxLength : 0;
    this._border = (flags2 & EditText2.BORDER) !== 0;
    // One flag governs both the frame and the ground: a black line around white.
    this._background = this._border;
    this._borderColor = 0;
    this._backgroundColor = 0xffffff;
  }

  private _readFormat(tag: TagDefineEditText): void {
    const format = this._defaultTextFormat;
    // Without the flag the format keeps the color it had.
    if (tag.flags1 & EditText.HAS_TEXT_COLOR) format._color = tag.textColor;
    // Rounded, whereas the margins below are cut: a font height of 250 is 12.5 pixels and gives
    // 13, a left margin of 250 gives 12.
    format._size = Math.round(tag.fontHeight / TWIPS);
    if (tag.flags1 & EditText.HAS_FONT || tag.flags2 & EditText2.HAS_FONT_CLASS) {
      const name = this._fontNameOf(tag);
      const font = this._findFont(tag, name);
      this._embedFonts = font !== null;
      // When no embedded font is found, the bare name stays in the format, and it may be null.
      format._font = font ?? name;
    }
    if ((tag.flags2 & EditText2.HAS_LAYOUT) === 0) return;
    format._align = ALIGNMENTS[tag.align] ?? TextFormatAlign.LEFT;
    format._leftMargin = Math.trunc(tag.leftMargin / TWIPS);
    format._rightMargin = Math.trunc(tag.rightMargin / TWIPS);
    format._indent = Math.trunc(tag.indent / TWIPS);
    format._leading = Math.trunc(tag.leading / TWIPS);
  }

  /** Tools that end the name with a zero character know it without blanks. */
  private _fontNameOf({ flags1, fontId }: TagDefineEditText): string | null {
    if ((flags1 & EditText.HAS_FONT) === 0) return null;
    const font = this.__data?.getDefinitionTag(fontId);
    if (!(font instanceof TagDefineFont2)) return null;
    const { fontName } = font;
    // "Some Font" with a zero character at its end becomes "SomeFont"; without the zero character
    // the blank stays.
    return fontName.endsWith("\0") ? fontName.slice(0, -1).replaceAll(" ", "") : fontName;
  }

  /** The font that the file brings along. */
  private _findFont(tag: TagDefineEditText, name: string | null): Font | null {
    if (tag.flags2 & EditText2.HAS_FONT_CLASS) return this._fontOfClass(tag);
    if (name === null) return null;
    // Outside a tree the name alone is tried first. Inside one, or when that finds nothing, the
    // font id and the hash of the file narrow the search.
    this._constructedWithRoot = this.loaderInfo !== null;
    const byName = this._constructedWithRoot ? null : Font.__findEmbeddedFont(name);
    return byName ?? Font.__findEmbeddedFont(name, tag.fontId, this.__data?.getHash() ?? null);
  }

  private _fontOfClass(tag: TagDefineEditText): Font | null {
    const FontClass = tag.fontClass && this.__data?.getSWFClass(tag.fontClass);
    // The instance is kept on the tag, so fields of the same definition share one font and the
    // class is constructed once.
    if (tag.fontClassIns === null && typeof FontClass === "function") {
      tag.fontClassIns = Reflect.construct(FontClass, []);
    }
    return tag.fontClassIns instanceof Font ? tag.fontClassIns : null;
  }

  private _readText({ flags1, flags2, initialText }: TagDefineEditText): void {
    // The HTML flag counts only when the definition has a text at all.
    if ((flags1 & EditText.HAS_TEXT) === 0) this.__setText(null, 0);
    else if (flags2 & EditText2.HTML) this.__setHTMLText(initialText ?? "");
    else this.__setText(initialText, 0);
  }
}
