/*
 * Checks the address encoders, the digest, the texts of groups, the statistics and the DNS
 * questions under Node. Digests are compared with those of node:crypto, and the resolver is
 * replaced by a subclass that notes its question instead of asking it.
 */
import { createHash } from "node:crypto";
import { describe, expect, test } from "vitest";
import { DNSResolver } from "../dns/DNSResolver";
import { AAAARecord, ARecord, PTRRecord, ResourceRecord, SRVRecord } from "../dns/records";
import { inet_ptohex4, inet_ptohex6 } from "./addresses";
import { GroupSpecifier } from "./GroupSpecifier";
import { sha256 } from "./sha256";
import { NetGroupInfo } from "./statistics";

describe("addresses in digits", () => {
  // Port 1935 is 0x078f and 80 is 0x0050, each filling the last four digits.
  test.each([
    ["[10.0.0.1]:1935", undefined, "0a000001078f"],
    ["at 10.0.0.1:1935", undefined, "0a000001078f"],
    ["10.0.0.1", 80, "0a0000010050"],
  ])("%s, port %s", (address, port, digits) => {
    expect(inet_ptohex4(address, port)).toBe(digits);
  });

  test.each([
    ["[2001:db8::1]:443", undefined, `20010db8${"0".repeat(20)}000101bb`],
    ["[::ffff:10.0.0.1]:80", undefined, `${"0".repeat(20)}ffff0a0000010050`],
    ["1:2:3:4:5:6:10.0.0.1", 80, "0001000200030004000500060a0000010050"],
  ])("%s, port %s", (address, port, digits) => {
    expect(inet_ptohex6(address, port)).toBe(digits);
  });

  // A malformed address and a missing or doubled port give an ArgumentError; a second "::" or a
  // number above 65535 gives a RangeError. "::10000" fails since 0x10000 is 65536.
  test.each([
    [inet_ptohex4, "10.0.0.1", undefined, "ArgumentError"],
    [inet_ptohex6, "1::2::3", 80, "RangeError"],
    [inet_ptohex6, "[::1]:80", 90, "ArgumentError"],
    [inet_ptohex6, "::1", undefined, "ArgumentError"],
    [inet_ptohex6, "::1", 65536, "RangeError"],
    [inet_ptohex6, "::10000", 80, "RangeError"],
    [inet_ptohex6, "1:10.0.0.1", 80, "ArgumentError"],
    [inet_ptohex6, "80", 80, "ArgumentError"],
  ])("%o refuses %s with port %s", (encode, address, port, name) => {
    expect(() => encode(address, port)).toThrow(expect.objectContaining({ name }));
  });
});

test("digests are those of others", () => {
  // The lengths surround the edges of the padding: 55 bytes and the 9 added ones just fill a block
  // of 64, 56 need a second block, and 64 fill one before any padding.
  for (const length of [0, 1, 55, 56, 64, 1000]) {
    const message = Uint8Array.from({ length }, (_, i) => i * 7);
    const expected = createHash("sha256").update(message).digest("hex");
    expect(Buffer.from(sha256(message)).toString("hex")).toBe(expected);
  }
});

test("the text of a group tells its options, and its passwords only when asked", () => {
  const group = new GroupSpecifier("ab");
  // Read in bytes: 02 7f 02 is the version option with the value 2, 03 0e 61 62 is option 14 with
  // "ab", and 00 ends the list.
  expect(group.groupspecWithoutAuthorizations()).toBe("G:027f02030e616200");
  group.routingEnabled = true;
  group.setPostingPassword("pw", "s");
  const identity = group.groupspecWithoutAuthorizations();
  // The salt goes before the password, so "s" and "pw" are hashed as "spw".
  const digest = createHash("sha256").update("spw").digest("hex");
  // The length 0x22 is 34: one byte for the code 07, 32 for the digest and one for the salt "s",
  // which is 73.
  expect(identity).toBe(`G:027f0201012207${digest}73030e616200`);
  expect(String(group)).toBe(identity + GroupSpecifier.encodePostingAuthorization("pw"));
  // Without a password both the digest and the password itself are removed, so the next text shows
  // neither.
  group.setPostingPassword();
  group.addIPMulticastAddress("224.0.0.1:80");
  expect([group.routingEnabled, group.multicastEnabled]).toEqual([true, false]);
  expect(String(group)).toBe("G:027f020101030e616200070be00000010050");
  group.makeUnique();
  // The former text has 38 characters. The unique option adds 34 bytes, or 68 digits: a length, a
  // code and 32 random bytes.
  expect(String(group)).toHaveLength(38 + 68);
  expect(() => new GroupSpecifier("")).toThrow("Name can not be empty");
});

test("statistics tell their names and values", () => {
  const text = String(new NetGroupInfo(1, 2.5));
  expect(text).toMatch(/^postingSendDataBytesPerSecond=1 postingSendControlBytesPerSecond=2.5 /);
  // Two of the eight fields are given; Number turns the other six, which are undefined, into NaN.
  expect(text.match(/=NaN/g)).toHaveLength(6);
});

describe("questions for names", () => {
  class Asking extends DNSResolver {
    asked: unknown[] = [];
    override doLookup(...question: unknown[]): void {
      this.asked = question;
    }
  }
  // Expects the digits already reversed, lowest first, and only puts the dots between them.
  const ip6 = (digits: string): string => `${[...digits].join(".")}.ip6.arpa`;

  test.each([
    ["a.b", ARecord, "a.b", 1],
    ["a.b", AAAARecord, "a.b", 28],
    ["10.1.2.3", PTRRecord, "3.2.1.10.in-addr.arpa", 12],
    ["3.2.1.10.in-addr.arpa", PTRRecord, "3.2.1.10.in-addr.arpa", 12],
    ["::1", PTRRecord, ip6(`1${"0".repeat(31)}`), 12],
    ["2001:db8::1", PTRRecord, ip6(`1${"0".repeat(23)}8bd01002`), 12],
  ])("%s", (host, record, name, type) => {
    const resolver = new Asking();
    resolver.lookup(host, record);
    expect(resolver.asked).toEqual([host, name, type]);
  });

  test.each([
    [null, ARecord, 2007],
    ["", ARecord, 2004],
    ["a.b", ResourceRecord, 2004],
    ["a.b", PTRRecord, 2004],
    ["::", PTRRecord, 2004],
    ["1:2:3", PTRRecord, 2004],
    ["1:2::3:4::5:6:7:8", PTRRecord, 2004],
  ])("%s is refused", (host, record, errorID) => {
    const resolver = new Asking();
    expect(() => resolver.lookup(host, record)).toThrow(expect.objectContaining({ errorID }));
  });

  test("records convert what they are given", () => {
    const service = Object.assign(new SRVRecord(), { port: 8080.9 });
    expect([service.port, service.name, service.target]).toEqual([8080, "", ""]);
  });
});
