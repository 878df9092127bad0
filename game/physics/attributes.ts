import type { XML } from "zovir/xml";

type Values = Record<string, unknown>;

/**
 * Gives an object the attributes of its node, each converted to what the property of that name holds.
 * A level has to open whatever its author wrote: what does not fit is reported and left out.
 */
export function readAttributes(target: object, node: XML, report: (fault: string) => void): void {
  const values = target as Values;
  for (const attribute of node.attributes()) {
    const name = String(attribute.localName());
    const text = attribute.toString();
    const now = values[name];
    if (!(name in target) || typeof now === "function") report(`has no "${name}"`);
    else if (typeof now === "number") {
      const value = Number(text);
      if (text.trim() === "" || Number.isNaN(value)) report(`${name}="${text}" is no number`);
      else values[name] = value;
    } else if (typeof now === "boolean") values[name] = text === "1" || text === "true";
    else values[name] = text;
  }
}
