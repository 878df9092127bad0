/*
 * Forwards the calls of one verification to a verifier that the "signatures" service creates, and
 * gives that verifier a way to load data by URL. Most of the forwarding members are not written
 * out: the static block defines them on the prototype from METHODS and PROPERTIES, and the merged
 * interface makes them known to the compiler. The first use of one of them creates the verifier
 * through _verifier, which hands this context over as the object to report to.
 */
import { Event } from "../../events/Event";
import { EventDispatcher } from "../../events/EventDispatcher";
import { IOErrorEvent } from "../../events/IOErrorEvent";
import { SecurityErrorEvent } from "../../events/SecurityErrorEvent";
import { register } from "../../kernel/register";
import { ByteArray } from "../../language/ByteArray";
import { URLRequestMethod } from "../../services/constants";
import { URLRequest } from "../../services/URLRequest";
import { URLRequestHeader } from "../../services/URLRequestHeader";
import { URLStream } from "../../services/URLStream";
import { service, type Verifier } from "../services";
import { SignerTrustSettings } from "./certificates";

/**
 * The satisfies clause refuses a name that Verifier lacks, but not the reverse. A method added to
 * Verifier has to be listed here too, or it passes the compiler through the merged interface and
 * is undefined at run time.
 */
const METHODS = [
  "VerifySigASync",
  "VerifySigSync",
  "setSignerCert",
  "setSignerCertDN",
  "addChainBuildingCertBase64",
  "addChainBuildingCertRaw",
  "addTimestampingRootRaw",
  "addCRLRevEvidenceBase64",
  "addCRLRevEvidenceRaw",
  "verifyTimestamp",
  "HasValidVerifySession",
  "getDataTBVStatus",
  "getIDStatus",
  "getOverallStatus",
  "useSystemTrustStore",
  "getUseSystemTrustStore",
  "setRevCheckSetting",
  "getRevCheckSetting",
  "setTimestampRevCheckSetting",
  "getTimestampRevCheckSetting",
  "useCodeSigningValidationRules",
  "getSignerTrustFlags",
  "getSignerExtendedKeyUsages",
  "getPublicKey",
  "getSignerIDSummary",
  "getIDSummaryFromSigChain",
] as const satisfies readonly (keyof Verifier)[];
/**
 * These get a getter and no setter, so an assignment to one throws a TypeError in module code.
 */
const PROPERTIES = ["signerCN", "signerDN", "signerValidEnd", "verificationTime"] as const;

export interface CryptContext extends Verifier {}

/** One verification. What it is asked, it asks the verifier that the desktop has for it. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the verifier's members are added below.
export class CryptContext extends EventDispatcher {
  static readonly STATUS_VALID = 0;
  static readonly STATUS_INVALID = 1;
  static readonly STATUS_UNKNOWN = 2;
  static readonly STATUS_TROUBLE = 3;
  static readonly REVCHECK_NEVER = 0;
  static readonly REVCHECK_BEST_EFFORT = 1;
  static readonly REVCHECK_REQUIRED_IF_AVAILABLE = 2;
  static readonly REVCHECK_ALWAYSREQUIRED = 3;
  /**
   * The trust flags are single bits and can be added up: 5 means signing and code signing.
   */
  static readonly TRUSTFLAG_SIGNING = 1;
  static readonly TRUSTFLAG_PLAYLISTSIGNING = 2;
  static readonly TRUSTFLAG_CODESIGNING = 4;

  private _own: Verifier | null = null;

  static {
    for (const name of METHODS) {
      Object.defineProperty(CryptContext.prototype, name, {
        configurable: true,
        // A method and not an arrow function, since "this" must be the context it is called on.
        // The call through verifier[name] in turn keeps the verifier as its own "this".
        value(this: CryptContext, ...values: never[]) {
          const verifier = this._verifier as unknown as Record<
            string,
            (...all: never[]) => unknown
          >;
          return verifier[name](...values);
        },
      });
    }
    for (const name of PROPERTIES) {
      Object.defineProperty(CryptContext.prototype, name, {
        configurable: true,
        get(this: CryptContext) {
          return this._verifier[name];
        },
      });
    }
    register(CryptContext, "zovir.security::CryptContext");
  }

  get _verifier(): Verifier {
    // The service is asked at the first use and not in the constructor, so a context can be built
    // before the service is provided. Later uses get the same verifier.
    this._own ??= service("signatures").createVerifier(this);
    return this._own;
  }

  /** What the signer may sign, as far as the signature is good. */
  getSignerTrustSettings(): string[] {
    if (!this.HasValidVerifySession()) return [];
    if (this.getOverallStatus() !== CryptContext.STATUS_VALID) return [];
    const flags = this.getSignerTrustFlags();
    const settings = [
      [CryptContext.TRUSTFLAG_SIGNING, SignerTrustSettings.SIGNING],
      [CryptContext.TRUSTFLAG_PLAYLISTSIGNING, SignerTrustSettings.PLAYLIST_SIGNING],
      [CryptContext.TRUSTFLAG_CODESIGNING, SignerTrustSettings.CODE_SIGNING],
    ] as const;
    // With flags 5, the tests give 5 & 1 = 1, 5 & 2 = 0 and 5 & 4 = 4, so the answer is "signing"
    // and "codeSigning", in the order of the table.
    return settings.filter(([flag]) => (flags & flag) === flag).map(([, setting]) => setting);
  }

  /** For the verifier: its listener gets the answer, or null. */
  _fetch(url: string, listener: (data: ByteArray | null) => void, post?: Post): void {
    const stream = new URLStream();
    // The listeners are added before load, so that an event dispatched during load is not missed.
    // An exception thrown by load itself goes to the caller and not to the listener.
    stream.addEventListener(Event.COMPLETE, () => listener(contentOf(stream)));
    // Both kinds of failure give null, so the listener cannot tell them apart.
    for (const type of [IOErrorEvent.IO_ERROR, SecurityErrorEvent.SECURITY_ERROR]) {
      stream.addEventListener(type, () => listener(null));
    }
    stream.load(requestFor(url, post));
  }

  /** The page stands still until the answer is there; without one it is empty. */
  _fetchSync(url: string, post?: Post): ByteArray {
    const stream = new URLStream();
    // The switch is static and shared by the streams of the whole program. It has to be turned off
    // again even if load throws, or later loads would block too.
    URLStream.sync = true;
    try {
      stream.load(requestFor(url, post));
    } finally {
      URLStream.sync = false;
    }
    return contentOf(stream);
  }
}

interface Post {
  readonly contentType: string;
  readonly body: ByteArray;
}

function requestFor(url: string, post?: Post): URLRequest {
  const request = new URLRequest(url);
  // Without a post the request stays as its constructor made it.
  if (post) {
    request.method = URLRequestMethod.POST;
    request.data = post.body;
    request.requestHeaders = [new URLRequestHeader("Content-Type", post.contentType)];
  }
  return request;
}

function contentOf(stream: URLStream): ByteArray {
  const content = new ByteArray();
  stream.readBytes(content);
  return content;
}
