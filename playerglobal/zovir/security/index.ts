export { AVMCoreDigest } from "../../air/AVMCoreDigest";
export { CryptContext } from "../../air/CryptContext";
export {
  CertificateStatus,
  ReferencesValidationSetting,
  RevocationCheckSettings,
  SignatureStatus,
  SignerTrustSettings,
  X500DistinguishedName,
  X509Certificate,
} from "../../air/certificates";
export { XMLCanonicalizer, XMLSignatureEnvelopedTransformer } from "../../air/XMLCanonicalizer";
export { IURIDereferencer, XMLSignatureValidator } from "../../air/XMLSignatureValidator";
