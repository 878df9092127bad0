/*
 * Checks how names lead to classes, globally and through application domains, and what is reported
 * about the device. The last test reads the real `screen` and expects Chrome, so the suite needs
 * that browser.
 */
import { expect, test } from "vitest";
import { catalog, catalogInfo } from "../kernel/catalog";
import { register } from "../kernel/register";
import { getDefinitionByName } from "../language/classNames";
import { ApplicationDomain } from "./ApplicationDomain";
import { Capabilities } from "./Capabilities";

/**
 * Registered while the module loads, so the name is known before the first test runs.
 */
class Symbol1 {
  static {
    register(Symbol1, "el_test");
  }
}

test("classes are found by name, unknown names are errors", () => {
  expect(getDefinitionByName("zovir.system::Capabilities")).toBe(Capabilities);
  expect(getDefinitionByName("el_test")).toBe(Symbol1);
  expect(() => getDefinitionByName("el_missing")).toThrow(
    expect.objectContaining({
      errorID: 1065,
      message: "Error #1065: Variable el_missing is not defined.",
    }),
  );
  expect(() => getDefinitionByName(null)).toThrow(expect.objectContaining({ errorID: 1507 }));
});

test("a domain's own definitions win, its parents complete them, copies share them", () => {
  // `el_test` is also registered globally with another class, so finding this one proves that the
  // domain's own entry goes first.
  const own = { el_test: class {}, el_own: class {} };
  Object.assign(globalThis, { loadedSwf: own });
  catalogInfo.loadedSwf = ["el_test", "el_own"];
  const domain = new ApplicationDomain();
  catalog.map(domain.__catalogName, "loadedSwf");
  const child = new ApplicationDomain(domain.__clone());
  expect(child.getDefinition("el_test")).toBe(own.el_test);
  expect(child.getDefinition("zovir.system::Capabilities")).toBe(Capabilities);
  expect(child.getDefinition("el_missing")).toBeNull();
  // Listing, unlike lookup, leaves out what comes from the parent.
  expect([...child.getQualifiedDefinitionNames()]).toEqual([]);
  expect([...domain.getQualifiedDefinitionNames()]).toEqual(["el_test", "el_own"]);
  expect(domain.parentDomain).toBe(ApplicationDomain.currentDomain);
  expect(ApplicationDomain.currentDomain.parentDomain).toBeNull();
});

test("the report on the device fits this browser", () => {
  expect(Capabilities.version).toBe("LNX 33,0,2,288");
  expect([Capabilities.browser, Capabilities.screenDPI]).toEqual(["Chrome", 96]);
  // Sorting both pairs lets width and height be swapped: 1080 by 1920 matches 1920 by 1080.
  expect([Capabilities.screenResolutionX, Capabilities.screenResolutionY].sort()).toEqual(
    [screen.width, screen.height].sort(),
  );
});
