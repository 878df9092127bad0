import { definition } from "../../kernel/definitions";

interface XMLValue {
  toXMLString(): string;
}
type XMLClass = new (text: string) => XMLValue;

/** Found by name: a program without XML is spared its classes, and has no such values to write. */
const xmlClass = (): XMLClass | null => definition("XML") as XMLClass | null;

export function asXML(value: object): XMLValue | null {
  const XML = xmlClass();
  return XML && value instanceof XML ? value : null;
}

export function newXML(text: string): XMLValue | null {
  const XML = xmlClass();
  return XML && new XML(text);
}
