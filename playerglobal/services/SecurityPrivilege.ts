/*
 * Names of privileges as plain strings; nothing here grants or checks one. Programs compare the
 * values, whose spelling can differ from the constant: `FILE_PATHACCESS` is "filePathAccess".
 */
import { register } from "../kernel/register";

export class SecurityPrivilege {
  static readonly FILE = "file";
  static readonly FILE_READ = "fileRead";
  static readonly FILE_WRITE = "fileWrite";
  static readonly FILE_APPSTORE = "fileAppstore";
  static readonly FILE_PATHACCESS = "filePathAccess";
  static readonly FILE_TEMP = "fileTemp";
  static readonly FILE_WRITE_RESOURCE = "fileWriteResource";
  static readonly HTTP_ALL = "httpAll";
  static readonly HTML = "html";
  static readonly WINDOW = "window";
  static readonly SCREEN = "screen";

  static {
    register(SecurityPrivilege, "zovir.system::SecurityPrivilege");
  }
}
