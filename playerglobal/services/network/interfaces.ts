/*
 * Describes network interfaces and their addresses as record classes, each built from a table that
 * pairs a field with the function for its values. The two kinds nest: an interface holds a list of
 * addresses, and may have a parent and subinterfaces of its own kind.
 */
import { textOrNull } from "../../events/conversions";
import { AS3Object } from "../../kernel/AS3Object";
import { abstractConstants } from "../../kernel/constants";
import { int } from "../../kernel/numbers";
import { strict } from "../../kernel/typeTests";
import { initially, writableRecord } from "../../language/rare/stubs";
import {
  Vector$zovir_DOT_net_DOT_InterfaceAddress,
  Vector$zovir_DOT_net_DOT_NetworkInterface,
} from "../../language/vector/typedVectors";
import type { Vector$any } from "../../language/vector/Vector";

const text = initially("", textOrNull);

export const IPVersion = abstractConstants("zovir.net::IPVersion", { IPV4: "IPv4", IPV6: "IPv6" });

export const InterfaceAddress = writableRecord("zovir.net::InterfaceAddress", AS3Object, {
  address: text,
  broadcast: text,
  prefixLength: initially(-1, int),
  ipVersion: initially(IPVersion.IPV4, textOrNull),
});
export type InterfaceAddress = InstanceType<typeof InterfaceAddress>;

export const NetworkInterface = writableRecord("zovir.net::NetworkInterface", AS3Object, {
  name: text,
  displayName: text,
  addresses: (list: unknown) => strict(list, Vector$zovir_DOT_net_DOT_InterfaceAddress),
  mtu: initially(-1, int),
  hardwareAddress: text,
  // The arrow puts off reading NetworkInterface, which is not yet assigned while its own table is
  // being built. The written return type spares TypeScript from inferring the class through
  // itself.
  parent: (outer: unknown): object | null => strict(outer, NetworkInterface),
  subInterfaces: (list: unknown): Vector$any<object | null> | null =>
    strict(list, Vector$zovir_DOT_net_DOT_NetworkInterface),
  active: Boolean,
});
export type NetworkInterface = InstanceType<typeof NetworkInterface>;
