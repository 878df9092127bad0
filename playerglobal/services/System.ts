/*
 * Reports script heap sizes, copies text to the clipboard and disposes of XML nodes. The memory
 * getters all start from one reading of `performance.memory`, with zeros in its place where the
 * engine has none. The calls for pausing, exiting and garbage collection are accepted and do
 * nothing, so a program may make them without effect.
 */
import { trace } from "../kernel/log";
import { uint } from "../kernel/numbers";
import { register } from "../kernel/register";
import { as, strict } from "../kernel/typeTests";
import { XML } from "../language/xml/XML";

/** Figures of the script heap, which only some engines report. */
interface HeapFigures {
  readonly jsHeapSizeLimit: number;
  readonly totalJSHeapSize: number;
  readonly usedJSHeapSize: number;
}
/**
 * Lets the getters give 0 instead of failing on an engine without these figures.
 */
const NO_FIGURES: HeapFigures = { jsHeapSizeLimit: 0, totalJSHeapSize: 0, usedJSHeapSize: 0 };

/**
 * Transparent rather than not displayed, because a field that is not rendered cannot be selected
 * for copying. The fixed position keeps it out of the page's layout.
 */
const HIDDEN_INPUT: Partial<CSSStyleDeclaration> = {
  position: "fixed",
  top: "0",
  left: "0",
  width: "2em",
  height: "2em",
  padding: "0",
  border: "none",
  outline: "none",
  boxShadow: "none",
  background: "transparent",
};

export class System {
  static {
    register(System, "zovir.system::System");
  }

  static get ime(): object | null {
    return null;
  }

  static get memory(): HeapFigures {
    return (performance as { memory?: HeapFigures }).memory ?? NO_FIGURES;
  }

  static get totalMemory(): number {
    return uint(System.totalMemoryNumber);
  }

  static get totalMemoryNumber(): number {
    return System.memory.totalJSHeapSize;
  }

  /**
   * The room left up to the limit: a limit of 4000 with 1000 allocated gives 3000. Never below 0.
   */
  static get freeMemory(): number {
    const { jsHeapSizeLimit, totalJSHeapSize } = System.memory;
    return Math.max(jsHeapSizeLimit - totalJSHeapSize, 0);
  }

  static get privateMemory(): number {
    return System.memory.usedJSHeapSize;
  }

  static get useCodePage(): boolean {
    return false;
  }
  static set useCodePage(_value: boolean) {}

  /** The outcome is only traced. */
  static setClipboard(text: string): void {
    const input = document.createElement("textarea");
    Object.assign(input.style, HIDDEN_INPUT);
    input.value = as(text, String) ?? "";
    // Phones would open their keyboard for it.
    input.readOnly = true;
    // The field has to be in the document before its text can be selected.
    document.body.append(input);
    input.select();
    // What `select` leaves out in fields that are read only, on some phones.
    input.setSelectionRange(0, input.value.length);
    // A refused copy may show as a false result or as an exception; both end in a trace, so the
    // caller gets no error and the field is removed below.
    try {
      const outcome = document.execCommand("copy") ? "successful" : "unsuccessful";
      trace(`Copying text command was ${outcome}`);
    } catch {
      trace("Oops, unable to copy");
    }
    input.remove();
  }

  static disposeXML(node: XML | null): void {
    strict(node, XML)?.__dispose();
  }

  static pause(): void {}

  static resume(): void {}

  static exit(_code: number): void {}

  static gc(): void {}

  static pauseForGCIfCollectionImminent(_imminence = 0.75): void {}
}
