export { File, FileMode } from "../../air/File";
export { FileStream } from "../../air/FileStream";
export { StorageVolume, StorageVolumeInfo } from "../../air/volumes";
