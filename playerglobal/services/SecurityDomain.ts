/*
 * Hands out one shared instance, made when `currentDomain` is first read and returned again by
 * later reads.
 */
import { AS3Object } from "../kernel/AS3Object";
import { register } from "../kernel/register";

export class SecurityDomain extends AS3Object {
  static __currentDomain: SecurityDomain | null = null;

  static {
    register(SecurityDomain, "zovir.system::SecurityDomain");
  }

  static get currentDomain(): SecurityDomain {
    SecurityDomain.__currentDomain ??= new SecurityDomain();
    return SecurityDomain.__currentDomain;
  }
}
