import { AS3Object } from "../../kernel/AS3Object";
import { constants } from "../../kernel/constants";
import { register } from "../../kernel/register";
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

export const ReferencesValidationSetting = constants(
  "zovir.security::ReferencesValidationSetting",
  {
    VALID_IDENTITY: "validIdentity",
    VALID_OR_UNKNOWN_IDENTITY: "validOrUnknownIdentity",
    NEVER: "never",
  },
);

export const RevocationCheckSettings = constants("zovir.security::RevocationCheckSettings", {
  NEVER: "never",
  BEST_EFFORT: "bestEffort",
  REQUIRED_IF_AVAILABLE: "requiredIfInfoAvailable",
  ALWAYS_REQUIRED: "alwaysRequired",
});

export const SignatureStatus = constants("zovir.security::SignatureStatus", {
  VALID: "valid",
  INVALID: "invalid",
  UNKNOWN: "unknown",
});

export const SignerTrustSettings = constants("zovir.security::SignerTrustSettings", {
  SIGNING: "signing",
  CODE_SIGNING: "codeSigning",
  PLAYLIST_SIGNING: "playlistSigning",
});

export class X509Certificate extends AS3Object {
  static {
    register(X509Certificate, "zovir.security::X509Certificate");
    answer(X509Certificate.prototype, {
      reads: {
        encoded: null,
        issuer: null,
        issuerUniqueID: null,
        serialNumber: null,
        signatureAlgorithmOID: null,
        signatureAlgorithmParams: null,
        subject: null,
        subjectPublicKey: null,
        subjectPublicKeyAlgorithmOID: null,
        subjectUniqueID: null,
        validNotAfter: null,
        validNotBefore: null,
        version: 0,
      },
    });
  }
}

export class X500DistinguishedName extends AS3Object {
  static {
    register(X500DistinguishedName, "zovir.security::X500DistinguishedName");
    answer(X500DistinguishedName.prototype, {
      reads: {
        commonName: null,
        countryName: null,
        localityName: null,
        organizationalUnitName: null,
        organizationName: null,
        stateOrProvinceName: null,
      },
      returns: { toString: null },
    });
  }
}
