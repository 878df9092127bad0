/*
 * Numbers for the two AMF formats, equal to their version numbers; `DEFAULT` is the same as
 * `AMF3`.
 */
import { AS3Object } from "../kernel/AS3Object";
import { register } from "../kernel/register";

export class ObjectEncoding extends AS3Object {
  static readonly AMF0 = 0;
  static readonly AMF3 = 3;
  static readonly DEFAULT = 3;
  static dynamicPropertyWriter: object | null = null;

  static {
    register(ObjectEncoding, "zovir.net::ObjectEncoding");
  }
}
