import { EventDispatcher } from "../../events/EventDispatcher";
import { Error } from "../../kernel/errors/Error";
import { ArgumentError } from "../../kernel/errors/topLevel";
import { register } from "../../kernel/register";
import { fail } from "../../language/rare/stubs";
import { AAAARecord, ARecord, MXRecord, PTRRecord, SRVRecord } from "./records";

/** The numbers that the protocol gives to the kinds of records. */
const TYPES = new Map<unknown, number>([
  [ARecord, 1],
  [PTRRecord, 12],
  [MXRecord, 15],
  [AAAARecord, 28],
  [SRVRecord, 33],
]);
const REVERSE_NAME = /\.(in-addr|ip6)\.arpa$/;
const IPV4 = /^\d{1,3}(\.\d{1,3}){3}$/;
const IPV6 = /^(::)?[\da-f]{1,4}(::?[\da-f]{1,4}){0,7}(::)?$/i;
const IPV6_GROUPS = 8;

/** Checks and prepares questions, which a page cannot send. */
export class DNSResolver extends EventDispatcher {
  static readonly isSupported?: boolean;

  static {
    register(DNSResolver, "zovir.net.dns::DNSResolver");
  }

  /** @param recordType The class of the records that are looked for. */
  lookup(host: string | null, recordType: unknown): void {
    if (host === null || host === undefined) Error.throwError(ArgumentError, 2007, "host");
    const type = TYPES.get(recordType) ?? Error.throwError(ArgumentError, 2004, "recordType");
    const name = recordType === PTRRecord ? this.getPtrHost(host) : String(host);
    this.doLookup(host, name || Error.throwError(ArgumentError, 2004, "host"), type);
  }

  doLookup(_host: string, _name: string, _type: number): void {
    fail("lookup");
  }

  /** The name under which an address stands in reverse; null for what is neither. */
  getPtrHost(host: string | null): string | null {
    if (host === null || REVERSE_NAME.test(host)) return host;
    if (IPV4.test(host)) return `${host.split(".").reverse().join(".")}.in-addr.arpa`;
    const digits = IPV6.test(host) ? digitsOf(host) : null;
    return digits && `${[...digits].reverse().join(".")}.ip6.arpa`;
  }
}

/** All 32 digits of an IPv6 address. */
function digitsOf(address: string): string | null {
  const pieces = address.split(/(:+)/);
  const written = (pieces.length + 1) / 2;
  const left = IPV6_GROUPS - written;
  if (left <= 0 && address.includes("::")) return null;
  const groups = pieces.flatMap((piece) => {
    if (piece === ":") return [];
    return piece === "::" ? Array<string>(left).fill("0000") : piece.padStart(4, "0");
  });
  return groups.length === IPV6_GROUPS ? groups.join("") : null;
}
