/*
 * Checks an XML signature in two stages. First verify reads the certificates and time stamps,
 * canonicalizes SignedInfo and hands the signature value to the CryptContext, which answers with
 * an event. Only on its "complete" are the referenced data fetched, transformed and compared with
 * their digests. The result for the data is kept here, the one for signature and signer in the
 * context, and combinedStatus merges the two. From the start of verify to the answer,
 * _isValidating bars a second verify and changes of the settings.
 */
import { ErrorEvent } from "../../events/ErrorEvent";
import { Event } from "../../events/Event";
import { EventDispatcher } from "../../events/EventDispatcher";
import { Error } from "../../kernel/errors/Error";
import { IllegalOperationError } from "../../kernel/errors/IllegalOperationError";
import { declareInterface, register } from "../../kernel/register";
import { e2e } from "../../kernel/thrown";
import { as, strict } from "../../kernel/typeTests";
import { ByteArray } from "../../language/ByteArray";
import type { IDataInput } from "../../language/IDataInput";
import { XML } from "../../language/xml/XML";
import type { XMLList } from "../../language/xml/XMLList";
import { AVMCoreDigest } from "./AVMCoreDigest";
import { CryptContext } from "./CryptContext";
import { ReferencesValidationSetting, SignatureStatus } from "./certificates";
import { XMLCanonicalizer, XMLSignatureEnvelopedTransformer } from "./XMLCanonicalizer";

/** Finds the data that a signature speaks of. */
export interface IURIDereferencer {
  /**
   * Asked with the URI attribute of a Reference. Null makes the references invalid and ends the
   * verification with an "error" event.
   */
  dereference(uri: string): IDataInput | null;
}
/**
 * The type of this name exists only for the compiler; the constant is what strict needs to test a
 * value at run time.
 */
export const IURIDereferencer = declareInterface<IURIDereferencer>(
  "zovir.security::IURIDereferencer",
);

const CANONICAL_XML = "http://www.w3.org/TR/2001/REC-xml-c14n-20010315";
const ENVELOPED_SIGNATURE = "http://www.w3.org/2000/09/xmldsig#enveloped-signature";
const SHA_256 = "http://www.w3.org/2001/04/xmlenc#sha256";
/**
 * Counted for each list of transforms: five are run, six throw.
 */
const MOST_TRANSFORMS = 5;
const NULL_POINTER_ERROR = 2007;

const { VALID, INVALID, UNKNOWN } = SignatureStatus;
/**
 * STATUS_UNKNOWN and STATUS_TROUBLE have no entry, so their lookup gives undefined and the callers
 * fall back to UNKNOWN.
 */
const STATUS_OF_CODE: Readonly<Record<number, string>> = {
  [CryptContext.STATUS_VALID]: VALID,
  [CryptContext.STATUS_INVALID]: INVALID,
};

/** Tells whether a signed document is still what was signed, and by whom. */
export class XMLSignatureValidator extends EventDispatcher {
  /** The addresses that stand for the signature in its time stamps. */
  _timestampUris: readonly string[] = [];
  _ignoreCertTime = false;
  readonly _cryptContext = new CryptContext();

  private _uriDereferencer: IURIDereferencer | null = null;
  private _referencesValidationSetting: string | null = ReferencesValidationSetting.VALID_IDENTITY;
  private _isValidating = false;
  /**
   * Null before the first verification and UNKNOWN from its start. It stays UNKNOWN if the
   * references are not looked at.
   */
  private _referenceStatus: string | null = null;

  static {
    register(XMLSignatureValidator, "zovir.security::XMLSignatureValidator");
  }

  get uriDereferencer(): IURIDereferencer | null {
    return this._uriDereferencer;
  }
  set uriDereferencer(value: IURIDereferencer | null) {
    // The dereferencer is used only after the context has answered, so a change in between would
    // alter a verification that is already running.
    this._throwIfValidating();
    this._uriDereferencer = strict(value, IURIDereferencer);
  }

  get referencesValidationSetting(): string | null {
    return this._referencesValidationSetting;
  }
  set referencesValidationSetting(value: string | null) {
    this._throwIfValidating();
    // A value that is not a String becomes null, which _validateReferences treats like
    // VALID_IDENTITY.
    this._referencesValidationSetting = as(value, String);
  }

  /** Whether the data are those that were signed. */
  get referencesStatus(): string | null {
    return this._referenceStatus;
  }

  /** Whether data, signature and signer are good. */
  get combinedStatus(): string {
    this._throwIfValidating();
    if (this._referenceStatus === INVALID) return INVALID;
    const status = STATUS_OF_CODE[this._cryptContext.getOverallStatus()] ?? UNKNOWN;
    // Good data are needed for VALID, but a bad signature counts in any case. With references
    // UNKNOWN, an overall status of 0 gives UNKNOWN and one of 1 gives INVALID. The setting NEVER
    // therefore cannot lead to VALID.
    return this._referenceStatus === VALID || status === INVALID ? status : UNKNOWN;
  }

  /** Dispatches "complete" once the status is known, or "error". */
  verify(signature: XML | null): void {
    const given = strict(signature, XML)!;
    this._throwIfValidating();
    this._isValidating = true;
    this._referenceStatus = UNKNOWN;
    try {
      const signedInfo = given.child("SignedInfo")[0];
      const method = signedInfo.child("CanonicalizationMethod").attribute("Algorithm").toString();
      // The canonicalizer writes one form and is not told the method, so a signature that names
      // another has to be refused here.
      if (method !== CANONICAL_XML) {
        throw new Error(`Unsupported canonicalization method: ${method}`);
      }
      // The certificates and the signer have to be in the context before time stamps and signature
      // are verified.
      this._readKeyInfo(given.child("KeyInfo").child("X509Data"));
      const signedData = new XMLCanonicalizer().CanonicalizeXML(signedInfo);
      this._verifyTimestamp(given);
      // The listeners have to be in place before VerifySigASync, in case the answer comes during
      // the call.
      this._awaitOutcome(given);
      const value = given.child("SignatureValue").toString();
      this._cryptContext.VerifySigASync(value, signedData, this._ignoreCertTime);
    } catch (reason) {
      // A failure up to here is thrown to the caller and not dispatched. Without this call the
      // validator would stay busy for good.
      this._endWaiting();
      throw reason;
    }
  }

  /**
   * A field and not a method, because _awaitOutcome replaces it with a function that also removes
   * the listeners of that verification. This first one serves when verify fails before there are
   * listeners.
   */
  private _endWaiting = (): void => {
    this._isValidating = false;
  };

  private _awaitOutcome(signature: XML): void {
    const context = this._cryptContext;
    const complete = (): void => {
      let failure: Error | null = null;
      try {
        this._validateReferences(signature);
      } catch (reason) {
        // A failure while the references are checked, such as an unsupported transform, does not
        // escape into the context's dispatch. It becomes the "error" event below.
        failure = e2e(reason);
        this._referenceStatus = INVALID;
      }
      // Has to come before the dispatch: a listener may read combinedStatus or start the next
      // verification, and both throw while the validator is busy.
      this._endWaiting();
      const { message = "", errorID = 0 } = failure ?? {};
      const outcome = failure
        ? new ErrorEvent(ErrorEvent.ERROR, false, false, message, errorID)
        : new Event(Event.COMPLETE);
      this.dispatchEvent(outcome);
    };
    const fail = (event: ErrorEvent): void => {
      this._endWaiting();
      // The context's event is still being dispatched there, so the listeners of the validator get
      // a copy.
      this.dispatchEvent(event.clone());
    };
    context.addEventListener(Event.COMPLETE, complete);
    context.addEventListener(ErrorEvent.ERROR, fail);
    // The next verification has its own document.
    this._endWaiting = () => {
      this._isValidating = false;
      context.removeEventListener(Event.COMPLETE, complete);
      context.removeEventListener(ErrorEvent.ERROR, fail);
    };
  }

  private _readKeyInfo(data: XMLList): void {
    const context = this._cryptContext;
    const certificates = [...data.child("X509Certificate")].map(String);
    // guard replaces the error of a step with its own message, so the two calls tell which part of
    // the key data failed.
    guard("Encountered an error while parsing KeyInfo.X509Data ", () => {
      for (const text of certificates) context.addChainBuildingCertBase64(text, false);
      for (const list of data.child("X509CRL")) context.addCRLRevEvidenceBase64(list.toString());
    });
    guard("Encountered an error while parsing signer's certificate", () => {
      // The first certificate is taken for the signer's unless an X509SubjectName names the
      // signer. Even then at least one certificate has to be there.
      const [first] = certificates;
      if (first === undefined) throw new Error("There is no certificate.");
      const [name] = data.child("X509SubjectName");
      if (name) context.setSignerCertDN(name.toString());
      else context.setSignerCert(first);
    });
  }

  /** The first time stamp that is good tells when the document was signed. */
  private _verifyTimestamp(signature: XML): void {
    const [value] = signature.child("SignatureValue");
    if (!value) return;
    const stamps = signature
      .child("Object")
      .child("QualifyingProperties")
      .child("UnsignedProperties")
      .child("UnsignedSignatureProperties")
      .child("SignatureTimeStamp")
      .child("HashDataInfo");
    for (const stamp of stamps) {
      const tokens = stamp.child("EncapsulatedTimeStamp");
      // With the default empty list of addresses no stamp is looked at. One without exactly one
      // token is passed over as well.
      const isOurs = this._timestampUris.includes(stamp.attribute("uri").toString());
      if (!isOurs || tokens.length() !== 1) continue;
      // What was stamped is the whole SignatureValue element with its tags, after the transforms
      // of the stamp.
      const data = this._transform(bytesOf(value.toXMLString()), stamp, signature);
      const text = data.readUTFBytes(data.bytesAvailable) ?? "";
      this._cryptContext.verifyTimestamp(tokens.toString(), text, this._ignoreCertTime);
      // Zero means that the stamp gave no time, and the next one is tried. Running out of stamps
      // is no error.
      if (this._cryptContext.verificationTime !== 0) return;
    }
  }

  private _validateReferences(signature: XML): void {
    const setting = this._referencesValidationSetting;
    if (setting === ReferencesValidationSetting.NEVER) return;
    const identity = STATUS_OF_CODE[this._cryptContext.getIDStatus()] ?? UNKNOWN;
    const isEnough =
      setting === ReferencesValidationSetting.VALID_OR_UNKNOWN_IDENTITY
        ? identity !== INVALID
        : identity === VALID;
    // The status stays UNKNOWN and the verification still ends with "complete". An unknown
    // identity stops here under VALID_IDENTITY but goes on under VALID_OR_UNKNOWN_IDENTITY.
    if (!isEnough) return;
    const references = [...signature.child("SignedInfo").child("Reference")];
    // All are looked at: a later one may be more than a mismatch.
    const matches = references.map((reference) => this._matches(reference, signature));
    // A signature that speaks of no data proves nothing.
    this._referenceStatus = matches.length > 0 && !matches.includes(false) ? VALID : INVALID;
  }

  private _matches(reference: XML, signature: XML): boolean {
    const method = reference.child("DigestMethod").attribute("Algorithm").toString();
    if (method !== SHA_256) throw new Error(`unsupported XML Digest algorithm: ${method}`);
    const digest = new AVMCoreDigest();
    digest.Init(1);
    // A missing dereferencer gives undefined and is treated like an answer of null.
    const data = this._uriDereferencer?.dereference(reference.attribute("URI").toString());
    if (!data) {
      throw new Error("IURIDereferencer.dereference() returned null", NULL_POINTER_ERROR);
    }
    digest.Update(this._transform(data, reference, signature));
    return digest.FinishDigest(reference.child("DigestValue").toString()) === 0;
  }

  /** Puts the data through the transforms that the holder lists. */
  private _transform(data: IDataInput, holder: XML, signature: XML): IDataInput {
    const transforms = [...holder.child("Transforms").child("Transform")];
    if (transforms.length > MOST_TRANSFORMS) throw new Error("too many transforms to process");
    // Each transform reads what the one before it wrote. With none listed the data come back
    // unread, so they need not be XML. Both algorithms end in the canonical form: "<a/>" comes out
    // as "<a></a>".
    return transforms.reduce((input, transform) => {
      const algorithm = transform.attribute("Algorithm").toString();
      if (algorithm !== CANONICAL_XML && algorithm !== ENVELOPED_SIGNATURE) {
        throw new Error(`unsupported XML transform: ${algorithm}`);
      }
      let document = new XML(input.readUTFBytes(input.bytesAvailable));
      if (algorithm === ENVELOPED_SIGNATURE) {
        document = new XMLSignatureEnvelopedTransformer().transform(signature, document);
      }
      return bytesOf(new XMLCanonicalizer().CanonicalizeXML(document));
    }, data);
  }

  private _throwIfValidating(): void {
    if (!this._isValidating) return;
    throw new IllegalOperationError("The validator is still busy with another signature.");
  }
}

function guard(message: string, step: () => void): void {
  try {
    step();
  } catch {
    throw new Error(message);
  }
}

function bytesOf(text: string): ByteArray {
  const bytes = new ByteArray();
  bytes.writeUTFBytes(text);
  // Writing leaves the position at the end, where bytesAvailable is 0 and a reader would get
  // nothing.
  bytes.position = 0;
  return bytes;
}
