/*
 * Builds the event classes for files, sockets, permissions and shaders from tables of columns.
 * Arguments follow the rows, and an omitted or undefined value takes the default before
 * conversion. Columns without an access word can be written and convert each write; the read-only
 * ones convert once, in the constructor. Classes the events refer to are given by qualified name,
 * so their modules are not imported at run time.
 */
import { int } from "../../kernel/numbers";
import type { ByteArray } from "../../language/ByteArray";
import { anything, arrayOrNull, instanceOf, textOrNull } from "../conversions";
import { valueEvent } from "../valueEvent";

/* Of files, sockets and permissions. The player sends none of them: programs do, and they are named in listeners. */

const bytes = instanceOf<ByteArray>("zovir.utils::ByteArray");
/** Some are copied and printed as plain events, without their values. */
const inherits = ["clone", "toString"] as const;

/**
 * Copies and texts are those of `Event`, so `data` and `tokenId` do not survive `clone`.
 */
export const RemoteNotificationEvent = valueEvent(
  "zovir.events::RemoteNotificationEvent",
  { NOTIFICATION: "notification", TOKEN: "token" },
  [
    ["data", anything, null, "readonly"],
    ["tokenId", textOrNull, null, "readonly"],
  ],
  { inherits },
);
export type RemoteNotificationEvent = InstanceType<typeof RemoteNotificationEvent>;

/**
 * Only undefined takes the default: without a status the event says "denied", while an explicit
 * null is not replaced by it.
 */
export const PermissionEvent = valueEvent(
  "zovir.events::PermissionEvent",
  { PERMISSION_STATUS: "permissionStatus" },
  [["status", textOrNull, "denied", "readonly"]],
  { showsPhase: false },
);
export type PermissionEvent = InstanceType<typeof PermissionEvent>;

/**
 * Ports lose their fraction, so 2.9 is stored as 2; omitted addresses are empty texts, omitted
 * `data` is null.
 */
export const DatagramSocketDataEvent = valueEvent(
  "zovir.events::DatagramSocketDataEvent",
  { DATA: "data" },
  [
    ["srcAddress", textOrNull, ""],
    ["srcPort", int, 0],
    ["dstAddress", textOrNull, ""],
    ["dstPort", int, 0],
    ["data", bytes, null],
  ],
  { showsPhase: false },
);
export type DatagramSocketDataEvent = InstanceType<typeof DatagramSocketDataEvent>;

/**
 * Omitted records are null, not an empty array, so a listener has to test before it loops.
 */
export const DNSResolverEvent = valueEvent(
  "zovir.events::DNSResolverEvent",
  { LOOKUP: "lookup" },
  [
    ["host", textOrNull, ""],
    ["resourceRecords", arrayOrNull, null],
  ],
  { showsPhase: false },
);
export type DNSResolverEvent = InstanceType<typeof DNSResolverEvent>;

export const ServerSocketConnectEvent = valueEvent(
  "zovir.events::ServerSocketConnectEvent",
  { CONNECT: "connect" },
  [["socket", instanceOf<object>("zovir.net::Socket"), null]],
  { showsPhase: false },
);
export type ServerSocketConnectEvent = InstanceType<typeof ServerSocketConnectEvent>;

/**
 * Counts are converted by `Number`, so 3000000000, which is beyond a signed 32-bit integer, stays
 * whole.
 */
export const OutputProgressEvent = valueEvent(
  "zovir.events::OutputProgressEvent",
  { OUTPUT_PROGRESS: "outputProgress" },
  [
    ["bytesPending", Number, 0],
    ["bytesTotal", Number, 0],
  ],
);
export type OutputProgressEvent = InstanceType<typeof OutputProgressEvent>;

/**
 * The constructor converts `changeList`; as a variable it then takes later writes unconverted.
 */
export const SyncEvent = valueEvent("zovir.events::SyncEvent", { SYNC: "sync" }, [
  ["changeList", arrayOrNull, null, "variable"],
]);
export type SyncEvent = InstanceType<typeof SyncEvent>;

/**
 * [API("661")]
 */
export const FileListEvent = valueEvent(
  "zovir.events::FileListEvent",
  { DIRECTORY_LISTING: "directoryListing", SELECT_MULTIPLE: "selectMultiple" },
  [
    /** [ArrayElementType("zovir.filesystem.File")] */
    ["files", arrayOrNull, null, "variable"],
  ],
  { inherits },
);
export type FileListEvent = InstanceType<typeof FileListEvent>;

export const StorageVolumeChangeEvent = valueEvent(
  "zovir.events::StorageVolumeChangeEvent",
  { STORAGE_VOLUME_MOUNT: "storageVolumeMount", STORAGE_VOLUME_UNMOUNT: "storageVolumeUnmount" },
  [
    ["rootDirectory", instanceOf<object>("zovir.filesystem::File"), null, "readonly"],
    ["storageVolume", instanceOf<object>("zovir.filesystem::StorageVolume"), null, "readonly"],
  ],
  { showsPhase: false },
);
export type StorageVolumeChangeEvent = InstanceType<typeof StorageVolumeChangeEvent>;

/**
 * Its type "complete" is also that of `MediaEvent`; listeners are found by type alone, so one may
 * receive either class.
 */
export const ShaderEvent = valueEvent("zovir.events::ShaderEvent", { COMPLETE: "complete" }, [
  ["bitmapData", instanceOf<object>("zovir.display::BitmapData"), null],
  ["byteArray", bytes, null],
  ["vector", instanceOf<object>("__AS3__.vec::Vector$Number"), null],
]);
export type ShaderEvent = InstanceType<typeof ShaderEvent>;
