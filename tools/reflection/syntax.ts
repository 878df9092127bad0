/** Any node of the syntax tree. */
// biome-ignore lint/suspicious/noExplicitAny: the kinds of nodes have a hundred shapes.
export type Node = { readonly type: string } & Record<string, any>;

export const isText = (node: Node | undefined): boolean =>
  node?.type === "Literal" && typeof node.value === "string";

export const nameOf = (key: Node): string => String(key.name ?? key.value);

/** What an object literal has under a name. */
export const property = (literal: Node | undefined, name: string): Node | undefined =>
  literal?.properties?.find((each: Node) => each.key?.name === name)?.value;

/** Without "as const" and the like. */
export const plain = (node: Node | null): Node =>
  node?.expression && /^TS/.test(node.type) ? plain(node.expression) : (node as Node);

/** Visits all nodes, each with the class that it stands in. */
export function walk(
  node: Node,
  owner: Node | null,
  visit: (node: Node, owner: Node | null) => void,
): void {
  visit(node, owner);
  const inner = /^Class(Declaration|Expression)$/.test(node.type) ? node : owner;
  for (const value of Object.values(node)) {
    for (const child of Array.isArray(value) ? value : [value]) {
      if (typeof child?.type === "string") walk(child, inner, visit);
    }
  }
}
