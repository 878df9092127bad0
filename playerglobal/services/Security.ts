/*
 * Reports the application sandbox to every program and accepts domain and policy calls without
 * effect. Since `sandboxType` is fixed, a program that compares it with one of the other constants
 * never finds a match.
 */
import { register } from "../kernel/register";

/** All content counts as the application's own. */
export class Security {
  static readonly APPLICATION = "application";
  static readonly LOCAL_TRUSTED = "localTrusted";
  static readonly LOCAL_WITH_FILE = "localWithFile";
  static readonly LOCAL_WITH_NETWORK = "localWithNetwork";
  static readonly REMOTE = "remote";

  static {
    register(Security, "zovir.system::Security");
  }

  static exactSettings(): boolean {
    return false;
  }

  static get pageDomain(): string | null {
    return null;
  }

  static get sandboxType(): string {
    return Security.APPLICATION;
  }

  static allowDomain(..._domains: readonly unknown[]): void {}

  static allowInsecureDomain(..._domains: readonly unknown[]): void {}

  static loadPolicyFile(_url: string): void {}

  static showSettings(_panel = "default"): void {}
}
