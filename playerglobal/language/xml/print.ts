import { Namespace, type QName } from "./names";
import { XML_NAMESPACE } from "./namespaces";
import { settings } from "./settings";
import { escapeAttribute, escapeText, plainText } from "./text";
import type { XMLNode } from "./XMLNode";

/** The texts of simple nodes, joined; markup as soon as one of them holds elements. */
export function textOfAll(nodes: readonly XMLNode[]): string {
  if (nodes.some((node) => node.hasElements)) return markupOfAll(nodes);
  let text = "";
  for (const node of nodes) text += toPlainText(node);
  return text;
}

export function markupOfAll(nodes: readonly XMLNode[]): string {
  return nodes.map((node) => toMarkup(node)).join(settings.prettyPrinting ? "\n" : "");
}

/** The content of a simple node, the markup of an element with elements in it. */
export function toPlainText(node: XMLNode): string {
  if (node.kind === "attribute") return node.value;
  if (node.kind === "text") return plainText(node.value);
  if (!node.isElement) return "";
  if (node.hasElements) return toMarkup(node);
  return node.children.map(toPlainText).join("");
}

/**
 * @param indent Blanks before every line of the node.
 * @param scope The namespaces that the elements around it declare.
 */
function toMarkup(
  node: XMLNode,
  indent = 0,
  scope: readonly Namespace[] = [XML_NAMESPACE],
): string {
  const lead = " ".repeat(indent);
  switch (node.kind) {
    case "element":
      return lead + element(node, indent, scope);
    case "text":
      // Trimmed first: the carriage return of a last line would stay as an escape.
      return settings.prettyPrinting
        ? lead + escapeText(node.value.trim())
        : escapeText(node.value);
    case "attribute":
      return lead + escapeAttribute(node.value);
    case "comment":
      return `${lead}<!--${node.value}-->`;
    case "processing-instruction":
      return `${lead}<?${node.localName} ${node.value}?>`;
  }
}

function element(node: XMLNode, indent: number, outer: readonly Namespace[]): string {
  const namespaces = new TagNamespaces(outer, node.namespaces);
  const attributes = node.attributes
    .map(({ name, value }) => ` ${namespaces.write(name!, true)}="${escapeAttribute(value)}"`)
    .join("");
  const name = namespaces.write(node.name!, false);
  const tag = `<${name}${namespaces.declarations()}${attributes}`;
  const { children } = node;
  if (children.length === 0) return `${tag}/>`;
  const hasLines = settings.prettyPrinting && (children.length > 1 || children[0].kind !== "text");
  const childIndent = hasLines ? Math.max(0, indent + settings.prettyIndent) : 0;
  const lineEnd = hasLines ? "\n" : "";
  const scope = namespaces.scope;
  const content = children.map((child) => lineEnd + toMarkup(child, childIndent, scope)).join("");
  return `${tag}>${content}${hasLines ? `\n${" ".repeat(indent)}` : ""}</${name}>`;
}

/** Finds the prefixes of the names in one tag, and what the tag must declare for them. */
class TagNamespaces {
  private readonly _added: Namespace[];

  constructor(
    private readonly _outer: readonly Namespace[],
    own: readonly Namespace[],
  ) {
    this._added = own.filter((namespace) => !_outer.some((known) => known.__equals(namespace)));
  }

  get scope(): readonly Namespace[] {
    return this._added.length > 0 ? [...this._outer, ...this._added] : this._outer;
  }

  /** The name as it stands in the tag. */
  write(name: QName, isAttribute: boolean): string {
    if (!name.uri) return name.localName;
    // Without prefix, an attribute is in no namespace.
    const usable = isAttribute ? this.scope.filter(({ prefix }) => prefix) : this.scope;
    let namespace = name.__getNamespace(usable);
    if (!usable.includes(namespace)) {
      if (isAttribute && !namespace.prefix) {
        namespace = new Namespace(`ns${this.scope.length}`, name.uri);
      }
      this._added.push(namespace);
    }
    return namespace.prefix ? `${namespace.prefix}:${name.localName}` : name.localName;
  }

  /** Where several have the same prefix, the last one holds. */
  declarations(): string {
    const written = new Set<string>();
    let text = "";
    for (const { prefix, uri } of [...this._added].reverse()) {
      const key = prefix ?? "";
      if (written.has(key) || !(uri || this._endsDefault(key))) continue;
      written.add(key);
      text += ` xmlns${key && ":"}${key}="${escapeAttribute(uri)}"`;
    }
    return text;
  }

  /** An element may declare that it is in none of the namespaces around it. */
  private _endsDefault(prefix: string): boolean {
    return prefix === "" && this._outer.some((known) => !known.prefix && known.uri !== "");
  }
}
