export { AVMCoreDigest } from "../../air/security/AVMCoreDigest";
export { CryptContext } from "../../air/security/CryptContext";
export {
  CertificateStatus,
  ReferencesValidationSetting,
  RevocationCheckSettings,
  SignatureStatus,
  SignerTrustSettings,
  X500DistinguishedName,
  X509Certificate,
} from "../../air/security/certificates";
export {
  XMLCanonicalizer,
  XMLSignatureEnvelopedTransformer,
} from "../../air/security/XMLCanonicalizer";
export { IURIDereferencer, XMLSignatureValidator } from "../../air/security/XMLSignatureValidator";
