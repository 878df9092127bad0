/*
 * Checks what programs get from classes that have no desktop, device or network service behind
 * them: fixed values, values that are dropped, or one certain kind of error. Two tables look
 * classes up by their registered names and put each member through `read`, once on a new object
 * and once on the class itself. The later tests import classes directly and check conversions,
 * defaults and refusals with worked values.
 */
import { expect, test } from "vitest";
import { Rectangle } from "../display/geometry/Rectangle";
import { Sprite } from "../display/Sprite";
import { Event } from "../events/Event";
import { definition } from "../kernel/definitions";
import { QName } from "../language/xml/names";
import { MicrophoneEnhancedOptions } from "../media/devices/Microphone";
import { H264VideoStreamSettings } from "../media/devices/videoSettings";
import { AVABRParameters, AVInsertionResult } from "../media/streaming/streamRecords";
import { AVSource, AVStream, AVURLLoader } from "../media/streaming/streams";
import { Worker } from "../services/system/workers";
import { URLRequest } from "../services/URLRequest";
import { MouseAutomationAction, StageCaptureEvent } from "./automation";
import { NativeApplication } from "./desktop/NativeApplication";
import { NetworkInfo } from "./desktop/NetworkInfo";
import { SQLIndexSchema, SQLResult, SQLTableSchema, SQLViewSchema } from "./files/sqlRecords";
import { PrintJob, PrintJobOptions } from "./printing";
import { getSize, StackFrame } from "./sampler";

// Loading a module registers its classes, and `definition` can then find them by name. `eager`
// does this before the tests run. The last pattern leaves out the test files, this one among them.
import.meta.glob(
  [
    "./{*,{desktop,files,html,security}/*}.ts",
    "../services/{network,system}/*.ts",
    "../media/{devices,streaming}/*.ts",
    "!../**/*.test.ts",
  ],
  { eager: true },
);

/**
 * Expected answers by member name, and also the view of an object or class through which they are
 * read.
 */
type Members = Record<string, unknown>;
/**
 * A class as the first table uses it, made without arguments.
 */
type Made = new (...values: unknown[]) => Members;

/** What a program finds that names the classes: of a new object, of the class, or of a function. */
const fails = Symbol("needs a service of the desktop");
/**
 * Gives a member's value, or for a function the result of calling it on `from` without arguments.
 * Getters and methods can thus stand side by side in the tables.
 */
const read = (from: Members, name: string): unknown => {
  try {
    const member = from[name];
    return typeof member === "function" ? member.call(from) : member;
  } catch (error) {
    // An error of another kind fails this expectation, which ends the test. So `fails` in a table
    // stands for exactly this error and not for just any exception.
    expect(error).toMatchObject({ name: "TypeError", errorID: 0 });
    return fails;
  }
};

test.each<[name: string, members: Members]>([
  ["desktop::DockIcon", { width: undefined, bitmaps: undefined, bounce: fails }],
  ["desktop::NativeWindowIcon", { height: undefined, bitmaps: undefined }],
  ["sampler::NewObjectSample", { object: undefined, size: 0, id: Number.NaN, time: Number.NaN }],
  ["sampler::DeleteObjectSample", { size: Number.NaN, stack: null }],
  ["notifications::RemoteNotifier", { subscribe: fails, unsubscribe: fails }],
  ["sensors::Geolocation", { muted: false }],
  ["automation::ActionGenerator", { generateActions: fails }],
  ["automation::StageCapture", { clipRect: undefined, capture: fails }],
  ["security::X509Certificate", { subject: null, version: 0 }],
  ["printing::PrintUIOptions", { minPage: 0, disablePageRange: false }],
  ["html::HTMLWindowCreateOptions", { x: Number.NaN, scrollBarsVisible: true, resizable: false }],
  ["system::Worker", { isPrimordial: false, state: null }],
  ["system::JPEGLoaderContext", { deblockingFilter: 0, allowCodeImport: true }],
  ["sensors::Accelerometer", { muted: false }],
  ["external::ExtensionContext", { actionScriptData: fails, dispose: fails }],
  ["net::DatagramSocket", { connected: undefined, send: fails }],
  ["net::NetworkInterface", { mtu: -1, name: "", addresses: null, active: false }],
  ["net::InterfaceAddress", { prefixLength: -1, ipVersion: "IPv4" }],
  ["media::Camera", { position: null, fps: 0 }],
  ["media::Microphone", { gain: Number.NaN, muted: false }],
  ["media::AVNetworkingParams", { forceNativeNetworking: false, readSetCookieHeader: true }],
  ["media::InputMediaStream", { bytesAvailable: undefined }],
  ["html::ControlInitializationError", { message: "HTMLLoader failed to initialize" }],
])("a new %s", (name, members) => {
  const made = new (definition(`zovir.${name}`) as Made)();
  // `toBe` compares with `Object.is`, so the NaN entries in the table match. The member's name is
  // passed along for the failure message.
  for (const [member, answer] of Object.entries(members)) {
    expect(read(made, member), member).toBe(answer);
    // These members can also be written, but what is written gets lost: after an empty array was
    // assigned, they still read undefined. The assignment itself must not throw.
    if (answer === undefined && member !== "object" && /bitmaps|clipRect/.test(member)) {
      made[member] = [];
      expect(made[member]).toBeUndefined();
    }
  }
});

test.each<[name: string, members: Members]>([
  ["desktop::NativeDragManager", { isSupported: undefined, doDrag: fails }],
  ["desktop::SystemIdleMode", { KEEP_AWAKE: "keepAwake" }],
  ["sampler::ScriptSampler", { getSize: fails }],
  ["profiler::Telemetry", { connected: false, spanMarker: 0 }],
  ["sensors::Geolocation", { isSupported: false }],
  ["automation::Configuration", { deviceConfiguration: undefined }],
  ["concurrent::Mutex", { isSupported: false }],
  ["security::RevocationCheckSettings", { REQUIRED_IF_AVAILABLE: "requiredIfInfoAvailable" }],
  ["printing::PaperSize", { ENV_10: "env_10", CHOUKEI4GOU: "choukei4gou" }],
  ["system::IME", { isSupported: false, conversionMode: null, enabled: false }],
  ["media::Camera", { names: null }],
  ["media::AVCaptionStyle", { LEFT_DROP_SHADOW: "drop_shadow_left", BRIGHT_CYAN: "bright_cyan" }],
  ["media::AVResult", { END_OF_PERIOD: -1, CANNOT_HANDLE_MAIN_MANIFEST_UPDATE: 86 }],
  ["html::HTMLPDFCapability", { ERROR_CANNOT_LOAD_READER: 3204 }],
])("the class %s", (name, members) => {
  const cls = definition(`zovir.${name}`) as Members;
  // Static members are read from the class itself, with no object made. Functions such as `doDrag`
  // run with the class as `this`.
  for (const [member, answer] of Object.entries(members)) expect(read(cls, member)).toBe(answer);
});

test("functions answer, and look at the names they are given", () => {
  // Finds a function under its registered name, as a program would, and calls it with the values
  // given.
  const call = (name: string, ...values: unknown[]): unknown =>
    (definition(`zovir.${name}`) as (...values: unknown[]) => unknown)(...values);
  expect(call("crypto::generateRandomBytes", 16)).toBeNull();
  expect(call("sampler::getSampleCount")).toBe(0);
  // A `QName` gets an answer, while the same name as a plain string on the next line is refused.
  expect(call("sampler::isGetterSetter", {}, new QName("a"))).toBe(false);
  expect(() => call("sampler::isGetterSetter", {}, "a")).toThrow("QName");
  expect(() => call("sampler::setSamplerCallback", null)).toThrow("setSamplerCallback");
});

test("the size of a value is that of what it holds, each object once", () => {
  const date = new Date(0);
  const ring: unknown[] = [1, "ab"];
  // The array now holds itself, so a count that did not remember which objects it has seen would
  // not end.
  ring.push(ring);
  const values = [null, getSize, true, 3.5, "abc", { a: 1, b: "ab" }, [1, [2, "a"]], date, ring];
  // Numbers count 8, booleans 4 and strings 2 for each character, while null and functions count
  // nothing. The object gives 8 + 4 = 12, without its keys; the nested arrays give 8 + 8 + 2 = 18.
  // The ring gives 8 + 4 = 12, since its reference to itself adds nothing.
  expect(values.map((value) => getSize(value))).toEqual([
    0,
    0,
    4,
    8,
    6,
    12,
    18,
    2 * String(date).length,
    12,
  ]);
});

test("records keep what they were made of", () => {
  const view = new SQLViewSchema("main", "v", "select", null);
  expect(view).toMatchObject({ database: "main", name: "v", columns: [] });
  // A view also counts as a table, for programs that test the type.
  expect(view).toBeInstanceOf(SQLTableSchema);
  expect(new SQLIndexSchema("main", "i", "", "t").table).toBe("t");
  const { data, rowsAffected, complete, lastInsertRowID } = new SQLResult(null, -1);
  // The count of rows is unsigned, so -1 comes back as 4294967295. The last two values are the
  // defaults.
  expect([data, rowsAffected, complete, lastInsertRowID]).toEqual([null, 4294967295, true, 0]);
  const frame = Object.assign(new StackFrame(), { name: "f", file: "a", line: 3 });
  // The brackets appear only with a file: a new frame has neither name nor file and reads
  // `null()`.
  expect([String(frame), String(new StackFrame())]).toEqual(["f()[a:3]", "null()"]);
  const { stageX, delta } = new MouseAutomationAction("mouseWheel", undefined, 0, 2.7);
  // An undefined coordinate takes the default 0, and 2.7 loses its fraction.
  expect([stageX, delta]).toEqual([0, 2]);
  const copy = new StageCaptureEvent("capture", false, false, "u", 9, 1.5).clone();
  // The time of 1.5 is not copied and falls back to 0.
  expect(copy).toMatchObject({ url: "u", checksum: 9, pts: 0 });
  // The text ends with the checksum and leaves the time out.
  expect(String(copy)).toContain('eventPhase=2 url="u" checksum=9]');
});

test("a page goes to the print service as it takes it, and a refusal is an error", () => {
  // Stands in for the print service: it records the request and gives the answer set beforehand.
  class Printer extends PrintJob {
    answer: unknown = 1;
    asked: unknown[] = [];
    override _invoke(...request: unknown[]): unknown {
      this.asked = request;
      return this.answer;
    }
  }
  const job = new Printer();
  const sprite = new Sprite();
  job.addPage(sprite, new Rectangle(10, 20, 30, 40), new PrintJobOptions(true), 3);
  // A rectangle of x, y, width and height becomes four edges: 10 + 30 = 40 and 20 + 40 = 60.
  const area = { xMin: 10, yMin: 20, xMax: 40, yMax: 60 };
  expect(job.asked).toEqual([101, sprite, area, { printAsBitmap: true }, 3]);
  expect(job.start()).toBe(true);
  job.answer = false;
  // A false answer from the service turns into error 2057. The request was recorded before that,
  // so the next line can look at the defaults: no area, no options and -1 as the last value.
  expect(() => job.addPage(sprite)).toThrow(expect.objectContaining({ errorID: 2057 }));
  expect(job.asked).toEqual([101, sprite, null, null, -1]);

  // Without the override there is no service. Adding a page passes quietly here, and `start` says
  // that nothing can be printed.
  const real = new PrintJob();
  real.addPage(sprite);
  expect([PrintJob.isSupported, real.start(), real.pageWidth]).toEqual([false, false, undefined]);
});

test("nobody listens to workers", () => {
  const worker = new Worker();
  worker.addEventListener("workerState", () => {});
  // The listener was accepted without an error, yet it is not kept.
  expect(worker.hasEventListener("workerState")).toBe(false);
  expect(worker.createMessageChannel(worker)).toBeNull();
  // An object that is no worker is refused with the error for wrong types, though a real one would
  // only get null.
  expect(() => worker.createMessageChannel({} as Worker)).toThrow(
    expect.objectContaining({ errorID: 1034 }),
  );
});

test("settings for devices take only what devices know", () => {
  const settings = new H264VideoStreamSettings();
  settings.setProfileLevel("Main", "1B");
  // Both refusals have to leave the earlier pair in place, which is checked below. "Main" and "1B"
  // also keep their spelling.
  expect(() => settings.setProfileLevel("high", "1")).toThrow("profile");
  expect(() => settings.setProfileLevel("main", "6")).toThrow("level");
  expect([settings.profile, settings.level]).toEqual(["Main", "1B"]);
  const options = Object.assign(new MicrophoneEnhancedOptions(), { mode: "off", echoPath: 256.5 });
  // Unknown modes are ignored without an error, and so is this new `echoPath`; the earlier 256.5
  // was kept as 256. `autoGain` stays false whatever is assigned.
  Object.assign(options, { mode: "loud", echoPath: 100, autoGain: true });
  expect(options).toMatchObject({ mode: "off", echoPath: 256, autoGain: false });
});

test("adaptive streams stay silent", () => {
  const loader = new AVURLLoader(new URLRequest("a.mpd"));
  loader.close();
  expect([loader.data, loader.stream.bytesAvailable]).toEqual([null, 0]);
  const stream = Object.assign(new AVStream(new AVSource()), { volume: 1 }) as unknown as Members;
  // The volume of 1 assigned above is not kept.
  expect([stream.volume, stream.playState]).toEqual([0, null]);
  expect(() => new AVStream(loader as never)).toThrow(expect.objectContaining({ errorID: 1034 }));
  const rates = new AVABRParameters("moderate", 4294967295);
  // As a signed integer of 32 bits, 4294967295 is -1.
  expect([rates.startBitsPerSecond, rates.maxBitsPerSecond]).toEqual([-1, 0]);
  expect(new AVInsertionResult(36, 2, true)).toMatchObject({ result: 36, periodIndex: 2 });
});

test("programs hear that the network has changed", () => {
  const { networkInfo } = NetworkInfo;
  const heard: unknown[] = [];
  networkInfo.addEventListener("networkChange", ({ target }) => heard.push(target));
  // The event is sent to the application, not to `networkInfo`. Its listener has to hear it once,
  // with `networkInfo` as the target.
  NativeApplication.nativeApplication.dispatchEvent(new Event("networkChange"));
  expect(heard).toEqual([networkInfo]);
});
