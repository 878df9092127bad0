import { Error } from "../kernel/errors/Error";
import { register } from "../kernel/register";

export class URLLoaderDataFormat {
  static readonly TEXT = "text";
  static readonly BINARY = "binary";
  static readonly VARIABLES = "variables";

  static {
    register(URLLoaderDataFormat, "zovir.net::URLLoaderDataFormat");
  }

  constructor() {
    throw new Error("Abstract class error");
  }
}
