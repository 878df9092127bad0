/*
 * Holds the words that the signature classes use for settings and results, and the classes that
 * describe a certificate and the names in it. XMLSignatureValidator compares and returns the words
 * of SignatureStatus, and CryptContext translates trust flags into those of SignerTrustSettings.
 * The certificate classes are plain holders of fields.
 */
import { AS3Object } from "../../kernel/AS3Object";
import { constants } from "../../kernel/constants";
import type { uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import type { ByteArray } from "../../language/ByteArray";
import { answer } from "../../language/rare/stubs";

export const CertificateStatus = constants("zovir.security::CertificateStatus", {
  TRUSTED: "trusted",
  UNKNOWN: "unknown",
  INVALID: "invalid",
  EXPIRED: "expired",
  NOT_YET_VALID: "notYetValid",
  PRINCIPAL_MISMATCH: "principalMismatch",
  UNTRUSTED_SIGNERS: "untrustedSigners",
  REVOKED: "revoked",
  INVALID_CHAIN: "invalidChain",
});

/**
 * Decides when the validator compares digests: for a valid identity only, for any identity that is
 * not invalid, or not at all. In the last case the status of the references stays "unknown".
 */
export const ReferencesValidationSetting = constants(
  "zovir.security::ReferencesValidationSetting",
  {
    VALID_IDENTITY: "validIdentity",
    VALID_OR_UNKNOWN_IDENTITY: "validOrUnknownIdentity",
    NEVER: "never",
  },
);

/**
 * The value for REQUIRED_IF_AVAILABLE has an "Info" that its key lacks, so use the constant and do
 * not write the word by hand.
 */
export const RevocationCheckSettings = constants("zovir.security::RevocationCheckSettings", {
  NEVER: "never",
  BEST_EFFORT: "bestEffort",
  REQUIRED_IF_AVAILABLE: "requiredIfInfoAvailable",
  ALWAYS_REQUIRED: "alwaysRequired",
});

/**
 * The verifier answers with numbers. The validator maps 0 to VALID and 1 to INVALID, and takes
 * other numbers for UNKNOWN.
 */
export const SignatureStatus = constants("zovir.security::SignatureStatus", {
  VALID: "valid",
  INVALID: "invalid",
  UNKNOWN: "unknown",
});

/**
 * The order here is not that of the flags: CODE_SIGNING belongs to flag 4 and PLAYLIST_SIGNING to
 * flag 2.
 */
export const SignerTrustSettings = constants("zovir.security::SignerTrustSettings", {
  SIGNING: "signing",
  CODE_SIGNING: "codeSigning",
  PLAYLIST_SIGNING: "playlistSigning",
});

/**
 * A new certificate has null in its fields, except for version, which is 0. The readonly marks
 * bind only the compiler.
 */
export class X509Certificate extends AS3Object {
  readonly encoded: ByteArray | null = null;
  readonly issuer: X500DistinguishedName | null = null;
  readonly issuerUniqueID: string | null = null;
  readonly serialNumber: string | null = null;
  readonly signatureAlgorithmOID: string | null = null;
  readonly signatureAlgorithmParams: ByteArray | null = null;
  readonly subject: X500DistinguishedName | null = null;
  readonly subjectPublicKey: string | null = null;
  readonly subjectPublicKeyAlgorithmOID: string | null = null;
  readonly subjectUniqueID: string | null = null;
  readonly validNotAfter: Date | null = null;
  readonly validNotBefore: Date | null = null;
  readonly version: uint = 0;

  static {
    register(X509Certificate, "zovir.security::X509Certificate");
  }
}

export class X500DistinguishedName extends AS3Object {
  readonly commonName: string | null = null;
  readonly countryName: string | null = null;
  readonly localityName: string | null = null;
  readonly organizationalUnitName: string | null = null;
  readonly organizationName: string | null = null;
  readonly stateOrProvinceName: string | null = null;

  static {
    register(X500DistinguishedName, "zovir.security::X500DistinguishedName");
    answer(X500DistinguishedName.prototype, { returns: { toString: null } });
  }
}
