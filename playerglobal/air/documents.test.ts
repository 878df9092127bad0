/*
 * Checks how an application asks its host about default programs for file types. The fake host
 * writes its calls to a shared log, so the tests can see both the answer and the exact arguments,
 * and the log is emptied after each test.
 */
import { afterEach, expect, test } from "vitest";
import { XML } from "../language/xml/XML";
import { NativeApplication } from "./NativeApplication";
import { type ApplicationHost, provideService } from "./services";

let log: string[] = [];
afterEach(() => {
  provideService("application");
  log = [];
});

const DESCRIPTOR = `<application xmlns="http://ns/28"><fileTypes><fileType>
  <name>Save</name><extension>WUM</extension><contentType>a/b</contentType>
  <icon><image16x16>16.png</image16x16><image128x128>128.png</image128x128></icon>
</fileType></fileTypes></application>`;

const host = (changes: Partial<ApplicationHost> = {}): ApplicationHost => ({
  path: "/Apps/Wumbas",
  descriptor: new XML(DESCRIPTOR),
  hasBundleIdentifier: false,
  exit: (code) => log.push(`exit ${code}`),
  // `push` returns the new length, so this records the question and answers true in one
  // expression.
  isDefault: (...asked) => log.push(asked.join()) > 0,
  getDefault: (extension) => (extension === "wum" ? "/apps/wumbas" : null),
  removeDefault: (...asked) => log.push(asked.join()),
  ...changes,
});

test("the program asks for its own kinds of files only", () => {
  const application = new NativeApplication();
  expect(application.isSetAsDefaultApplication("anything")).toBe(false);
  provideService("application", host());
  expect(application.isSetAsDefaultApplication("Wum")).toBe(true);
  application.removeAsDefaultApplication("WUM");
  // A single entry: the query before it was settled by `getDefault` and left no trace. The
  // extension is in lower case, and icon sizes that the descriptor omits keep their places as
  // empty fields.
  expect(log).toEqual(["wum,Save,a/b,16.png,,,128.png"]);
  for (const extension of ["air", "AIR", "txt"]) {
    expect(() => application.isSetAsDefaultApplication(extension)).toThrow(
      expect.objectContaining({ errorID: 2004 }),
    );
  }
  provideService("application", host({ hasBundleIdentifier: true }));
  expect(application.isSetAsDefaultApplication("wum")).toBe(true);
  // With a bundle identifier the host is asked directly, and the program's path comes first.
  expect(log[1]).toBe("/Apps/Wumbas,wum,Save");
});
