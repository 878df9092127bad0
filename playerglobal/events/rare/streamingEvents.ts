/*
 * Builds the event classes for adaptive streams from tables of columns. Results and play states
 * come in as number codes and are wrapped in objects by the conversions below, the default 0 as
 * well. Every class here names its usual type, so `new AVLoadInfoEvent()` has the type
 * "avLoadInfo"; and every class leaves `clone` and `toString` to `Event`, so a copy loses the
 * values.
 */
import { int } from "../../kernel/numbers";
import type { Dictionary } from "../../language/Dictionary";
import { type Conversion, instanceOf, text } from "../conversions";
import { valueEvent } from "../valueEvent";
import { AVPlayState, AVResult } from "./streamStates";

/* Of adaptive streams, which no page plays: programs name them in listeners, and may send them. */

const dictionary = instanceOf<Dictionary>("zovir.utils::Dictionary");
/**
 * Makes a new object at each call, so no two events share one; code 36 gives an `AVResult` made
 * from 36.
 */
const result: Conversion<AVResult> = (code) => new AVResult(int(code));
/**
 * Its return type also types the constructor's argument, so typed callers must cast a bare code.
 */
const playState: Conversion<AVPlayState> = (code) => new AVPlayState(int(code));
/** They are copied and printed as plain events, without their values. */
const inherits = ["clone", "toString"] as const;

/**
 * The `type` option repeats the constant's text; the two must agree, or listeners added by the
 * constant miss events made without a type.
 */
export const AVManifestLoadEvent = valueEvent(
  "zovir.events::AVManifestLoadEvent",
  { AV_MANIFEST_LOAD: "avManifestLoad" },
  [
    ["result", result, 0, "readonly"],
    ["userData", int, 0, "readonly"],
    ["handle", int, 0, "readonly"],
    ["duration", Number, 0, "readonly"],
  ],
  { type: "avManifestLoad", inherits },
);
export type AVManifestLoadEvent = InstanceType<typeof AVManifestLoadEvent>;

/**
 * [API("688")]
 */
export const AVStatusEvent = valueEvent(
  "zovir.events::AVStatusEvent",
  {
    AV_STATUS: "avStatus",
    LOAD_COMPLETE: "LoadComplete",
    MANIFEST_UPDATE: "ManifestUpdate",
    INSERTION_COMPLETE: "InsertionComplete",
    ERROR: "Error",
    WARNING: "Warning",
    DIMENSION_CHANGE: "DimensionChange",
    DECODER_TYPE: "DecoderType",
    RENDER_TYPE: "RenderType",
    SEEK_COMPLETE: "SeekComplete",
    STEP_COMPLETE: "StepComplete",
    STREAM_SWITCH: "StreamSwitch",
    PLAY_STATE: "PlayState",
    BUFFER_STATE: "BufferState",
    TRICKPLAY_ENDED: "TrickPlayEnded",
  },
  [
    ["notificationType", text, "", "readonly"],
    ["result", result, 0, "readonly"],
    ["description", text, "", "readonly"],
  ],
  { type: "avStatus", inherits },
);
export type AVStatusEvent = InstanceType<typeof AVStatusEvent>;

/**
 * `switchType` defaults to 0, which is `ABR_SWITCH`; the numeric constants land on the class
 * beside the event type.
 */
export const AVStreamSwitchEvent = valueEvent(
  "zovir.events::AVStreamSwitchEvent",
  { AV_STREAM_SWITCH: "avStreamSwitch", ABR_SWITCH: 0, PERIOD_SWITCH: 1 },
  [
    ["time", Number, 0, "readonly"],
    ["switchType", int, 0, "readonly"],
    ["bitrate", int, 0, "readonly"],
    ["description", text, "", "readonly"],
    ["userData", int, 0, "readonly"],
  ],
  { type: "avStreamSwitch", inherits },
);
export type AVStreamSwitchEvent = InstanceType<typeof AVStreamSwitchEvent>;

/**
 * `time` keeps fractions, unlike the `int` columns of the neighbouring events.
 */
export const AVDictionaryDataEvent = valueEvent(
  "zovir.events::AVDictionaryDataEvent",
  { AV_DICTIONARY_DATA: "avDictionaryData" },
  [
    ["dictionary", dictionary, null, "readonly"],
    ["time", Number, 0, "readonly"],
  ],
  { type: "avDictionaryData", inherits },
);
export type AVDictionaryDataEvent = InstanceType<typeof AVDictionaryDataEvent>;

export const AVLoadInfoEvent = valueEvent(
  "zovir.events::AVLoadInfoEvent",
  { AV_LOAD_INFO: "avLoadInfo" },
  [["loadInfo", dictionary, null, "readonly"]],
  { type: "avLoadInfo", inherits },
);
export type AVLoadInfoEvent = InstanceType<typeof AVLoadInfoEvent>;

/**
 * `userData` holds a whole number here, not an object: 7.8 becomes 7.
 */
export const AVPauseAtPeriodEndEvent = valueEvent(
  "zovir.events::AVPauseAtPeriodEndEvent",
  { AV_PAUSE_AT_PERIOD_END: "avPauseAtPeriodEnd" },
  [["userData", int, 0, "readonly"]],
  { type: "avPauseAtPeriodEnd", inherits },
);
export type AVPauseAtPeriodEndEvent = InstanceType<typeof AVPauseAtPeriodEndEvent>;

/**
 * The column takes a code in and reads back as an `AVPlayState`; it is read-only, so the
 * conversion runs once per event.
 */
export const AVPlayStateEvent = valueEvent(
  "zovir.events::AVPlayStateEvent",
  { AV_PLAY_STATE: "avPlayState" },
  [["playState", playState, 0, "readonly"]],
  { type: "avPlayState", inherits },
);
export type AVPlayStateEvent = InstanceType<typeof AVPlayStateEvent>;
