/*
 * Builds the record classes of DNS answers from tables that pair each field with its converter.
 * The four address, mail, pointer and service kinds extend `ResourceRecord`, which must therefore
 * be created first. `DNSResolver` uses the classes themselves as keys to find a record's type
 * number.
 */
import { textOrNull } from "../../events/conversions";
import { AS3Object } from "../../kernel/AS3Object";
import { int } from "../../kernel/numbers";
import { initially, writableRecord } from "../../language/rare/stubs";

/**
 * Shared by all text fields, which start as "".
 */
const text = initially("", textOrNull);

export const ResourceRecord = writableRecord("zovir.net.dns::ResourceRecord", AS3Object, {
  name: text,
  ttl: int,
});
/**
 * Shares the class's name, so that one import serves as both value and type.
 */
export type ResourceRecord = InstanceType<typeof ResourceRecord>;
export const ARecord = writableRecord("zovir.net.dns::ARecord", ResourceRecord, { address: text });
export type ARecord = InstanceType<typeof ARecord>;
export const AAAARecord = writableRecord("zovir.net.dns::AAAARecord", ResourceRecord, {
  address: text,
});
export type AAAARecord = InstanceType<typeof AAAARecord>;
export const MXRecord = writableRecord("zovir.net.dns::MXRecord", ResourceRecord, {
  exchange: text,
  preference: int,
});
export type MXRecord = InstanceType<typeof MXRecord>;
export const PTRRecord = writableRecord("zovir.net.dns::PTRRecord", ResourceRecord, {
  ptrdName: text,
});
export type PTRRecord = InstanceType<typeof PTRRecord>;
export const SRVRecord = writableRecord("zovir.net.dns::SRVRecord", ResourceRecord, {
  priority: int,
  weight: int,
  port: int,
  target: text,
});
export type SRVRecord = InstanceType<typeof SRVRecord>;
