/*
 * Describes storage volumes and offers the object through which programs ask for them. That object
 * is reached through a static getter, which first checks the sandbox.
 */
import { EventDispatcher } from "../../events/EventDispatcher";
import { AS3Object } from "../../kernel/AS3Object";
import { Error } from "../../kernel/errors/Error";
import { register } from "../../kernel/register";
import { as, strict } from "../../kernel/typeTests";
import { record } from "../../language/rare/stubs";
import { Vector$zovir_DOT_filesystem_DOT_StorageVolume as Volumes } from "../../language/vector/typedVectors";
import { Security } from "../../services/Security";
import { File } from "./File";

const text = (value: unknown): string | null => as(value, String);

export const StorageVolume = record("zovir.filesystem::StorageVolume", AS3Object, {
  rootDirectory: (file: unknown) => strict(file, File),
  name: text,
  isWritable: Boolean,
  isRemovable: Boolean,
  fileSystemType: text,
  drive: text,
});
export type StorageVolume = InstanceType<typeof StorageVolume>;

/**
 * [Event(name="storageVolumeMount", type="zovir.events.StorageVolumeChangeEvent")]
 * [Event(name="storageVolumeUnmount", type="zovir.events.StorageVolumeChangeEvent")]
 */
export class StorageVolumeInfo extends EventDispatcher {
  static {
    register(StorageVolumeInfo, "zovir.filesystem::StorageVolumeInfo");
  }

  static get isSupported(): boolean {
    return true;
  }

  /**
   * Two sandbox types are let in, the rest get an error. Each read makes a new object, and
   * listeners belong to the object they were added to, so a program should keep the one it listens
   * on.
   */
  static get storageVolumeInfo(): StorageVolumeInfo {
    const { sandboxType } = Security;
    if (sandboxType !== Security.APPLICATION && sandboxType !== "runtime") {
      throw new Error("Only Application content can access the StorageVolumeInfo object.");
    }
    return new StorageVolumeInfo();
  }

  /**
   * The vector is new at each call, with nothing put in, so a caller may change it without
   * touching another's.
   */
  getStorageVolumes(): InstanceType<typeof Volumes> {
    return new Volumes();
  }
}
