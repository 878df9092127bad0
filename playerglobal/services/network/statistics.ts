import { AS3Object } from "../../kernel/AS3Object";
import { toText } from "../../kernel/conversions";
import { record } from "../../language/rare/stubs";

/* What connections would count. */

class Statistics extends AS3Object {
  override toString(): string {
    const names = Object.getOwnPropertyNames(this);
    return names.map((name) => `${name}=${(this as Record<string, unknown>)[name]}`).join(" ");
  }
}

function numbers<const N extends string>(...names: readonly N[]): Record<N, typeof Number> {
  return Object.fromEntries(names.map((name) => [name, Number])) as Record<N, typeof Number>;
}

export const NetGroupInfo = record(
  "zovir.net::NetGroupInfo",
  Statistics,
  numbers(
    "postingSendDataBytesPerSecond",
    "postingSendControlBytesPerSecond",
    "postingReceiveDataBytesPerSecond",
    "postingReceiveControlBytesPerSecond",
    "routingSendBytesPerSecond",
    "routingReceiveBytesPerSecond",
    "objectReplicationSendBytesPerSecond",
    "objectReplicationReceiveBytesPerSecond",
  ),
);

export const NetStreamMulticastInfo = record(
  "zovir.net::NetStreamMulticastInfo",
  Statistics,
  numbers(
    "sendDataBytesPerSecond",
    "sendControlBytesPerSecond",
    "receiveDataBytesPerSecond",
    "receiveControlBytesPerSecond",
    "bytesPushedToPeers",
    "fragmentsPushedToPeers",
    "bytesRequestedByPeers",
    "fragmentsRequestedByPeers",
    "bytesPushedFromPeers",
    "fragmentsPushedFromPeers",
    "bytesRequestedFromPeers",
    "fragmentsRequestedFromPeers",
    "sendControlBytesPerSecondToServer",
    "receiveDataBytesPerSecondFromServer",
    "bytesReceivedFromServer",
    "fragmentsReceivedFromServer",
    "receiveDataBytesPerSecondFromIPMulticast",
    "bytesReceivedFromIPMulticast",
    "fragmentsReceivedFromIPMulticast",
  ),
);

const anything = (value: unknown): unknown => value ?? null;

export const NetStreamInfo = record("zovir.net::NetStreamInfo", Statistics, {
  ...numbers(
    "currentBytesPerSecond",
    "byteCount",
    "maxBytesPerSecond",
    "audioBytesPerSecond",
    "audioByteCount",
    "videoBytesPerSecond",
    "videoByteCount",
    "dataBytesPerSecond",
    "dataByteCount",
    "playbackBytesPerSecond",
    "droppedFrames",
    "audioBufferByteLength",
    "videoBufferByteLength",
    "dataBufferByteLength",
    "audioBufferLength",
    "videoBufferLength",
    "dataBufferLength",
    "SRTT",
    "audioLossRate",
    "videoLossRate",
  ),
  metaData: anything,
  xmpData: anything,
  uri: toText,
  resourceName: toText,
  isLive: Boolean,
});
