/*
 * Stands in for peer groups, stream monitoring and datagram sockets without any traffic. NetGroup
 * accepts its calls and answers as a group without neighbors would, while each method of
 * DatagramSocket hands its own name to fail. No method here stores anything or dispatches an
 * event.
 */
import { EventDispatcher } from "../../events/EventDispatcher";
import { abstractConstants } from "../../kernel/constants";
import type { int, uint } from "../../kernel/numbers";
import { register } from "../../kernel/register";
import { strict } from "../../kernel/typeTests";
import type { ByteArray } from "../../language/ByteArray";
import { fail } from "../../language/rare/stubs";
import { NetConnection } from "../NetConnection";
import type { NetGroupInfo } from "./statistics";

/* Pages reach no peers, and every group stays empty. */

export const NetGroupReceiveMode = abstractConstants("zovir.net::NetGroupReceiveMode", {
  EXACT: "exact",
  NEAREST: "nearest",
});

export const NetGroupReplicationStrategy = abstractConstants(
  "zovir.net::NetGroupReplicationStrategy",
  {
    RAREST_FIRST: "rarestFirst",
    LOWEST_FIRST: "lowestFirst",
  },
);

export const NetGroupSendMode = abstractConstants("zovir.net::NetGroupSendMode", {
  NEXT_INCREASING: "nextIncreasing",
  NEXT_DECREASING: "nextDecreasing",
});

export const NetGroupSendResult = abstractConstants("zovir.net::NetGroupSendResult", {
  ERROR: "error",
  NO_ROUTE: "no route",
  SENT: "sent",
});

export class NetGroup extends EventDispatcher {
  /**
   * No value is set for this or for receiveMode, so both read as undefined until a program assigns
   * them.
   */
  replicationStrategy?: string;
  receiveMode?: string;
  /**
   * Nothing in the class changes the counts or the coverage; they keep these values for the life
   * of the object.
   */
  readonly estimatedMemberCount: number = 0;
  readonly neighborCount: number = 0;
  readonly info: NetGroupInfo | null = null;
  readonly localCoverageFrom: string | null = null;
  readonly localCoverageTo: string | null = null;

  static {
    register(NetGroup, "zovir.net::NetGroup");
  }

  constructor(connection: NetConnection | null, _groupspec: string) {
    super();
    // Called for its check alone: the result is dropped, the connection is not kept, and the text
    // of the group is not even read.
    strict(connection, NetConnection);
  }

  close(): void {}
  /**
   * Ranges of objects are not remembered, so wanting or having them starts no replication, and
   * removing a range that was never added does no harm.
   */
  addHaveObjects(_startIndex: number, _endIndex: number): void {}
  removeHaveObjects(_startIndex: number, _endIndex: number): void {}
  addWantObjects(_startIndex: number, _endIndex: number): void {}
  removeWantObjects(_startIndex: number, _endIndex: number): void {}
  writeRequestedObject(_requestID: int, _object: object): void {}
  denyRequestedObject(_requestID: int): void {}
  convertPeerIDToGroupAddress(_peerID: string): string | null {
    return null;
  }
  /**
   * Callers get null in place of a text, whatever the message holds.
   */
  post(_message: object): string | null {
    return null;
  }
  /**
   * With no neighbor to pass a message to, the outcome is "no route" rather than "error". The two
   * methods below answer alike, without looking at the message or the send mode.
   */
  sendToNearest(_message: object, _groupAddress: string): string {
    return NetGroupSendResult.NO_ROUTE;
  }
  sendToNeighbor(_message: object, _sendMode: string): string {
    return NetGroupSendResult.NO_ROUTE;
  }
  sendToAllNeighbors(_message: object): string {
    return NetGroupSendResult.NO_ROUTE;
  }
  addNeighbor(_peerID: string): boolean {
    return false;
  }
  addMemberHint(_peerID: string): boolean {
    return false;
  }
}

export class NetMonitor extends EventDispatcher {
  static {
    register(NetMonitor, "zovir.net::NetMonitor");
  }

  /**
   * The result is null and not an empty list, so a caller has to test it before going through it.
   */
  listStreams(): readonly object[] | null {
    return null;
  }
}

export class DatagramSocket extends EventDispatcher {
  /**
   * Never assigned here, so it reads as undefined and a program that tests it first takes the
   * branch for missing support.
   */
  static readonly isSupported?: boolean;
  readonly connected?: boolean;
  readonly bound?: boolean;
  readonly localAddress?: string;
  readonly localPort?: int;
  readonly remoteAddress?: string;
  readonly remotePort?: int;

  static {
    register(DatagramSocket, "zovir.net::DatagramSocket");
  }

  bind(_localPort: int = 0, _localAddress = "0.0.0.0"): void {
    fail("bind");
  }
  connect(_remoteAddress: string, _remotePort: int): void {
    fail("connect");
  }
  receive(): void {
    fail("receive");
  }
  /**
   * Closing goes to fail as well, unlike NetGroup.close, which does nothing.
   */
  close(): void {
    fail("close");
  }
  send(
    _bytes: ByteArray,
    _offset: uint = 0,
    _length: uint = 0,
    _address: string | null = null,
    _port: int = 0,
  ): void {
    fail("send");
  }
}
