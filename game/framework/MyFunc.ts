import type { DisplayObject, DisplayObjectContainer } from "zovir/display";
import { ColorTransform, Point } from "zovir/geom";
import { register } from "zovir/model";
import { getDefinitionByName, getQualifiedClassName } from "zovir/utils";
import { random, seed } from "./random";

/** Small helpers of the whole game. */
export class MyFunc {
  static {
    register(MyFunc, "VurArev.GameTemplate::MyFunc");
  }

  /** Tests play the same game again. */
  static readonly seed = seed;

  /** A whole number from 0 to n - 1. */
  static random(n: number): number {
    return Math.floor(random() * Math.trunc(n));
  }

  /** Paints all of the target in one colour; its transparency stays. */
  static recolour(colour: number, target: DisplayObject): void {
    const [red, green, blue] = [colour >> 16, (colour >> 8) & 255, colour & 255];
    target.transform.colorTransform = new ColorTransform(0, 0, 0, 1, red, green, blue, 0);
  }

  static removeArrElement<T>(list: T[], value: T): void {
    const index = list.indexOf(value);
    if (index >= 0) list.splice(index, 1);
  }

  static indArrElement<T>(list: readonly T[], value: T): number {
    return list.indexOf(value);
  }

  static hasArrElement<T>(list: readonly T[], value: T): boolean {
    return list.includes(value);
  }

  static cloneArray<T>(list: readonly T[]): T[] {
    return [...list];
  }

  static getClassName(value: unknown, short = false): string {
    const name = getQualifiedClassName(value);
    return short ? name.slice(name.lastIndexOf(":") + 1) : name;
  }

  /** Null when the name belongs to something that is no class; an unknown name is an error. */
  static getClass<T extends object = DisplayObject>(name: string): (new () => T) | null {
    const found = getDefinitionByName(name);
    return typeof found === "function" ? (found as new () => T) : null;
  }

  /** A link for texts in HTML. */
  static hrefTo(text: string, address: string): string {
    return `<a href='${address}' target='_blank'><u><b>${text}</b></u></a>`;
  }

  /** Whether one of the clip's markers "p1", "p2" … lies on the target. */
  static isHitTest(clip: DisplayObjectContainer, target: DisplayObject, shape = false): boolean {
    for (let i = 1; ; i++) {
      const marker = clip.getChildByName(`p${i}`);
      if (marker === null) return false;
      const { x, y } = clip.localToGlobal(new Point(marker.x, marker.y));
      if (target.hitTestPoint(x, y, shape)) return true;
    }
  }
}
