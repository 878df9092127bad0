/*
 * Builds the classes that describe a stream from tables instead of class bodies: each call names
 * the class, the class it builds on and, for each field, the function for its values. Since such a
 * call yields a value and no type, each constant is followed by a type of the same name, and
 * importers use one name for both. The tables are read while the module loads, so whatever they
 * mention directly must be defined above them.
 */
import { textOrNull } from "../../events/conversions";
import { AVResult } from "../../events/rare/streamStates";
import { AS3Object } from "../../kernel/AS3Object";
import { int } from "../../kernel/numbers";
import { strict } from "../../kernel/typeTests";
import { Dictionary } from "../../language/Dictionary";
import { initially, record, writableRecord } from "../../language/rare/stubs";

/* What describes an adaptive stream. */

export const AVInsertionResult = record("zovir.media::AVInsertionResult", AVResult, {
  periodIndex: int,
  insertedBeforeReadHead: Boolean,
});
/**
 * Derived from the constructor, so that a field added to the table shows up in the type without a
 * second edit. The same goes for the other types below.
 */
export type AVInsertionResult = InstanceType<typeof AVInsertionResult>;

/**
 * Times go through `Number` and can have fractions, while positions in lists go through `int`.
 * Here `int` is needed at run time as a function, which is why it is imported as a value and not
 * only as a type.
 */
export const AVTimeline = record("zovir.media::AVTimeline", AS3Object, {
  type: textOrNull,
  virtualStartTime: Number,
  virtualDuration: Number,
  firstPeriodIndex: int,
  lastPeriodIndex: int,
  complete: Boolean,
});
export type AVTimeline = InstanceType<typeof AVTimeline>;

export const AVPeriodInfo = record("zovir.media::AVPeriodInfo", AS3Object, {
  localStartTime: Number,
  virtualStartTime: Number,
  duration: Number,
  firstCuePointIndex: int,
  lastCuePointIndex: int,
  firstSubscribedTagIndex: int,
  lastSubscribedTagIndex: int,
  userData: int,
  supportsTrickPlay: Boolean,
  targetDuration: Number,
});
export type AVPeriodInfo = InstanceType<typeof AVPeriodInfo>;

/**
 * `Object.assign` answers the very class that it was given, with the constants added. They are
 * therefore read from the class, as in `AVTrackInfo.DTI_608_CAPTIONS`, and the result still works
 * with `new` and `InstanceType`.
 */
export const AVTrackInfo = Object.assign(
  record("zovir.media::AVTrackInfo", AS3Object, {
    description: textOrNull,
    language: textOrNull,
    defaultTrack: Boolean,
    autoSelect: Boolean,
    forced: Boolean,
    activity: Boolean,
    dataTrackInfoServiceType: textOrNull,
    pid: int,
  }),
  {
    DTI_608_CAPTIONS: "DTI608Captions",
    DTI_708_CAPTIONS: "DTI708Captions",
    DTI_WEBVTT_CAPTIONS: "DTIWebVTTCaptions",
  },
);
export type AVTrackInfo = InstanceType<typeof AVTrackInfo>;

export const AVABRProfileInfo = record("zovir.media::AVABRProfileInfo", AS3Object, {
  bitsPerSecond: int,
  width: int,
  height: int,
});
export type AVABRProfileInfo = InstanceType<typeof AVABRProfileInfo>;

export const AVCuePoint = record("zovir.media::AVCuePoint", AS3Object, {
  // `strict` needs the class next to the value, so an arrow function supplies it. It also puts off
  // reading `Dictionary` until a value arrives.
  dictionary: (value: unknown) => strict(value, Dictionary),
  localTime: Number,
});
export type AVCuePoint = InstanceType<typeof AVCuePoint>;

export const AVTagData = record("zovir.media::AVTagData", AS3Object, {
  data: textOrNull,
  localTime: Number,
});
export type AVTagData = InstanceType<typeof AVTagData>;

/**
 * Nothing here ties `policy` to the three names: its entry is the same `textOrNull` that other
 * texts have.
 */
export const AVABRParameters = Object.assign(
  writableRecord("zovir.media::AVABRParameters", AS3Object, {
    policy: textOrNull,
    startBitsPerSecond: int,
    minBitsPerSecond: int,
    maxBitsPerSecond: int,
  }),
  { AGGRESSIVE: "aggressive", MODERATE: "moderate", CONSERVATIVE: "conservative" },
);
export type AVABRParameters = InstanceType<typeof AVABRParameters>;

/**
 * A bare `Boolean` states no start value, so the one field that has to begin as true is wrapped in
 * `initially`.
 */
export const AVNetworkingParams = writableRecord("zovir.media::AVNetworkingParams", AS3Object, {
  forceNativeNetworking: Boolean,
  readSetCookieHeader: initially(true, Boolean),
  useCookieHeaderForAllRequests: Boolean,
});
export type AVNetworkingParams = InstanceType<typeof AVNetworkingParams>;

/**
 * Shared by all ten fields of the caption style, so a change here reaches each of them. It has to
 * stand above the table, as a `const` cannot be read before its line has run.
 */
const style = initially("", textOrNull);

/**
 * The values cannot be worked out from the names: `LEFT_DROP_SHADOW` is "drop_shadow_left", and
 * `MONOSPACE_WITH_SERIFS` is "monospaced_with_serifs". Both sides have to be kept as they are
 * written.
 */
export const AVCaptionStyle = Object.assign(
  writableRecord("zovir.media::AVCaptionStyle", AS3Object, {
    font: style,
    fontColor: style,
    fontEdge: style,
    edgeColor: style,
    backgroundColor: style,
    fillColor: style,
    fontOpacity: style,
    backgroundOpacity: style,
    fillOpacity: style,
    size: style,
  }),
  {
    DEFAULT: "default",
    MONOSPACE_WITH_SERIFS: "monospaced_with_serifs",
    PROPORTIONAL_WITH_SERIFS: "proportional_with_serifs",
    MONOSPACED_WITHOUT_SERIFS: "monospaced_without_serifs",
    PROPORTIONAL_WITHOUT_SERIFS: "proportional_without_serifs",
    CASUAL: "casual",
    CURSIVE: "cursive",
    SMALL_CAPITALS: "small_capitals",
    BLACK: "black",
    GRAY: "gray",
    WHITE: "white",
    BRIGHT_WHITE: "bright_white",
    DARK_RED: "dark_red",
    RED: "red",
    BRIGHT_RED: "bright_red",
    DARK_GREEN: "dark_green",
    GREEN: "green",
    BRIGHT_GREEN: "bright_green",
    DARK_BLUE: "dark_blue",
    BLUE: "blue",
    BRIGHT_BLUE: "bright_blue",
    DARK_YELLOW: "dark_yellow",
    YELLOW: "yellow",
    BRIGHT_YELLOW: "bright_yellow",
    DARK_MAGENTA: "dark_magenta",
    MAGENTA: "magenta",
    BRIGHT_MAGENTA: "bright_magenta",
    DARK_CYAN: "dark_cyan",
    CYAN: "cyan",
    BRIGHT_CYAN: "bright_cyan",
    NONE: "none",
    RAISED: "raised",
    DEPRESSED: "depressed",
    UNIFORM: "uniform",
    LEFT_DROP_SHADOW: "drop_shadow_left",
    RIGHT_DROP_SHADOW: "drop_shadow_right",
    SMALL: "small",
    MEDIUM: "medium",
    LARGE: "large",
  },
);
/**
 * Covers instances only. The constants belong to the class and are no part of this type.
 */
export type AVCaptionStyle = InstanceType<typeof AVCaptionStyle>;
