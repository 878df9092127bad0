import { AS3Object } from "../../kernel/AS3Object";
import { ArgumentError } from "../../kernel/errors/topLevel";
import type { int } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { encodeUtf8 } from "../../language/utf8";
import { hexByte, inet_ptohex4, inet_ptohex6 } from "./addresses";
import { sha256 } from "./sha256";

const VERSION = 2;
const UNIQUE_BYTES = 32;
const END = "00";

const FLAGS = {
  routingEnabled: 1,
  multicastEnabled: 2,
  objectReplicationEnabled: 3,
  postingEnabled: 4,
  serverChannelEnabled: 6,
  peerToPeerDisabled: 8,
  ipMulticastMemberUpdatesEnabled: 10,
};
const UNIQUE = 9;
const MULTICAST_ADDRESS = 11;
const BOOTSTRAP_PEER = 12;
const TAG = 14;
const VERSION_OPTION = 127;
/** Members get a digest of each password with the name of the group, and the password apart. */
const PUBLISHING = { hash: 5, password: 21 };
const POSTING = { hash: 7, password: 23 };
/** The options that tell groups apart, in the order of the text. */
const IDENTITY = [1, 2, 3, 4, PUBLISHING.hash, POSTING.hash, 6, 8, TAG, UNIQUE, 10];

/** Builds the text that names a group of peers and tells what its members may do. */
export class GroupSpecifier extends AS3Object {
  declare routingEnabled: boolean;
  declare multicastEnabled: boolean;
  declare objectReplicationEnabled: boolean;
  declare postingEnabled: boolean;
  declare serverChannelEnabled: boolean;
  declare peerToPeerDisabled: boolean;
  declare ipMulticastMemberUpdatesEnabled: boolean;
  /** The lowest version of these texts that members have to know. */
  minGroupspecVersion: int = VERSION;
  private readonly _options = new Map<int, string>();
  private _addresses = "";

  static {
    register(GroupSpecifier, "zovir.net::GroupSpecifier");
    for (const [name, code] of Object.entries(FLAGS)) {
      Object.defineProperty(GroupSpecifier.prototype, name, {
        get(this: GroupSpecifier) {
          return this._options.has(code);
        },
        set(this: GroupSpecifier, value: unknown) {
          this._set(code, value ? "" : null);
        },
      });
    }
  }

  constructor(name: string) {
    super();
    if (!name) throw new ArgumentError("Name can not be empty");
    this._set(TAG, hexText(name));
  }

  static get maxSupportedGroupspecVersion(): int {
    return VERSION;
  }

  static encodePublishAuthorization(password: string): string {
    return toOption(PUBLISHING.password, hexText(password));
  }

  static encodePostingAuthorization(password: string): string {
    return toOption(POSTING.password, hexText(password));
  }

  /** @param source The only sender that counts. */
  static encodeIPMulticastAddressSpec(
    address: string,
    port: string | number | null = null,
    source: string | null = null,
  ): string {
    const encode = /:.*:/.test(address) ? inet_ptohex6 : inet_ptohex4;
    const sender = source ? encode(source, 1).slice(0, -4) : "";
    return toOption(MULTICAST_ADDRESS, encode(address, port) + sender);
  }

  static encodeBootstrapPeerIDSpec(peerID: string): string {
    return toOption(BOOTSTRAP_PEER, hexText(peerID));
  }

  /** No other group has the text from then on, whatever its name. */
  makeUnique(): void {
    this._set(UNIQUE, hexOf(crypto.getRandomValues(new Uint8Array(UNIQUE_BYTES))));
  }

  setPublishPassword(password: string | null = null, salt: string | null = null): void {
    this._setPassword(PUBLISHING, password, salt);
  }

  setPostingPassword(password: string | null = null, salt: string | null = null): void {
    this._setPassword(POSTING, password, salt);
  }

  addBootstrapPeer(peerID: string): void {
    this._addresses += GroupSpecifier.encodeBootstrapPeerIDSpec(peerID);
  }

  addIPMulticastAddress(
    address: string,
    port: string | number | null = null,
    source: string | null = null,
  ): void {
    this._addresses += GroupSpecifier.encodeIPMulticastAddressSpec(address, port, source);
  }

  groupspecWithoutAuthorizations(): string {
    const { minGroupspecVersion: version } = this;
    const versionOption = version > 1 ? toOption(VERSION_OPTION, vlu(version)) : "";
    const identity = IDENTITY.map((code) => this._option(code)).join("");
    return `G:${versionOption}${identity}${END}${this._addresses}`;
  }

  groupspecWithAuthorizations(): string {
    return this.groupspecWithoutAuthorizations() + this.authorizations();
  }

  authorizations(): string {
    return this._option(PUBLISHING.password) + this._option(POSTING.password);
  }

  override toString(): string {
    return this.groupspecWithAuthorizations();
  }

  private _setPassword(
    codes: typeof PUBLISHING,
    password: string | null,
    salt: string | null,
  ): void {
    const digest = password && hexOf(sha256(encodeUtf8((salt ?? "") + password)));
    this._set(codes.hash, digest ? digest + hexText(salt ?? "") : null);
    this._set(codes.password, password ? hexText(password) : null);
  }

  private _set(code: int, value: string | null): void {
    if (value === null) this._options.delete(code);
    else this._options.set(code, toOption(code, value));
  }

  private _option(code: int): string {
    return this._options.get(code) ?? "";
  }
}

const hexOf = (bytes: Uint8Array): string => Array.from(bytes, hexByte).join("");
const hexText = (text: string): string => hexOf(encodeUtf8(String(text)));

/** Length, code and value. No option has the length 0, which ends the list. */
function toOption(code: int, value: string): string {
  const content = vlu(code) + value;
  return vlu(content.length / 2) + content;
}

/** A whole number in groups of seven bits, the highest first; all but the last one are marked. */
function vlu(value: number): string {
  let digits = hexByte(value & 0x7f);
  for (let rest = value >>> 7; rest > 0; rest >>>= 7) digits = hexByte(rest | 0x80) + digits;
  return digits;
}
