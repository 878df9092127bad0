/*
 * Tests the file kinds of NativeApplication and the checking of XML signatures, with made-up
 * services in place of those of the desktop. The services write what they are asked into a shared
 * log, and the tests compare its entries and their order. For signatures, startCheck begins a
 * verification and returns a finish function that plays the verifier's answer, so a test can look
 * at the validator both while it is busy and afterwards.
 */
import { afterEach, expect, test } from "vitest";
import { ErrorEvent } from "../../events/ErrorEvent";
import { Event } from "../../events/Event";
import type { IEventDispatcher } from "../../events/IEventDispatcher";
import { register } from "../../kernel/register";
import { ByteArray } from "../../language/ByteArray";
import { XML } from "../../language/xml/XML";
import { NativeApplication } from "../desktop/NativeApplication";
import { type ApplicationHost, provideService, type Verifier } from "../services";
import { XMLCanonicalizer } from "./XMLCanonicalizer";
import { IURIDereferencer, XMLSignatureValidator } from "./XMLSignatureValidator";

let log: string[] = [];
// Services are shared by the whole module. Calling provideService with a name alone withdraws the
// made-up one, which would otherwise answer in the next test.
afterEach(() => {
  provideService("application");
  provideService("signatures");
  log = [];
});

const DESCRIPTOR = `<application xmlns="http://ns/28"><fileTypes><fileType>
  <name>Save</name><extension>WUM</extension><contentType>a/b</contentType>
  <icon><image16x16>16.png</image16x16><image128x128>128.png</image128x128></icon>
</fileType></fileTypes></application>`;

const host = (changes: Partial<ApplicationHost> = {}): ApplicationHost => ({
  path: "/Apps/Wumbas",
  descriptor: new XML(DESCRIPTOR),
  hasBundleIdentifier: false,
  exit: (code) => log.push(`exit ${code}`),
  // push returns the new length, which is above 0, so one expression both logs the question and
  // answers true.
  isDefault: (...asked) => log.push(asked.join()) > 0,
  getDefault: (extension) => (extension === "wum" ? "/apps/wumbas" : null),
  removeDefault: (...asked) => log.push(asked.join()),
  ...changes,
});

test("the program asks for its own kinds of files only", () => {
  const application = new NativeApplication();
  // Without a host the answer is false and not an error.
  expect(application.isSetAsDefaultApplication("anything")).toBe(false);
  provideService("application", host());
  expect(application.isSetAsDefaultApplication("Wum")).toBe(true);
  application.removeAsDefaultApplication("WUM");
  // The two calls together leave one entry. The extension is in lower case although the descriptor
  // says WUM, and the empty places between the icons are values that join writes as nothing.
  expect(log).toEqual(["wum,Save,a/b,16.png,,,128.png"]);
  // The descriptor declares none of these, and writing one in capitals makes no difference.
  for (const extension of ["air", "AIR", "txt"]) {
    expect(() => application.isSetAsDefaultApplication(extension)).toThrow(
      expect.objectContaining({ errorID: 2004 }),
    );
  }
  provideService("application", host({ hasBundleIdentifier: true }));
  expect(application.isSetAsDefaultApplication("wum")).toBe(true);
  // With a bundle identifier the host is asked by path, extension and name, without content type
  // and icons.
  expect(log[1]).toBe("/Apps/Wumbas,wum,Save");
});

/** Stands for a real digest: it is used once, and what it makes of the data can be read. */
class TextDigest {
  /**
   * Null once finish has run, so that a later update with bytes fails the test.
   */
  private _text: string | null = "";
  update(bytes: ByteArray | null): number {
    if (this._text === null || bytes === null) expect.unreachable();
    this._text += new TextDecoder().decode(bytes.__bytes());
    return 0;
  }
  updateWithString(text: string): number {
    this._text += text;
    return 0;
  }
  finish(expected: string): number {
    const text = this._text;
    this._text = null;
    // The digest is the text itself, so the DigestValue of a test holds the very data that are
    // expected.
    return text === expected ? 0 : 1;
  }
  takeError(): string | null {
    return null;
  }
}

const C14N = "http://www.w3.org/TR/2001/REC-xml-c14n-20010315";
const ENVELOPED = "http://www.w3.org/2000/09/xmldsig#enveloped-signature";
const SHA = "http://www.w3.org/2001/04/xmlenc#sha256";
/**
 * Markup in the digest has to be escaped by the caller, or it would be parsed as elements within
 * DigestValue.
 */
const reference = (digest: string, ...transforms: readonly string[]): string =>
  `<Reference URI="doc"><Transforms>${transforms.map((each) => `<Transform Algorithm="${each}"/>`).join("")}</Transforms><DigestMethod Algorithm="${SHA}"/><DigestValue>${digest}</DigestValue></Reference>`;
const signatureOf = (references: string, key = "<X509Certificate>cert</X509Certificate>"): string =>
  `<Signature><SignedInfo><CanonicalizationMethod Algorithm="${C14N}"/>${references}</SignedInfo><SignatureValue>value</SignatureValue><KeyInfo><X509Data>${key}</X509Data></KeyInfo></Signature>`;

interface Check {
  readonly validator: XMLSignatureValidator;
  /** As the verifier does when it has looked at the signature. */
  finish(type?: string): void;
}

/**
 * The identity serves as status of both the signer and the whole: 0 is valid, 2 is unknown.
 */
function startCheck(signature: string, document: string, identity = 0): Check {
  const validator = new XMLSignatureValidator();
  let context: IEventDispatcher | null = null;
  // Only what these tests call is here. The signatures have no time stamps, so verifyTimestamp is
  // not needed.
  const answers: Partial<Verifier> = {
    addChainBuildingCertBase64: (text) => log.push(`chain ${text}`),
    setSignerCert: (text) => log.push(`signer ${text}`),
    setSignerCertDN: (name) => log.push(`signer ${name}`),
    VerifySigASync: (value) => log.push(`verify ${value}`),
    getIDStatus: () => identity,
    getOverallStatus: () => identity,
  };
  provideService("signatures", {
    createDigest: () => new TextDigest(),
    createVerifier(asking) {
      // This is the CryptContext of the validator, kept so that finish can dispatch the answer on
      // it.
      context = asking;
      return answers as Verifier;
    },
    // Does just the part of canonicalization that the tests rely on: "<a/>" becomes "<a></a>".
    canonicalize: (text) => text.replace(/<(\w+)([^>]*)\/>/g, "<$1$2></$1>"),
  });
  class Documents {
    static {
      // The setter of uriDereferencer tests for the interface at run time, so the class has to be
      // registered as implementing it.
      register(Documents, "test::Documents", { implements: [IURIDereferencer] });
    }
    dereference(): ByteArray {
      const bytes = new ByteArray();
      bytes.writeUTFBytes(document);
      bytes.position = 0;
      return bytes;
    }
  }
  validator.uriDereferencer = new Documents();
  validator.addEventListener("complete", () => log.push("complete"));
  validator.addEventListener("error", (event: ErrorEvent) => log.push(`error ${event.text}`));
  // Returns with the outcome still open, since the VerifySigASync above only logs.
  validator.verify(new XML(signature));
  const finish = (type = "complete"): void => {
    const event = type === "error" ? new ErrorEvent(type, false, false, "lost") : new Event(type);
    context!.dispatchEvent(event);
  };
  return { validator, finish };
}

test.each([
  ["data as signed", reference("<a/>"), "<a/>", "valid"],
  ["a canonical form", reference("&lt;a&gt;&lt;/a&gt;", C14N), "<a/>", "valid"],
  ["other data", reference("<b/>"), "<a/>", "invalid"],
  ["no data at all", "", "<a/>", "invalid"],
])("a signature of %s", (_, references, document, status) => {
  // Turns "<a/>" in a digest into "&lt;a/&gt;", so that it is text there. The digest of the second
  // row comes escaped already.
  const signature = signatureOf(references.replace(/<([ab])\/>/g, "&lt;$1/&gt;"));
  const { validator, finish } = startCheck(signature, document);
  // The certificate is added to the chain and set as the signer's before the signature is
  // verified.
  expect(log).toEqual(["chain cert", "signer cert", "verify value"]);
  expect(() => validator.verify(new XML(signature))).toThrow("busy");
  expect(() => validator.combinedStatus).toThrow("busy");
  finish();
  expect([log.at(-1), validator.referencesStatus, validator.combinedStatus]).toEqual([
    "complete",
    status,
    status,
  ]);
  // A second answer must find no listener. The log keeps its four entries: chain, signer, verify
  // and complete.
  finish();
  expect(log.length).toBe(4);
});

test("a signature within its document is no part of what was signed", () => {
  // What is left of the document once the signature is taken out and "<a/>" has got its end tag.
  const digest = "&lt;doc&gt;&lt;a&gt;&lt;/a&gt;&lt;/doc&gt;";
  const signature = signatureOf(reference(digest, ENVELOPED, C14N));
  const { validator, finish } = startCheck(signature, `<doc><a/>${signature}</doc>`);
  finish();
  expect(validator.combinedStatus).toBe("valid");
});

test("what cannot be checked is told, and the validator is free again", () => {
  const start = (references: string, key?: string): unknown =>
    startCheck(signatureOf(references, key), "<a/>");
  // A subject name without a certificate is refused within verify itself, before there is an
  // answer to wait for.
  expect(() => start("", "<X509SubjectName>me</X509SubjectName>")).toThrow("signer's certificate");
  // Writing canonical text turns this global setting off for a moment and has to put it back.
  XML.prettyPrinting = true;
  // Six transforms are one too many, but they are counted only when the references are checked, so
  // the error comes with finish.
  const many = startCheck(signatureOf(reference("", ...Array(6).fill(C14N))), "<a/>");
  expect(XML.prettyPrinting).toBe(true);
  many.finish();
  expect([log.at(-1), many.validator.referencesStatus]).toEqual([
    "error too many transforms to process",
    "invalid",
  ]);
  // After an "error" from the verifier the references are not looked at, and the combined status
  // stays unknown.
  const unknown = startCheck(signatureOf(reference("")), "<a/>", 2);
  unknown.finish("error");
  expect([log.at(-1), unknown.validator.combinedStatus]).toEqual(["error lost", "unknown"]);
  provideService("signatures");
  // The verifier is created when the first certificate is added, so the missing service shows up
  // as an error about KeyInfo.
  expect(() => new XMLSignatureValidator().verify(new XML(signatureOf("")))).toThrow("KeyInfo");
  // Lists are written without the service, so this works although it has been withdrawn.
  const list = new XML('<a><b/><c x="1" /></a>').children();
  expect(new XMLCanonicalizer().CanonicalizeXMLList(list)).toBe('<b></b><c x="1"></c>');
});
