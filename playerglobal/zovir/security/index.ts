export {
  CertificateStatus,
  ReferencesValidationSetting,
  RevocationCheckSettings,
  SignatureStatus,
  SignerTrustSettings,
  X500DistinguishedName,
  X509Certificate,
} from "../../air/certificates";
