export { File, FileMode } from "../../air/files/File";
export { FileStream } from "../../air/files/FileStream";
export { StorageVolume, StorageVolumeInfo } from "../../air/files/volumes";
