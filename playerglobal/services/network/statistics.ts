/*
 * Defines the records that carry figures about groups, multicast and streams. Each table pairs a
 * field with the conversion of its value, and the shared base class writes any of these records as
 * one line of text.
 */
import { anything, textOrNull } from "../../events/conversions";
import { AS3Object } from "../../kernel/AS3Object";
import { register } from "../../kernel/register";
import { record } from "../../language/rare/stubs";

/* What connections would count. */

class Statistics extends AS3Object {
  static {
    register(Statistics, "zovir.__native.net::Statistics");
  }

  override toString(): string {
    // Takes the object's own properties, in the order they were created and even those that are
    // not enumerable. A field moved to the prototype would drop out of the text.
    const names = Object.getOwnPropertyNames(this);
    // Gives pairs with a space between them, as in "postingSendDataBytesPerSecond=1
    // postingSendControlBytesPerSecond=2.5". Values are not quoted, so one that holds spaces
    // cannot be told apart from the next pair.
    return names.map((name) => `${name}=${(this as Record<string, unknown>)[name]}`).join(" ");
  }
}

/**
 * The order of the fields is part of the interface: new NetGroupInfo(1, 2.5) fills the first two,
 * so moving a line changes what the arguments mean as well as the text.
 */
export const NetGroupInfo = record("zovir.net::NetGroupInfo", Statistics, {
  postingSendDataBytesPerSecond: Number,
  postingSendControlBytesPerSecond: Number,
  postingReceiveDataBytesPerSecond: Number,
  postingReceiveControlBytesPerSecond: Number,
  routingSendBytesPerSecond: Number,
  routingReceiveBytesPerSecond: Number,
  objectReplicationSendBytesPerSecond: Number,
  objectReplicationReceiveBytesPerSecond: Number,
});
/**
 * The class is made by a call and is only a value, so the type of its instances is declared under
 * the same name.
 */
export type NetGroupInfo = InstanceType<typeof NetGroupInfo>;

export const NetStreamMulticastInfo = record("zovir.net::NetStreamMulticastInfo", Statistics, {
  sendDataBytesPerSecond: Number,
  sendControlBytesPerSecond: Number,
  receiveDataBytesPerSecond: Number,
  receiveControlBytesPerSecond: Number,
  bytesPushedToPeers: Number,
  fragmentsPushedToPeers: Number,
  bytesRequestedByPeers: Number,
  fragmentsRequestedByPeers: Number,
  bytesPushedFromPeers: Number,
  fragmentsPushedFromPeers: Number,
  bytesRequestedFromPeers: Number,
  fragmentsRequestedFromPeers: Number,
  sendControlBytesPerSecondToServer: Number,
  receiveDataBytesPerSecondFromServer: Number,
  bytesReceivedFromServer: Number,
  fragmentsReceivedFromServer: Number,
  receiveDataBytesPerSecondFromIPMulticast: Number,
  bytesReceivedFromIPMulticast: Number,
  fragmentsReceivedFromIPMulticast: Number,
});
export type NetStreamMulticastInfo = InstanceType<typeof NetStreamMulticastInfo>;

/**
 * Numbers come first, and the last five fields hold other kinds of values. A number that is left
 * out becomes NaN and not 0, which shows in the text too.
 */
export const NetStreamInfo = record("zovir.net::NetStreamInfo", Statistics, {
  currentBytesPerSecond: Number,
  byteCount: Number,
  maxBytesPerSecond: Number,
  audioBytesPerSecond: Number,
  audioByteCount: Number,
  videoBytesPerSecond: Number,
  videoByteCount: Number,
  dataBytesPerSecond: Number,
  dataByteCount: Number,
  playbackBytesPerSecond: Number,
  droppedFrames: Number,
  audioBufferByteLength: Number,
  videoBufferByteLength: Number,
  dataBufferByteLength: Number,
  audioBufferLength: Number,
  videoBufferLength: Number,
  dataBufferLength: Number,
  SRTT: Number,
  audioLossRate: Number,
  videoLossRate: Number,
  metaData: anything,
  xmpData: anything,
  uri: textOrNull,
  resourceName: textOrNull,
  isLive: Boolean,
});
export type NetStreamInfo = InstanceType<typeof NetStreamInfo>;
