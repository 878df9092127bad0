/*
 * Holds the names of six HTTP methods as static constants of a class registered under a qualified
 * name.
 */
import { register } from "../kernel/register";

export class URLRequestMethod {
  static readonly POST = "POST";
  static readonly GET = "GET";
  static readonly PUT = "PUT";
  static readonly DELETE = "DELETE";
  static readonly HEAD = "HEAD";
  static readonly OPTIONS = "OPTIONS";

  static {
    register(URLRequestMethod, "zovir.net::URLRequestMethod");
  }
}
