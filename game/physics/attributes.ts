import type { XML } from "zovir/xml";

type Values = Record<string, unknown>;

/**
 * Gives an object the attributes of its node, each converted to what the property of that name holds.
 * A level has to open whatever its author wrote: what does not fit is reported and left out.
 */
export function readAttributes(target: object, node: XML, report: (fault: string) => void): void {
  for (const attribute of node.attributes()) {
    const fault = store(target as Values, String(attribute.localName()), attribute.toString());
    if (fault !== null) report(fault);
  }
}

/** Answers what is wrong with the value, if anything is. */
function store(values: Values, name: string, text: string): string | null {
  const now = values[name];
  // No text can stand for an object.
  if (!(name in values) || Object(now) === now) return `has no "${name}"`;
  let value: unknown = text;
  if (typeof now === "number") {
    value = text.trim() === "" ? Number.NaN : Number(text);
    if (!Number.isFinite(value)) return `${name}="${text}" is no number`;
  } else if (typeof now === "boolean") value = text === "1" || text === "true";
  try {
    values[name] = value;
    return null;
  } catch {
    return `${name} cannot be "${text}"`;
  }
}
