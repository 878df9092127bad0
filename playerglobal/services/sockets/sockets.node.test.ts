/*
 * Checks the sockets in Node against local servers: a clear one, an encrypted one and one that
 * accepts connections but never answers. A client of the ws library takes the place of the
 * browser's WebSocket. The helper until() resolves the scheduler while it polls, which lets
 * waiting events reach the listeners. Clients and messages are gathered in shared lists that
 * open() empties before it connects.
 */
import { createServer as createClearServer, type Server } from "node:http";
import { createServer as createSecureServer } from "node:https";
import {
  type AddressInfo,
  createServer as createSilentServer,
  type Socket as NodeSocket,
} from "node:net";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { WebSocket, WebSocketServer } from "ws";
import type { DataEvent } from "../../events/DataEvent";
import type { Event } from "../../events/Event";
import type { EventDispatcher } from "../../events/EventDispatcher";
import { scheduler } from "../../kernel/async";
import { ByteArray } from "../../language/ByteArray";
import { SecureSocket } from "./SecureSocket";
import { Socket } from "./Socket";
import { XMLSocket } from "./XMLSocket";

/** Encrypts without certificates, which would run out one day. */
const tls = {
  ciphers: "aNULL:@SECLEVEL=0",
  maxVersion: "TLSv1.2",
  rejectUnauthorized: false,
} as const;
const clear = createClearServer();
const secure = createSecureServer(tls);
const silent = createSilentServer();
const servers = [clear, secure, silent];

let clients: WebSocket[] = [];
/** What the messages of a client go through. */
const wires = new WeakMap<WebSocket, NodeSocket>();
/**
 * One list of byte values for each message, so that the borders between messages can be checked
 * too.
 */
let received: number[][] = [];

beforeAll(async () => {
  // Socket looks the global up when it connects, so replacing it after the imports is early
  // enough. The subclass inherits constants such as OPEN.
  vi.stubGlobal(
    "WebSocket",
    class extends WebSocket {
      constructor(address: string) {
        super(address, undefined, tls);
        // Browsers do not mind errors that nobody listens for.
        this.on("error", () => {});
      }
    },
  );
  for (const server of [clear, secure]) {
    new WebSocketServer({ server }).on("connection", (client, { socket }) => {
      clients.push(client);
      wires.set(client, socket);
      client.on("message", (message: Buffer) => received.push([...message]));
    });
  }
  for (const server of servers) {
    await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  }
});

afterAll(() => {
  for (const server of servers) server.close();
  vi.unstubAllGlobals();
});

const portOf = (server: Pick<Server, "address">): number => (server.address() as AddressInfo).port;

/**
 * Has no limit of its own: a condition that never holds ends with the timeout of the test.
 */
async function until(isSo: () => boolean): Promise<void> {
  while (!isSo()) {
    await new Promise((resolve) => setTimeout(resolve, 1));
    scheduler.resolve();
  }
}

/** What the socket tells, in short. */
function listen(socket: EventDispatcher): string[] {
  const told: string[] = [];
  const tell = (event: Event): void => {
    const { bytesLoaded, data, text } = event as DataEvent & { bytesLoaded?: number };
    // An empty text is filtered out, so its event reads just "data".
    told.push([event.type, bytesLoaded ?? data ?? text].filter(Boolean).join(" "));
  };
  for (const type of ["connect", "close", "socketData", "data", "ioError"]) {
    socket.addEventListener(type, tell);
  }
  return told;
}

async function open<S extends Socket | XMLSocket>(socket: S, server = clear): Promise<WebSocket> {
  clients = [];
  received = [];
  socket.connect("127.0.0.1", portOf(server));
  // Both sides must know of the connection, as either may learn of it first.
  await until(() => socket.connected && clients.length === 1);
  return clients[0];
}

test.each([
  ["a clear", Socket, clear],
  ["a secure", SecureSocket, secure],
])("%s connection carries bytes both ways", async (_, Kind, server) => {
  const socket = new Kind();
  const told = listen(socket);
  expect(() => socket.writeByte(1)).toThrow("the socket is not open");
  // Not awaited: connect has already run when open() returns its promise, so the next bytes are
  // written while the connection is still opening. Earlier ones would be cleared by connect.
  const opening = open(socket, server);
  // 258 becomes the bytes 1 and 2. The refused flush must keep them for the later one.
  socket.writeShort(258);
  expect(() => socket.flush()).toThrow("Operation attempted on invalid socket.");
  const client = await opening;
  const bytes = new ByteArray();
  bytes.writeUTFBytes("abc");
  // Offset 1 skips the "a", so 98 and 99 follow.
  socket.writeBytes(bytes, 1);
  socket.flush();
  // Nothing is left to send, so this flush must not produce an empty message.
  socket.flush();
  await until(() => received.length > 0);
  expect([received, socket.bytesPending]).toEqual([[[1, 2, 98, 99]], 0]);

  client.send(new Uint8Array([0, 0, 1]));
  client.send(new Uint8Array([2, 0, 0, 0]));
  await until(() => told.length === 3);
  // The number spans both messages: 0, 0, 1 from the first and 2 from the second make 258. Three
  // zeros remain, and with the two bytes of "é" the next event reports 5.
  expect([socket.readInt(), socket.bytesAvailable]).toEqual([258, 3]);
  client.send("é");
  await until(() => told.length === 4);
  socket.readBytes(bytes, 0, 3);
  expect(socket.readUTFBytes(socket.bytesAvailable)).toBe("é");
  client.close();
  await until(() => !socket.connected && told.length === 5);
  expect(told).toEqual(["connect", "socketData 3", "socketData 7", "socketData 5", "close"]);
  // After the server has closed, writing is still accepted; only the flush fails.
  socket.writeByte(1);
  expect(() => socket.flush()).toThrow("Operation attempted on invalid socket.");
});

test("texts come one by one, however the server cuts them", async () => {
  const socket = new XMLSocket();
  expect(() => socket.send("a")).toThrow(expect.objectContaining({ errorID: 2002 }));
  const told = listen(socket);
  const client = await open(socket);
  socket.send("abc");
  await until(() => received.length > 0);
  expect(received).toEqual([[97, 98, 99, 0]]);
  const bytes = new TextEncoder().encode("<a/>\0<b>\0<c>Вумба</c>\0\0");
  // Byte 12 is the first half of "В", so the cut at 13 goes through the letter. The two zeros at
  // the end yield the last text and an empty one.
  for (const [start, end] of [[0, 13], [13, 14], [14]]) client.send(bytes.subarray(start, end));
  await until(() => told.length === 5);
  expect(told).toEqual(["connect", "data <a/>", "data <b>", "data <c>Вумба</c>", "data"]);
});

test("an ended connection is heard of no more, and the next one begins empty", async () => {
  const socket = new XMLSocket();
  const told = listen(socket);
  const first = await open(socket);
  first.send("half");
  first.send("of\0");
  // The answer tells that both have arrived; no frame has told the program of them.
  await new Promise((resolve) => first.once("pong", resolve).ping());
  // Neither "halfof" nor a part of it may be told after this, even though the bytes have arrived.
  socket.close();
  const second = await open(socket);
  second.send("new\0");
  await until(() => told.includes("data new"));
  expect(told.filter((each) => each !== "connect")).toEqual(["data new"]);
  socket.close();
});

test.each([
  ["127.0.0.1", "ws://127.0.0.1:1/"],
  ["http://127.0.0.1/a/b?c", "ws://127.0.0.1:1/a/b?c"],
  ["[::1]", "ws://[::1]:1/"],
])("without a server at %s the connection fails", async (host, address) => {
  const socket = new Socket(host, 1);
  const told = listen(socket);
  await until(() => told.length > 0);
  expect(told).toEqual([`ioError There is no connection to ${address}.`]);
});

test("a connection that breaks fails, and closes", async () => {
  const socket = new Socket();
  const told = listen(socket);
  const client = await open(socket);
  // Written past the WebSocket framing, so the client receives an invalid frame and breaks off.
  wires.get(client)!.write("no message at all");
  await until(() => told.includes("close"));
  expect(told).toEqual(["connect", expect.stringContaining("ioError"), "close"]);
});

test("a server that never answers is given up", async () => {
  const socket = new Socket();
  const told = listen(socket);
  // Must be set before connect, which starts the timer.
  socket.timeout = 30;
  socket.connect("127.0.0.1", portOf(silent));
  await until(() => told.length > 0);
  expect(told[0]).toContain("ioError");
});

// Ports from 1 to 65534 are accepted; the first two rows lie just outside. The errors are thrown
// by connect itself, not told as events.
test.each([
  ["a.b", 0, 2003],
  ["a.b", 65535, 2003],
  ["", 80, 2004],
])('host "%s" at port %s is refused', (host, port, errorID) => {
  expect(() => new Socket().connect(host, port)).toThrow(expect.objectContaining({ errorID }));
});
