import { register } from "../register";

const NAMES = ["UNKNOWN", "TMP", "FONT", "VIDEO", "ARCH", "IMAGE"] as const;

/** Codes that say who holds a block of the native heap. */
export class ASMMemOwner {
  static readonly OWNER_UNREGISTERED = 0;
  static readonly OWNER_TMP = 1;
  static readonly OWNER_FONT = 2;
  static readonly OWNER_VIDEO = 3;
  static readonly OWNER_ARCH = 4;
  static readonly OWNER_IMAGE = 5;

  static {
    register(ASMMemOwner, "zovir.__native.utils::ASMMemOwner");
  }

  static toString(owner = 0): string {
    return NAMES[owner] ?? "UNKNOWN";
  }
}
