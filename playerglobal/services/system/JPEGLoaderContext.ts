/*
 * Adds a deblocking strength to the settings of LoaderContext, whose three values go on to the
 * parent's constructor.
 */
import { abstractConstants } from "../../kernel/constants";
import { register } from "../../kernel/register";
import type { ApplicationDomain } from "../ApplicationDomain";
import { LoaderContext } from "../LoaderContext";
import type { SecurityDomain } from "../SecurityDomain";

export const ImageDecodingPolicy = abstractConstants("zovir.system::ImageDecodingPolicy", {
  ON_DEMAND: "onDemand",
  ON_LOAD: "onLoad",
});

/** The browser decodes pictures as it sees fit. */
export class JPEGLoaderContext extends LoaderContext {
  deblockingFilter: number;

  static {
    register(JPEGLoaderContext, "zovir.system::JPEGLoaderContext");
  }

  constructor(
    deblockingFilter = 0,
    checkPolicyFile = false,
    applicationDomain: ApplicationDomain | null = null,
    securityDomain: SecurityDomain | null = null,
  ) {
    super(checkPolicyFile, applicationDomain, securityDomain);
    // Untyped callers may pass other types: "0.5" becomes 0.5 and null becomes 0, while undefined
    // has already been replaced by the default. No range is enforced.
    this.deblockingFilter = Number(deblockingFilter);
  }
}
