import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";

/** Colours are 32-bit values: alpha in the top byte, then red, green and blue. */
export class ColorUtils {
  static {
    register(this, "zovir.__native.format.swf.utils::ColorUtils");
  }

  /** Channels are answered as fractions, 1 for full strength. */
  static alpha(color: uint): number {
    return (color >>> 24) / 255;
  }

  static rgb(color: uint): uint {
    return color & 0xffffff;
  }

  static r(color: uint): number {
    return ((color >> 16) & 255) / 255;
  }

  static g(color: uint): number {
    return ((color >> 8) & 255) / 255;
  }

  static b(color: uint): number {
    return (color & 255) / 255;
  }

  static interpolate(from: uint, to: uint, fraction: number): uint {
    const alpha = mix(from >>> 24, to >>> 24, fraction);
    const red = mix((from >> 16) & 255, (to >> 16) & 255, fraction);
    const green = mix((from >> 8) & 255, (to >> 8) & 255, fraction);
    const blue = mix(from & 255, to & 255, fraction);
    return ((alpha << 24) | (red << 16) | (green << 8) | blue) >>> 0;
  }

  static rgbToString(color: uint): string {
    return `#${hexadecimal(color & 0xffffff, 6)}`;
  }

  static rgbaToString(color: uint): string {
    return `${ColorUtils.rgbToString(color)}(${hexadecimal(color >>> 24, 2)})`;
  }

  static argbToString(color: uint): string {
    return `#(${hexadecimal(color >>> 24, 2)})${hexadecimal(color & 0xffffff, 6)}`;
  }
}

/** Colours of shapes have no alpha at the first two levels; those that were made have no level. */
export function colorText(color: uint, level: uint): string {
  const isOpaque = level === 1 || level === 2;
  return isOpaque ? ColorUtils.rgbToString(color) : ColorUtils.rgbaToString(color);
}

function mix(from: number, to: number, fraction: number): number {
  const first = from / 255;
  return Math.trunc(255 * (first + (to / 255 - first) * fraction));
}

function hexadecimal(value: number, digits: number): string {
  return value.toString(16).padStart(digits, "0");
}
