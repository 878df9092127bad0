/*
 * Compares what `describeTypeJSON` and `describeType` tell of real classes with how those classes
 * are declared. Most tests go through `describe`, which fixes the flags to those that
 * `describeType` uses, and `memberOf`, which looks a name up in all three lists of members. An
 * instance as the value asks for the members of instances, a class for its statics. Descriptions
 * are cached and shared between the tests, so no test may change one.
 */
import "../startup/asc";
import "../startup/roster";
import "../extras";
import { expect, test } from "vitest";
import { Rectangle } from "../display/geometry/Rectangle";
import { ContextMenu } from "../display/menu/ContextMenu";
import { Sprite } from "../display/Sprite";
import { FocusEvent } from "../events/input/FocusEvent";
import { KeyboardEvent } from "../events/input/KeyboardEvent";
import { MouseEvent } from "../events/input/MouseEvent";
import { ScreenMouseEvent } from "../events/input/ScreenMouseEvent";
import { AVResult } from "../events/rare/streamStates";
import { FileListEvent } from "../events/rare/systemEvents";
import { definition, definitionNames, registeredNameOf } from "../kernel/definitions";
import { ArgumentError } from "../kernel/errors/topLevel";
import { reflectionHook } from "../kernel/reflectionHook";
import { ByteArray } from "../language/ByteArray";
import { Vector$String } from "../language/vector/typedVectors";
import { Vector$any } from "../language/vector/Vector";
import { XML } from "../language/xml/XML";
import { FontMetrics } from "../text/engine/FontMetrics";
import {
  describeType,
  describeTypeJSON,
  getClassInfo,
  INCLUDE_METADATA,
  INCLUDE_METHODS,
  INCLUDE_PRIVATES,
  INCLUDE_TRAITS,
  ZOVIR10_FLAGS,
} from "./describeType";

const describe = (value: unknown) => describeTypeJSON(value, ZOVIR10_FLAGS);
/**
 * Gives undefined for a name that is in none of the lists or when the class has no record, which
 * makes the comparison in the table below fail.
 */
const memberOf = (value: unknown, name: string) => {
  const { variables, accessors, methods } = describe(value)?.traits ?? {};
  return [variables, accessors, methods]
    .flatMap((list) => list ?? [])
    .find((each) => each.name === name);
};

test("every class that programs can find has a record", () => {
  // A class may be found under several names. Only the one it is registered under needs a record,
  // so the others are passed over here.
  const missing = definitionNames().filter((name) => {
    return registeredNameOf(definition(name)) === name && getClassInfo(name) === null;
  });
  expect(missing).toEqual([]);
});

// Only the listed properties are compared. The rows with AVResult and MouseEvent itself ask for
// statics. `declaredBy` may name a base class, as with "Error" for an ArgumentError, because the
// description gathers the members of all bases.
test.each<[string, object, object]>([
  ["hitArea", new Sprite(), { access: "readwrite", type: "zovir.display::Sprite" }],
  ["tabEnabled", new Sprite(), { access: "readwrite", declaredBy: "zovir.display::Sprite" }],
  ["x", new Sprite(), { type: "Number", declaredBy: "zovir.display::DisplayObject" }],
  ["clipboardMenu", new ContextMenu(), { access: "readwrite", type: "Boolean" }],
  ["writeUTF", new ByteArray(), { returnType: "void", declaredBy: "zovir.utils::ByteArray" }],
  ["localX", new MouseEvent("a"), { access: "readwrite", type: "Number" }],
  ["getStackTrace", new ArgumentError("a"), { returnType: "String", declaredBy: "Error" }],
  ["message", new ArgumentError("a"), { access: "readwrite", declaredBy: "Error" }],
  ["screenX", new ScreenMouseEvent("a"), { access: "readonly", type: "Number" }],
  ["lineGap", new FontMetrics(new Rectangle(), 0, 0, 0, 0, 0, 0, 0, 0), { type: "Number" }],
  ["keyCode", new FocusEvent("a"), { access: "readwrite", type: "uint" }],
  ["map", new Vector$any(), { parameters: [{ type: "Function" }, { type: "*" }] }],
  ["fixed", new Vector$String(), { access: "readwrite", declaredBy: "__AS3__.vec::Vector$any" }],
  ["pop", new Vector$String(), { returnType: "String", declaredBy: "__AS3__.vec::Vector$String" }],
  ["files", new FileListEvent("a"), { metadata: [{ name: "ArrayElementType" }] }],
  ["clone", new KeyboardEvent("a"), { declaredBy: "zovir.events::KeyboardEvent" }],
  ["SUCCESS", AVResult, { access: "readonly", type: "uint" }],
  ["END_OF_PERIOD", AVResult, { access: "readonly", type: "int" }],
  ["CLICK", MouseEvent, { access: "readonly", type: "String" }],
  ["prototype", MouseEvent, { access: "readonly", declaredBy: "Class" }],
])("%s is described as it is declared", (name, value, expected) => {
  expect(memberOf(value, name)).toMatchObject(expected);
});

test("vectors tell their own methods in one order, and what can be written is a variable", () => {
  const { variables, methods } = describe(new Vector$any())?.traits ?? {};
  expect(variables?.map(({ name }) => name)).toEqual(["fixed"]);
  // The names are joined into one text, so their order counts as well. Methods of Object are
  // missing because the flags include HIDE_OBJECT.
  expect(methods?.map(({ name }) => name).join(" ")).toBe(
    "concat filter insertAt map pop push removeAt reverse shift slice sort splice unshift",
  );
});

test("a class and its instances are described apart, each once", () => {
  expect(describe(Sprite)).toMatchObject({ isStatic: true, isFinal: true, isDynamic: true });
  // Statics don't list the base classes of Sprite: as a value, a class is an instance of Class.
  expect(describe(Sprite)?.traits?.bases).toEqual(["Class", "Object"]);
  const sprite = describe(new Sprite());
  // Identity, not mere likeness: two sprites share class name, flags and side, and so one cached
  // description.
  expect(sprite).toBe(describe(new Sprite()));
  expect(sprite).toMatchObject({ name: "zovir.display::Sprite", isStatic: false, isFinal: false });
  expect(sprite?.traits?.bases?.slice(0, 2)).toEqual([
    "zovir.display::DisplayObjectContainer",
    "zovir.display::InteractiveObject",
  ]);
  // Object is still named as a base, although HIDE_OBJECT keeps its members out.
  expect(sprite?.traits?.bases?.at(-1)).toBe("Object");
  // Null has a description of its own, with an empty list of bases, where an unknown class would
  // give null.
  expect(describe(null)).toMatchObject({ name: "null", isFinal: true, traits: { bases: [] } });
});

test("timelines learn for which class a field of their owner is, inherited ones too", () => {
  // One field of the class itself, one that it inherits and one that doesn't exist, for which the
  // answer is null.
  const types = ["hitArea", "mask", "nothing"].map((name) =>
    reflectionHook.fieldType(new Sprite(), name),
  );
  expect(types).toEqual(["zovir.display::Sprite", "zovir.display::DisplayObject", null]);
});

test("notes and members that are not public are told on request", () => {
  const menu = new ContextMenu();
  const type = "zovir.events.ContextMenuEvent";
  expect(describe(menu)?.traits?.metadata).toEqual([
    {
      name: "Event",
      content: `name="menuSelect", type="${type}"`,
      value: [
        { key: "name", value: "menuSelect" },
        { key: "type", value: type },
      ],
    },
  ]);
  expect(describeType(menu).toXMLString()).toContain('<arg key="name" value="menuSelect"/>');
  // INCLUDE_TRAITS asks for the public half and INCLUDE_PRIVATES for the other. Without
  // INCLUDE_METHODS both would lack the list that is searched here.
  const flags = INCLUDE_PRIVATES | INCLUDE_METHODS | INCLUDE_METADATA | INCLUDE_TRAITS;
  const { traits, privates } = describeTypeJSON(new ByteArray(), flags)!;
  const named = (list: typeof traits) => list?.methods?.find(({ name }) => name === "__bytes");
  expect(named(traits)).toBeUndefined();
  expect(named(privates)?.metadata).toEqual([{ name: "internal", content: "", value: [] }]);
  // Notes on the class itself go with its public members only, so this list is empty even though
  // metadata was asked for.
  expect(privates?.metadata).toEqual([]);
});

test("the XML form lists what the class is made of", () => {
  const text = describeType(MouseEvent).toXMLString();
  // The order of the attributes matters to this comparison: name, base, isDynamic.
  expect(text).toContain('<type name="zovir.events::MouseEvent" base="Class" isDynamic="true"');
  expect(text).toContain('<constant name="CLICK" type="String"/>');
  // Given a class, the XML describes it twice: its statics directly in the type, its instances
  // within the factory, which also holds the parameters of the constructor.
  expect(text).toContain('<factory type="zovir.events::MouseEvent">');
  expect(text).toContain('<parameter index="1" type="String" optional="false"/>');
  expect(describeType(new XML("<a/>")).toXMLString()).toContain('name="XML"');
});
