/*
 * Tests the application, process, secret store and update classes without a host, by providing
 * small fake services that record calls in `log` or return a chosen result. Time is faked too:
 * `pass` moves the clock and then lets the scheduler run what is due. Several tests first use a
 * class before its service is provided, to see the error that names it, so the services must be
 * gone again after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { Event } from "../../events/Event";
import { scheduler } from "../../kernel/async";
import { ByteArray } from "../../language/ByteArray";
import { Vector$String } from "../../language/vector/typedVectors";
import { BrowserInvokeEvent, InvokeEvent } from "../events";
import { File } from "../files/File";
import { EncryptedLocalStore } from "../security/EncryptedLocalStore";
import { provideService } from "../services";
import { NativeApplication } from "./NativeApplication";
import { NativeProcess, NativeProcessStartupInfo } from "./processes";
import { ProductManager, Updater } from "./updates";

let now = 1e6;
let log: string[];
const pass = (time: number): void => {
  // The clock has to move first, as the scheduler compares against the mocked performance.now().
  now += time;
  scheduler.resolve();
};
beforeEach(() => {
  vi.spyOn(performance, "now").mockImplementation(() => now);
  log = [];
});
afterEach(() => {
  // Called without an implementation, this takes the service away again, so the next test starts
  // with none.
  for (const name of ["application", "files", "processes", "secrets", "updates"] as const) {
    provideService(name);
  }
  vi.restoreAllMocks();
});

test("who listens late hears how the program was started", () => {
  const application = new NativeApplication();
  const hear = (event: Event): void => {
    const { target, type } = event;
    log.push(`${type} ${target === application} ${(event as { reason?: string }).reason ?? ""}`);
  };
  // Sent before anyone listens, so the application has to keep them. The browser event in between
  // must not reach a listener for "invoke".
  application._invoke(new InvokeEvent("invoke", false, false, null, ["a"]));
  application._invoke(new BrowserInvokeEvent("browserInvoke"));
  application._invoke(new InvokeEvent("invoke", false, false, null, null, "login"));
  application.addEventListener("invoke", hear);
  // Adding the listener must not call it at once; the two kept events arrive with the next run of
  // the scheduler.
  expect(log).toEqual([]);
  pass(1);
  expect(log).toEqual(["invoke true standard", "invoke true login"]);
  // Kept events are delivered a single time, so another run adds nothing. With a listener in
  // place, a new event then arrives immediately.
  pass(1);
  expect(log.length).toBe(2);
  application._invoke(new InvokeEvent("invoke"));
  expect(log.length).toBe(3);
});

test("a user who goes is missed once, and one who comes back is seen soon", () => {
  const listeners: Record<string, () => void> = {};
  // Catches the listeners that the application adds to the global object while it is built, so the
  // test can fire them by hand. The stub can go right after the constructor.
  vi.stubGlobal("addEventListener", (type: string, listener: () => void) => {
    listeners[type] = listener;
  });
  const press = (): void => listeners.keydown();
  const application = new NativeApplication();
  vi.unstubAllGlobals();
  const note = (event: Event): unknown => log.push(event.type);
  application.addEventListener("userPresent", note);
  application.addEventListener("userIdle", note);
  pass(100_000);
  press();
  // Counted from the key press, not from the start: 200,001 and then 299,001 ms are still too
  // short, though 399,001 ms have passed in all. The next two steps reach 300,001 and 300,502 ms,
  // and the user counts as idle.
  pass(200_001);
  expect(log).toEqual([]);
  pass(99_000);
  expect(log).toEqual([]);
  pass(1000);
  pass(501);
  expect(log).toEqual(["userIdle"]);
  press();
  pass(501);
  expect(log).toEqual(["userIdle", "userPresent"]);
  application.removeEventListener("userIdle", note);
  // Removing a listener that is already gone must do no harm. Without one for "userIdle", the long
  // wait that follows logs nothing.
  application.removeEventListener("userIdle", note);
  pass(400_000);
  expect(log.length).toBe(2);
  application.addEventListener("networkChange", note);
  listeners.offline();
  expect(log.at(-1)).toBe("networkChange");
  expect(application.runtimeVersion).toMatch(/^\d+\.\d/);
});

test("a process gets its arguments one by one", () => {
  const process = new NativeProcess();
  const info = new NativeProcessStartupInfo();
  // The missing executable is reported before the service is needed, whereas exit() fails for want
  // of the service.
  expect(() => process.start(info)).toThrow(expect.objectContaining({ errorID: 3214 }));
  expect(() => process.exit()).toThrow("processes");
  let running: object | null = null;
  provideService("processes", {
    isExecutable: (path) => path === "/bin/a",
    // Compares by identity, so only the very process that was started counts as running.
    isRunning: (asked) => asked === running,
    start(started, ...how) {
      running = started;
      log.push(JSON.stringify(how));
    },
    closeInput() {},
    exit() {
      running = null;
    },
  });
  provideService("files", {
    exists: () => true,
    isDirectory: (path) => path === "/tmp",
    remove() {},
    open: () => expect.unreachable(),
  });
  const refuse = (change: object, errorID: number): void => {
    // Object.assign runs the setters, which is where bad values are refused, not in start().
    expect(() => Object.assign(info, change)).toThrow(expect.objectContaining({ errorID }));
  };
  refuse({ executable: null }, 3214);
  refuse({ executable: new File("/bin/b") }, 3214);
  // The fake calls only /tmp a directory, so an executable file is refused as a working directory.
  refuse({ workingDirectory: new File("/bin/a") }, 3215);
  info.executable = new File("/bin/a");
  info.workingDirectory = new File("/tmp");
  // Quotes, a space and a trailing backslash must arrive unchanged as one argument, not split or
  // escaped.
  info.arguments = Vector$String.create('say "a b"\\', "c");
  process.start(info);
  expect(log).toEqual([JSON.stringify(["/bin/a", ['say "a b"\\', "c"], "/tmp"])]);
  expect(() => process.start(info)).toThrow(expect.objectContaining({ errorID: 3213 }));
  process.exit();
  expect(process.running).toBe(false);
});

test("secrets are kept by name, and each failure has its error", () => {
  const kept = new Map<string, ByteArray>();
  // The result that the fake returns from its calls; 0 lets them succeed, and the failure loop
  // below sets it from 1 to 10.
  let code = 0;
  provideService("secrets", {
    set(name, data) {
      kept.set(name, data);
      return code;
    },
    get(name, into) {
      const data = kept.get(name);
      // Writes nothing for an unknown name, which getItem must turn into null.
      if (data) into.writeBytes(data);
      return code;
    },
    remove(name) {
      kept.delete(name);
      return code;
    },
    reset: () => code,
  });
  const data = new ByteArray();
  EncryptedLocalStore.setItem("empty", data);
  data.writeUTFBytes("x");
  EncryptedLocalStore.setItem("a", data);
  expect(EncryptedLocalStore.getItem("a")?.length).toBe(1);
  EncryptedLocalStore.removeItem("a");
  expect(EncryptedLocalStore.getItem("a")).toBeNull();
  const name = null as never;
  for (const [use, expected] of [
    [() => EncryptedLocalStore.setItem(name, null), { errorID: 2007, message: /name/ }],
    [() => EncryptedLocalStore.getItem(""), { errorID: 2085 }],
    [() => EncryptedLocalStore.setItem("a", null), { errorID: 2007 }],
  ] as const) {
    expect(use).toThrow(expect.objectContaining({ errorID: expected.errorID }));
  }
  const failures = Array.from({ length: 10 }, (_, i) => {
    code = i + 1;
    try {
      EncryptedLocalStore.reset();
      return "";
    } catch (error) {
      // An error's text begins with its class name and a colon, so this keeps just the name to
      // compare.
      return String(error).split(":")[0];
    }
  });
  const [io, illegal] = ["IOError", "IllegalOperationError"];
  // In the order of the codes: 1, 2, 8 and 9 give an IOError, 3 a MemoryError, 4, 6 and 7 an
  // IllegalOperationError, 5 and 10 a plain Error.
  expect(failures).toEqual([
    io,
    io,
    "MemoryError",
    illegal,
    "Error",
    illegal,
    illegal,
    io,
    io,
    "Error",
  ]);
});

test("an update is handed over with the file's path as it is, and ends the program", () => {
  const updater = new Updater();
  const file = new File('/new "one".air');
  expect(() => Updater.isSupported).toThrow("updates");
  let isDebugged = true;
  let isTaken = false;
  provideService("application", {
    path: "/Apps/Wumbas",
    descriptor: null,
    hasBundleIdentifier: false,
    exit: (code) => log.push(`exit ${code}`),
    isDefault: () => false,
    getDefault: () => null,
    removeDefault() {},
  });
  provideService("updates", {
    isSupported: true,
    // A getter, so changing the variable later changes what the updater sees.
    get isDebugged() {
      return isDebugged;
    },
    // push() returns the new length, which is above 0, so the call is recorded and the result is
    // simply isTaken.
    launch: (args) => log.push(args.join("|")) > 0 && isTaken,
  });
  expect(() => updater.update(file, "2")).toThrow("ADL");
  isDebugged = false;
  expect(() => updater.update(file, "2")).toThrow("not installed");
  isTaken = true;
  updater.update(file, "2");
  // Skips the entry of the launch that was not taken. The debugged attempt must fail before
  // launching, or its entry would show up here. The program exits only after the launch that
  // succeeded.
  expect(log.slice(1)).toEqual(['-update|/Apps/Wumbas|/new "one".air|2', "exit 0"]);

  const manager = new ProductManager();
  expect(manager.download("a", "c", ["a", "b-1"])).toBe(false);
  // With null in second place this path merely gives false, whereas the call below, with "c"
  // there, throws.
  expect(manager.download("a", null, ["../.."])).toBe(false);
  expect(() => manager.download("a", "c", [".."])).toThrow();
});
