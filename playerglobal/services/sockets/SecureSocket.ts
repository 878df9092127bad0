import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import { ByteArray } from "../../language/ByteArray";
import { Socket } from "./Socket";

/** Always encrypts. The browser alone judges certificates, so that programs find none here. */
export class SecureSocket extends Socket {
  readonly isSupported = false;
  readonly serverCertificateStatus = null;
  readonly serverCertificate = null;

  static {
    register(SecureSocket, "zovir.net::SecureSocket");
  }

  addBinaryChainBuildingCertificate(certificate: ByteArray | null, _trusted: boolean): void {
    strict(certificate, ByteArray);
  }

  protected override get _scheme(): string {
    return "wss";
  }
}
