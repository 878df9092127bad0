/*
 * Keeps values in a map of its own for each clipboard, under whatever format name the program
 * chose. Setting a format again replaces its value.
 */
import { AS3Object } from "../kernel/AS3Object";
import { lazy } from "../kernel/definitions";
import { register } from "../kernel/register";

/** A store of values by format. */
export class Clipboard extends AS3Object {
  private readonly _values = new Map<string, unknown>();

  static {
    register(Clipboard, "zovir.desktop::Clipboard");
  }

  /** Shared by the program; it does not reach beyond the page. */
  static get generalClipboard(): Clipboard {
    return lazy(Clipboard, "generalClipboard", () => new Clipboard());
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

  /**
   * The transfer mode changes nothing. A missing format gives null, as does a stored undefined,
   * which `hasFormat` would still report as present.
   */
  getData(format: string, _transferMode = "originalPreferred"): unknown {
    return this._values.get(format) ?? null;
  }

  hasFormat(format: string): boolean {
    return this._values.has(format);
  }

  setData(format: string, data: unknown, _serializable = true): void {
    this._values.set(format, data);
  }

  /**
   * False tells the program that its handler was not kept.
   */
  setDataHandler(_format: string, _handler: unknown, _serializable = true): boolean {
    return false;
  }
}
