import "../startup/roster";
import { expect, test } from "vitest";
import { ContextMenu } from "../display/menu/ContextMenu";
import { Sprite } from "../display/Sprite";
import { MouseEvent } from "../events/MouseEvent";
import { definition, definitionNames, registeredNameOf } from "../kernel/definitions";
import { ArgumentError } from "../kernel/errors/topLevel";
import { ByteArray } from "../language/ByteArray";
import { XML } from "../language/xml/XML";
import { describeType, describeTypeJSON, getClassInfo, ZOVIR10_FLAGS } from "./describeType";

const describe = (value: unknown) => describeTypeJSON(value, ZOVIR10_FLAGS);
const memberOf = (value: unknown, name: string) => {
  const { variables, accessors, methods } = describe(value)?.traits ?? {};
  return [variables, accessors, methods]
    .flatMap((list) => list ?? [])
    .find((each) => each.name === name);
};

test("every class that programs can find has a record", () => {
  const missing = definitionNames().filter((name) => {
    const isProgramming = !name.includes("__") && registeredNameOf(definition(name)) === name;
    return isProgramming && getClassInfo(name) === null;
  });
  expect(missing).toEqual([]);
});

test.each<[object, string, object]>([
  [new Sprite(), "hitArea", { access: "readwrite", type: "zovir.display::Sprite" }],
  [new Sprite(), "tabEnabled", { access: "readwrite", declaredBy: "zovir.display::Sprite" }],
  [new Sprite(), "x", { type: "Number", declaredBy: "zovir.display::DisplayObject" }],
  [new ContextMenu(), "clipboardMenu", { access: "readwrite", type: "Boolean" }],
  [new ByteArray(), "writeUTF", { returnType: "void", declaredBy: "zovir.utils::ByteArray" }],
  [new MouseEvent("a"), "localX", { access: "readwrite", type: "Number" }],
  [new ArgumentError("a"), "getStackTrace", { returnType: "String", declaredBy: "Error" }],
  [MouseEvent, "CLICK", { access: "readonly", type: "String" }],
  [MouseEvent, "prototype", { access: "readonly", declaredBy: "Class" }],
])("%o has a described member %s", (value, name, expected) => {
  expect(memberOf(value, name)).toMatchObject(expected);
});

test("a class and its instances are described apart, each once", () => {
  expect(describe(Sprite)).toMatchObject({ isStatic: true, isFinal: true, isDynamic: true });
  expect(describe(Sprite)?.traits?.bases).toEqual(["Class", "Object"]);
  const sprite = describe(new Sprite());
  expect(sprite).toBe(describe(new Sprite()));
  expect(sprite).toMatchObject({ name: "zovir.display::Sprite", isStatic: false, isFinal: false });
  expect(sprite?.traits?.bases?.slice(0, 2)).toEqual([
    "zovir.display::DisplayObjectContainer",
    "zovir.display::InteractiveObject",
  ]);
  expect(sprite?.traits?.bases?.at(-1)).toBe("Object");
  expect(describe(null)).toMatchObject({ name: "null", isFinal: true, traits: { bases: [] } });
});

test("the XML form lists what the class is made of", () => {
  const text = describeType(MouseEvent).toXMLString();
  expect(text).toContain('<type name="zovir.events::MouseEvent" base="Class" isDynamic="true"');
  expect(text).toContain('<constant name="CLICK" type="String"/>');
  expect(text).toContain('<factory type="zovir.events::MouseEvent">');
  expect(text).toContain('<parameter index="1" type="String" optional="false"/>');
  expect(describeType(new XML("<a/>")).toXMLString()).toContain('name="XML"');
});
