import { expect, test } from "vitest";
import { ByteArray } from "../../language/ByteArray";
import type { Event } from "../Event";
import { SampleDataEvent, StageVideoEvent } from "./mediaEvents";
import { AVPlayStateEvent, AVStatusEvent } from "./streamingEvents";
import { DatagramSocketDataEvent, PermissionEvent } from "./systemEvents";

const head = 'type="t" bubbles=false cancelable=false';

test.each<[Event, string]>([
  [new PermissionEvent("t"), `[PermissionEvent ${head} eventPhase=2 status="denied"]`],
  [
    new StageVideoEvent("t", false, false, "software"),
    `[StageVideoEvent ${head} eventPhase=2 status="software" colorSpace=null codecInfo=null]`,
  ],
  [
    new DatagramSocketDataEvent("t", false, false, "a", 2.9),
    `[DatagramSocketDataEvent ${head} srcAddress="a" srcPort=2 dstAddress="" dstPort=0 data=null]`,
  ],
])("%s and its copy tell their values", (event, text) => {
  expect([String(event), String(event.clone())]).toEqual([text, text]);
});

test("only bytes are taken for bytes, and a copy shares them", () => {
  const bytes = new ByteArray();
  const event = new SampleDataEvent("t", false, false, 3, bytes);
  expect((event.clone() as SampleDataEvent).data).toBe(bytes);
  expect(() => new SampleDataEvent("t", false, false, 3, [] as never)).toThrow(
    expect.objectContaining({ errorID: 1034 }),
  );
});

test("events of streams have states of their own, and a type without being told one", () => {
  const event = new AVStatusEvent("t", false, false, "Error", 36 as never);
  const copy = event.clone() as AVStatusEvent;
  expect([copy.type, copy.notificationType, copy.result.result]).toEqual(["t", "Error", 36]);
  expect(copy.result).not.toBe(event.result);
  const made = new AVPlayStateEvent();
  expect([made.type, made.playState.state]).toEqual(["avPlayState", 0]);
});
