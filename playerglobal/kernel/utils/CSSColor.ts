/*
 * Turns colours from text into numbers of the form 0xRRGGBB and back into text for styles. Colour
 * names take a detour through the browser: the name is set on one shared hidden element, and the
 * computed style that comes back as "rgb(…)" is parsed like any other text. On the way out a
 * colour transform may be applied, with its results held to the range that styles allow.
 */
import type { uint } from "../numbers";
import { register } from "../register";

/** The members of a colour transform that colours are multiplied by and moved by. */
interface ChannelTransform {
  readonly redMultiplier: number;
  readonly greenMultiplier: number;
  readonly blueMultiplier: number;
  readonly alphaMultiplier: number;
  /**
   * Offsets count in steps of a channel from 0 to 255, that of alpha too, while multipliers are
   * plain factors.
   */
  readonly redOffset: number;
  readonly greenOffset: number;
  readonly blueOffset: number;
  readonly alphaOffset: number;
}

/** Colours as the page's styles write them, and the names of its system colours. */
export class CSSColor {
  static readonly ActiveBorder = "ActiveBorder";
  static readonly ActiveCaption = "ActiveCaption";
  static readonly AppWorkspace = "AppWorkspace";
  static readonly Background = "Background";
  static readonly ButtonFace = "ButtonFace";
  static readonly ButtonHighlight = "ButtonHighlight";
  static readonly ButtonShadow = "ButtonShadow";
  static readonly ButtonText = "ButtonText";
  static readonly CaptionText = "CaptionText";
  static readonly GrayText = "GrayText";
  static readonly Highlight = "Highlight";
  static readonly HighlightText = "HighlightText";
  static readonly InactiveBorder = "InactiveBorder";
  static readonly InactiveCaption = "InactiveCaption";
  static readonly InactiveCaptionText = "InactiveCaptionText";
  static readonly InfoBackground = "InfoBackground";
  static readonly InfoText = "InfoText";
  static readonly Menu = "Menu";
  static readonly MenuText = "MenuText";
  static readonly Scrollbar = "Scrollbar";
  static readonly ThreeDDarkShadow = "ThreeDDarkShadow";
  static readonly ThreeDFace = "ThreeDFace";
  static readonly ThreeDHighlight = "ThreeDHighlight";
  static readonly ThreeDLightShadow = "ThreeDLightShadow";
  static readonly ThreeDShadow = "ThreeDShadow";
  static readonly Window = "Window";
  static readonly WindowFrame = "WindowFrame";
  static readonly WindowText = "WindowText";

  /**
   * Has no flag g on purpose of use: with it, exec would start at the end of the previous match,
   * as the expression is shared by all calls. "rgba(…)" does not match, since a bracket or blanks
   * must follow "rgb".
   */
  static readonly REGEXP_RGB = /rgb *\( *([0-9]{1,3}) *, *([0-9]{1,3}) *, *([0-9]{1,3}) *\)/;

  /** Hidden element whose computed style tells what a colour name means here. */
  static sDiv: HTMLElement | null = null;

  static {
    register(CSSColor, "zovir.__native.utils::CSSColor");
  }

  static keywordToHex(keyword: string): uint {
    // Made at the first call and kept, so document.body must exist by then. The element has to be
    // in the document for its computed style to be filled in.
    CSSColor.sDiv ??= hiddenElement();
    CSSColor.sDiv.style.backgroundColor = keyword;
    return CSSColor.stringToHex(getComputedStyle(CSSColor.sDiv).backgroundColor);
  }

  /** Reads "rgb(…)"; any other text is black. */
  static stringToHex(text: string): uint {
    const found = CSSColor.REGEXP_RGB.exec(text);
    if (!found) return 0;
    // "rgb(255, 128, 0)" becomes 0xff0000 | 0x8000 | 0, which is 0xff8000.
    return ((Number(found[1]) << 16) | (Number(found[2]) << 8) | Number(found[3])) >>> 0;
  }

  /** Reads hexadecimal digits, with "#" or "0x" in front or nothing; any other text is black. */
  static numberStringToHex(text: string): uint {
    // Text that is not hexadecimal makes Number return NaN, which >>> 0 turns into 0.
    return Number(`0x${text.replace("#", "").replace("0x", "")}`) >>> 0;
  }

  /**
   * Takes the opacity from alpha, from 0 to 1; bits of the colour above the lowest 24 are ignored.
   */
  static hexToString(color: uint, alpha = 1, transform: ChannelTransform | null = null): string {
    let red = (color >> 16) & 0xff;
    let green = (color >> 8) & 0xff;
    let blue = color & 0xff;
    let opacity = alpha;
    if (transform) {
      // A red of 200 with multiplier 0.5 and offset 20 gives 120; with multiplier 2 it would give
      // 420 and is held at 255.
      red = channel(red * transform.redMultiplier + transform.redOffset);
      green = channel(green * transform.greenMultiplier + transform.greenOffset);
      blue = channel(blue * transform.blueMultiplier + transform.blueOffset);
      // Opacity runs from 0 to 1, so the offset is divided by 255 first: alpha 1, multiplier 0.5
      // and offset 51 give 0.7.
      opacity = clamp(alpha * transform.alphaMultiplier + transform.alphaOffset / 255, 1);
    }
    if (opacity === 1) return `rgb(${red},${green},${blue})`;
    return `rgba(${red},${green},${blue},${opacity})`;
  }

  static hexToStringSimple(argb: uint): string {
    // The shift without sign matters: with >> an alpha of 0x80 or more would come out negative.
    // 0x80ff0000 gives 128 / 255, about 0.5.
    const alpha = (argb >>> 24) / 255;
    return `rgba(${(argb >> 16) & 0xff},${(argb >> 8) & 0xff},${argb & 0xff},${alpha})`;
  }
}

function channel(value: number): number {
  // Cuts fractions off after clamping, so 127.9 becomes 127.
  return Math.trunc(clamp(value, 255));
}

function clamp(value: number, highest: number): number {
  return Math.min(Math.max(value, 0), highest);
}

function hiddenElement(): HTMLElement {
  const element = document.createElement("div");
  element.style.display = "none";
  document.body.append(element);
  return element;
}
