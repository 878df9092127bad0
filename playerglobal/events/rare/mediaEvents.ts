/*
 * Builds the event classes for media from tables of columns. `valueEvent` turns each table into
 * constructor arguments, members, `clone` and the text; an omitted or undefined value takes the
 * column's default, which then goes through the conversion. Classes from elsewhere are given to
 * `instanceOf` by qualified name, so their modules are not imported at run time. `NetDataEvent`
 * and `NetFilterEvent` are described a second time, which replaces the methods that `valueEvent`
 * gave them.
 */
import { constants } from "../../kernel/constants";
import { int } from "../../kernel/numbers";
import type { ByteArray } from "../../language/ByteArray";
import { anything, arrayOrNull, instanceOf, textOrNull } from "../conversions";
import { describeEvent, valueEvent } from "../valueEvent";

/* Of streams, sound and video. The player sends none of them: programs do, and they are named in listeners. */

const bytes = instanceOf<ByteArray>("zovir.utils::ByteArray");
/** Most are copied and printed as plain events, without their values. */
const inherits = ["clone", "toString"] as const;

/**
 * `status` is converted once, in the constructor; the other two, which programs may write, also
 * convert what is written later.
 */
export const AVHTTPStatusEvent = valueEvent(
  "zovir.events::AVHTTPStatusEvent",
  { AV_HTTP_RESPONSE_STATUS: "avHttpResponseStatus" },
  [
    ["status", int, 0, "readonly"],
    ["responseURL", textOrNull, null],
    ["responseHeaders", arrayOrNull, null],
  ],
);
/**
 * Shares the constant's name, so that the class also serves as a type in annotations.
 */
export type AVHTTPStatusEvent = InstanceType<typeof AVHTTPStatusEvent>;

export const NetDataEvent = valueEvent(
  "zovir.events::NetDataEvent",
  { MEDIA_TYPE_DATA: "mediaTypeData" },
  [
    ["timestamp", Number, 0, "readonly"],
    ["info", anything, null, "readonly"],
  ],
);
export type NetDataEvent = InstanceType<typeof NetDataEvent>;
// Replaces both methods: `clone` still passes `info` on, but the text leaves it out, as in
// `eventPhase=2 timestamp=3` for timestamp 3 and info "i".
describeEvent(NetDataEvent, "NetDataEvent", ["timestamp", "info"], ["eventPhase", "timestamp"]);

/**
 * Variables are plain fields: the constructor checks for bytes, later writes are taken as they
 * are.
 */
export const NetFilterEvent = valueEvent("zovir.events::NetFilterEvent", {}, [
  ["header", bytes, null, "variable"],
  ["data", bytes, null, "variable"],
]);
export type NetFilterEvent = InstanceType<typeof NetFilterEvent>;
// Programs know its text under this name.
describeEvent(NetFilterEvent, "NetTransformEvent", ["header", "data"]);

export const NetMonitorEvent = valueEvent(
  "zovir.events::NetMonitorEvent",
  { NET_STREAM_CREATE: "netStreamCreate" },
  [["netStream", instanceOf<object>("zovir.net::NetStream"), null, "readonly"]],
);
export type NetMonitorEvent = InstanceType<typeof NetMonitorEvent>;

/**
 * `inherits` removes the generated `clone` and `toString`, so a copy is a plain `Event` without
 * the reason.
 */
export const AudioOutputChangeEvent = valueEvent(
  "zovir.events::AudioOutputChangeEvent",
  { AUDIO_OUTPUT_CHANGE: "audioOutputChange" },
  [["reason", textOrNull, null, "readonly"]],
  { inherits },
);
export type AudioOutputChangeEvent = InstanceType<typeof AudioOutputChangeEvent>;

/**
 * [API("669")]
 */
export const MediaEvent = valueEvent(
  "zovir.events::MediaEvent",
  { COMPLETE: "complete", SELECT: "select" },
  [["data", instanceOf<object>("zovir.media::MediaPromise"), null, "readonly"]],
  { showsPhase: false },
);
export type MediaEvent = InstanceType<typeof MediaEvent>;

/**
 * A clone holds the same `data` object, so bytes written through one event are seen through the
 * other.
 */
export const SampleDataEvent = valueEvent(
  "zovir.events::SampleDataEvent",
  { SAMPLE_DATA: "sampleData" },
  [
    ["position", Number, 0, "variable"],
    ["data", bytes, null, "variable"],
  ],
);
export type SampleDataEvent = InstanceType<typeof SampleDataEvent>;

/**
 * `reason` is unset: the constructor's type admits no value for it, so it starts as null and can
 * be written later.
 */
export const StageVideoAvailabilityEvent = valueEvent(
  "zovir.events::StageVideoAvailabilityEvent",
  { STAGE_VIDEO_AVAILABILITY: "stageVideoAvailability" },
  [
    ["availability", textOrNull, null, "readonly"],
    ["reason", textOrNull, null, "unset"],
  ],
  { inherits },
);
export type StageVideoAvailabilityEvent = InstanceType<typeof StageVideoAvailabilityEvent>;

/**
 * Only `RENDER_STATE` is an event type; the other constants are values for `status`. `codecInfo`
 * may be written after construction, while that of `VideoEvent` is read-only to the compiler.
 */
export const StageVideoEvent = valueEvent(
  "zovir.events::StageVideoEvent",
  {
    RENDER_STATE: "renderState",
    RENDER_STATUS_UNAVAILABLE: "unavailable",
    RENDER_STATUS_SOFTWARE: "software",
    RENDER_STATUS_ACCELERATED: "accelerated",
  },
  [
    ["status", textOrNull, null, "readonly"],
    ["colorSpace", textOrNull, null, "readonly"],
    ["codecInfo", textOrNull, null, "unset"],
  ],
  { inherits },
);
export type StageVideoEvent = InstanceType<typeof StageVideoEvent>;

/**
 * [API("670")]
 */
export const VideoEvent = valueEvent(
  "zovir.events::VideoEvent",
  {
    RENDER_STATE: "renderState",
    RENDER_STATUS_UNAVAILABLE: "unavailable",
    RENDER_STATUS_SOFTWARE: "software",
    RENDER_STATUS_ACCELERATED: "accelerated",
  },
  [
    ["status", textOrNull, null, "readonly"],
    ["codecInfo", textOrNull, null, "constant"],
  ],
  { inherits },
);
export type VideoEvent = InstanceType<typeof VideoEvent>;

export const VideoTextureEvent = valueEvent(
  "zovir.events::VideoTextureEvent",
  { RENDER_STATE: "renderState" },
  [
    ["status", textOrNull, null, "readonly"],
    ["colorSpace", textOrNull, null, "readonly"],
    ["codecInfo", textOrNull, null, "unset"],
  ],
  { inherits },
);
export type VideoTextureEvent = InstanceType<typeof VideoTextureEvent>;

/**
 * Without `inherits`, a clone keeps both values and the text shows them behind the phase.
 */
export const ThrottleEvent = valueEvent("zovir.events::ThrottleEvent", { THROTTLE: "throttle" }, [
  ["state", textOrNull, null, "readonly"],
  ["targetFrameRate", Number, 0, "readonly"],
]);
export type ThrottleEvent = InstanceType<typeof ThrottleEvent>;

/** Of the states of `ThrottleEvent`. */
export const ThrottleType = constants("zovir.events::ThrottleType", {
  THROTTLE: "throttle",
  PAUSE: "pause",
  RESUME: "resume",
});
