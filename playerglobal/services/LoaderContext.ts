import type { DisplayObjectContainer } from "../display/DisplayObjectContainer";
import { AS3Object } from "../kernel/AS3Object";
import { register } from "../kernel/register";
import { strict } from "../kernel/typeTests";
import { ApplicationDomain } from "./ApplicationDomain";
import { SecurityDomain } from "./SecurityDomain";

/** What a program asks for when it loads a file. Of its fields, only the domain has an effect. */
export class LoaderContext extends AS3Object {
  allowCodeImport = true;
  allowLoadBytesCodeExecution = true;
  /** Where the definitions of a loaded SWF go; null for a new domain. */
  applicationDomain: ApplicationDomain | null;
  checkPolicyFile: boolean;
  imageDecodingPolicy: string | null = null;
  parameters: object | null = null;
  requestedContentParent: DisplayObjectContainer | null = null;
  securityDomain: SecurityDomain | null;

  static {
    register(LoaderContext, "zovir.system::LoaderContext");
  }

  constructor(
    checkPolicyFile = false,
    applicationDomain: ApplicationDomain | null = null,
    securityDomain: SecurityDomain | null = null,
  ) {
    super();
    this.checkPolicyFile = Boolean(checkPolicyFile);
    this.applicationDomain = strict(applicationDomain, ApplicationDomain);
    this.securityDomain = strict(securityDomain, SecurityDomain);
  }
}
