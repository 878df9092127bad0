/*
 * Stores values by format, either in a map of the clipboard's own or, for the general one, in the
 * map that the page shares. Which map it holds decides how values are written and what a missing
 * one reads as.
 */
import { clipboard, pageClipboard } from "../../display/pageClipboard";
import { AS3Object } from "../../kernel/AS3Object";
import { lazy } from "../../kernel/definitions";
import { register } from "../../kernel/register";

/** A store of values by format. */
export class Clipboard extends AS3Object {
  private _values = new Map<string, unknown>();

  static {
    register(Clipboard, "zovir.desktop::Clipboard");
  }

  /** The system's: it takes texts only, and has those that the player pastes into the page. */
  static get generalClipboard(): Clipboard {
    return lazy(Clipboard, "generalClipboard", () => {
      const general = new Clipboard();
      // The map itself is taken over, not a copy, so texts that arrive in it later are seen here.
      // `_isGeneral` also relies on its being the same object.
      general._values = pageClipboard;
      return general;
    });
  }

  get formats(): string[] {
    return [...this._values.keys()];
  }

  clear(): void {
    this._values.clear();
  }

  clearData(format: string): void {
    this._values.delete(format);
  }

  getData(format: string, _transferMode = "originalPreferred"): unknown {
    const data = this._values.get(format);
    // A missing format reads undefined on the general clipboard and null on others.
    return this._isGeneral ? data : (data ?? null);
  }

  hasFormat(format: string): boolean {
    return this._values.has(format);
  }

  setData(format: string, data: unknown, _serializable = true): void {
    // Writing goes through `clipboard` instead of straight into the shared map.
    if (this._isGeneral) clipboard.setDataSync(format, data);
    else this._values.set(format, data);
  }

  setDataHandler(_format: string, _handler: unknown, _serializable = true): boolean {
    return false;
  }

  private get _isGeneral(): boolean {
    return this._values === pageClipboard;
  }
}
