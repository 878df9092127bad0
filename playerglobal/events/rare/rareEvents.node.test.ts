/*
 * Checks the generated event classes by their texts, clones and defaults. The events are never
 * dispatched, and texts that show the phase still say `eventPhase=2`, the phase at the target.
 */
import { expect, test } from "vitest";
import { ByteArray } from "../../language/ByteArray";
import { Event } from "../Event";
import { NetDataEvent, NetFilterEvent, SampleDataEvent, VideoEvent } from "./mediaEvents";
import { AVPlayStateEvent, AVStatusEvent } from "./streamingEvents";
import { DatagramSocketDataEvent, FileListEvent, PermissionEvent } from "./systemEvents";

const head = 'type="t" bubbles=false cancelable=false';

// Omitted arguments show the defaults, such as "denied". The port 2.9 is cut to 2 by `int` before
// it is stored, so the copy shows 2 as well.
test.each<[Event, string]>([
  [new PermissionEvent("t"), `[PermissionEvent ${head} status="denied"]`],
  [new NetDataEvent("t", false, false, 3, "i"), `[NetDataEvent ${head} eventPhase=2 timestamp=3]`],
  [new NetFilterEvent("t"), `[NetTransformEvent ${head} eventPhase=2 header=null data=null]`],
  [
    new DatagramSocketDataEvent("t", false, false, "a", 2.9),
    `[DatagramSocketDataEvent ${head} srcAddress="a" srcPort=2 dstAddress="" dstPort=0 data=null]`,
  ],
])("%s and its copy tell their values", (event, text) => {
  const copy = event.clone();
  expect([String(event), String(copy)]).toEqual([text, text]);
  expect(copy.constructor).toBe(event.constructor);
});

// The constructor's type asks for an `AVResult`, but its conversion takes the bare code, hence the
// cast of 36.
test.each([
  new AVStatusEvent("t", false, false, "Error", 36 as never),
  new FileListEvent("t", false, false, []),
  new VideoEvent("t", false, false, "software"),
])("%s is copied and printed as a plain event", (event) => {
  expect(String(event)).toBe(`[Event ${head} eventPhase=2]`);
  expect(event.clone().constructor).toBe(Event);
});

test("only bytes are taken for bytes, and a copy shares them", () => {
  const bytes = new ByteArray();
  const event = new SampleDataEvent("t", false, false, 3, bytes);
  expect((event.clone() as SampleDataEvent).data).toBe(bytes);
  // Null passes the same conversion, as the default; an array does not.
  expect(() => new SampleDataEvent("t", false, false, 3, [] as never)).toThrow(
    expect.objectContaining({ errorID: 1034 }),
  );
});

test("events of streams have states of their own, and a type without being told one", () => {
  const made = new AVPlayStateEvent();
  // The default 0 goes through the conversion too, so `playState` is an object whose state is 0.
  expect([made.type, made.playState.state]).toEqual(["avPlayState", 0]);
  expect(new AVStatusEvent().result.result).toBe(0);
});
