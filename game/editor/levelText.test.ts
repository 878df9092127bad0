/*
 * Checks on small XML nodes that attributes survive the way into text and back, and that children
 * are reordered only within range.
 */
import { expect, test } from "vitest";
import { XML } from "zovir/xml";
import { fromTextFieldInArray, moveChild, propertiesOf, setProperties } from "./levelText";

test("properties go into a text and back, with blanks in their values", () => {
  const level = new XML('<world backFrame="3" name="It Will Hold" comix="true" quality="1"/>');
  const hidden = ["backFrame", "quality"];
  const text = propertiesOf(level, hidden);
  expect(text).toBe("name=It Will Hold comix=true ");
  expect(fromTextFieldInArray(text)).toEqual(["name", "It Will Hold", "comix", "true"]);
  // The name is deleted and set anew, so it lands after quality; comix is missing from the text
  // and goes, while the hidden attributes stay.
  setProperties(level, "name=Two  rows\nmusic=", hidden);
  expect(level.toXMLString()).toBe('<world backFrame="3" quality="1" name="Two  rows" music=""/>');
});

test("elements change places, and the last one stays where it is", () => {
  const level = new XML("<world><a/><b/><c/></world>");
  const order = (): string => [...level.elements()].map((node) => node.localName()).join("");
  expect([moveChild(level, 0, 1), order()]).toEqual([true, "bac"]);
  // Index 3 lies past the last of three, so nothing moves.
  expect([moveChild(level, 2, 3), order()]).toEqual([false, "bac"]);
});
