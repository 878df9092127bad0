import { readFileSync } from "node:fs";
import { parseSync } from "rolldown/experimental";
import type { MetadataRecord } from "../../playerglobal/reflection/records";
import { type Node, plain, walk } from "./syntax.ts";

/** What may stand between a comment and the class or the member that it is about. */
const DECLARING = /^\s*(?:\/\/.*\s+)?(?:export\s+)?(?:default\s+)?(?:const \w+ = )?/;
const NOTE = /^[\s*]*\[(\w+)(?:\((.*)\))?\]\s*$/gm;
const ARGUMENT = /(?:(\w+)\s*=\s*)?"([^"]*)"/g;

interface Call {
  readonly node: Node;
  /** The class that it stands in. */
  readonly owner: Node | null;
}

/** The declarations and calls of a file. */
export class SourceFile {
  readonly classes = new Map<string, Node>();
  /** Constants and variables: what they are set to. */
  readonly values = new Map<string, Node>();
  /** Interfaces and names of types, which are no classes. */
  readonly shapes = new Map<string, Node>();
  readonly calls: Call[] = [];
  /** Metadata by the place of what follows their comment. */
  readonly notes: ReadonlyMap<number, readonly MetadataRecord[]>;

  constructor(readonly path: string) {
    const text = readFileSync(path, "utf8");
    const { program, comments } = parseSync(path, text);
    this.notes = new Map(
      comments.flatMap(({ value, end }) => {
        const notes = readNotes(value);
        return notes.length > 0 ? [[end + DECLARING.exec(text.slice(end))![0].length, notes]] : [];
      }),
    );
    walk(program as unknown as Node, null, (node, owner) => this._enter(node, owner));
  }

  /** The rows of a table, with those of the tables that it takes in. */
  rowsOf(table: Node | null | undefined): Node[] {
    return ((table?.elements ?? []) as Node[]).flatMap((row) =>
      row.type === "SpreadElement" ? this.rowsOf(this.values.get(row.argument.name)) : row,
    );
  }

  /** What a text is, as far as constants of this file make it; null when they do not. */
  textOf(node: Node | null | undefined): string | null {
    if (node?.type === "Identifier") return this.textOf(this.values.get(node.name));
    if (node?.type === "Literal") return typeof node.value === "string" ? node.value : null;
    if (node?.type !== "TemplateLiteral") return null;
    const inner = (node.expressions as Node[]).map((each) => this.textOf(each));
    if (inner.includes(null)) return null;
    return (node.quasis as Node[]).map(({ value }, i) => value.cooked + (inner[i] ?? "")).join("");
  }

  private _enter(node: Node, owner: Node | null): void {
    if (node.type === "ClassDeclaration" && node.id) this.classes.set(node.id.name, node);
    if (/^TS(Interface|TypeAlias)Declaration$/.test(node.type)) this.shapes.set(node.id.name, node);
    if (node.type === "VariableDeclarator" && node.id.name) {
      this.values.set(node.id.name, plain(node.init));
    }
    if (node.type === "CallExpression") this.calls.push({ node, owner });
  }
}

function readNotes(comment: string): MetadataRecord[] {
  return Array.from(comment.matchAll(NOTE), ([, n, c]) => {
    if (c === undefined) return { n };
    return { n, c, v: Array.from(c.matchAll(ARGUMENT), ([, k = "", v]) => ({ k, v })) };
  });
}
