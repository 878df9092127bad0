/*
 * Answers questions about static text with fixed values: no argument is read and nothing is
 * stored, so the calls may come in any order. Loading the module also registers the class and puts
 * a factory for it into the display extras.
 */
import { extras } from "../display/extras";
import { AS3Object } from "../kernel/AS3Object";
import { register } from "../kernel/register";

/** The static text of a container as the program may ask for it; it is never told any. */
export class TextSnapshot extends AS3Object {
  static {
    register(TextSnapshot, "zovir.text::TextSnapshot");
  }

  get charCount(): number {
    return 0;
  }

  findText(_beginIndex: number, _textToFind: string, _caseSensitive: boolean): number {
    return 0;
  }

  getSelected(_beginIndex: number, _endIndex: number): boolean {
    return true;
  }

  getSelectedText(_includeLineEndings = false): string | null {
    // Null and not an empty string, so callers have to check before using it.
    return null;
  }

  getText(_beginIndex: number, _endIndex: number, _includeLineEndings = false): string | null {
    return null;
  }

  getTextRunInfo(_beginIndex: number, _endIndex: number): unknown[] | null {
    return null;
  }

  hitTestTextNearPos(_x: number, _y: number, _maxDistance = 0): number {
    return 0;
  }

  setSelectColor(_hexColor = 0xffff00): void {}

  setSelected(_beginIndex: number, _endIndex: number, _select: boolean): void {}
}

// Each call makes a new object, so two snapshots are never identical.
extras.textSnapshot = () => new TextSnapshot();
