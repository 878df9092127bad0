export { DNSResolver } from "../../../services/dns/DNSResolver";
export {
  AAAARecord,
  ARecord,
  MXRecord,
  PTRRecord,
  ResourceRecord,
  SRVRecord,
} from "../../../services/dns/records";
