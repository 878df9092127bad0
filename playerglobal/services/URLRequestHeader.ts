/*
 * Pairs a header's name with its value; both stay writable, and `buildRequest` copies them when
 * sending.
 */
import { AS3Object } from "../kernel/AS3Object";
import { register } from "../kernel/register";

export class URLRequestHeader extends AS3Object {
  name: string;
  value: string;

  static {
    register(URLRequestHeader, "zovir.net::URLRequestHeader");
  }

  constructor(name = "", value = "") {
    super();
    this.name = name;
    this.value = value;
  }
}
